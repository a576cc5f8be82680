#pragma once

#include <map>
#include <string>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"

class Sprite;

// How far the player has been guided. The forced tutorial leads a new player step by step; after it each
// feature has a guide of its own, whose flag the server keeps. This is what the server has marked; pages ask
// a Lesson, which also knows when to let the player go.
class MTutorial : public Module, public MUpdateDependency {
public:
    enum Step {
        FirstBattleStep,
        SecondBattleStep,
        SummonStep,
        LineupStep,
        CombinationStep,
        FirstStageStep,
        FreeStep
    };
    enum ArenaGuideStatus { ArenaNotBegun, ArenaEntered, ArenaFought };

    // The two battles that are fought before the campaign, and the stage whose first victory begins the forge
    // guide.
    static constexpr const char *FirstBattle = "dungeon_0_0_0", *SecondBattle = "dungeon_0_0_1",
                                *ForgeStage = "dungeon_1_5_5";

    static MTutorial* instance();

    // --- The player levels at which the server's own guides begin
    static int startEquGuideLv() { return levelOfTrigger("guide_zolvane_001"); }
    static int startExpGuideLv() { return levelOfTrigger("guide_zolvane_004"); }
    static int startStrenGuideLv() { return levelOfTrigger("guide_zolvane_005"); }
    static int start_newadd_StrenGuideLv() { return levelOfTrigger("guide_zolvane_009"); }
    static std::string get_new_add_eqip_id();  // The gift of the last of them.
    static std::string guideEquipId() { return "equip_1202"; }
    void onUpdateFinished() override { m_triggers.load(); }

    // --- The forced tutorial
    static int step() { return state().guide["step"].asInt(); }
    static bool isForcing() { return step() < FreeStep || isForcingEnding(); }
    // From the reply that finished the strengthening guide until the next, for its closing words.
    static bool isForcingEnding() { return state().isEnding; }
    static void endForcing() { state().isEnding = false; }
    static int triggerStep() { return state().guide["zolvane_step"].asInt(); }
    static std::string triggerGuideEquip() { return state().guide["zolvane_step_detail"].asText(); }

    // --- What the server has marked
    static bool isPending(std::string_view flag) { return state().guide["pemoki_step"][flag].asInt() == 0; }
    static bool isDriftStart() { return isPending("start"); }
    static bool isDriftEye() { return isPending("eye"); }
    static bool isDriftSlide() { return isPending("slide"); }
    static bool isDriftChest() { return isPending("chest"); }
    static bool isDriftBoss() { return isPending("boss"); }
    static bool isDriftEnding() { return !isDriftBoss() && isPending("ending"); }
    static bool isTaskStart() { return isPending("growup_task"); }
    static bool isLimitLevelStart() { return isPending("activity_stage"); }
    static bool isFormationBackStart() { return isPending("formation_back"); }
    static bool isHeroStrenthStart() { return !isPending("hero_strength_start"); }
    static bool isFarmStart() { return isPending("enter_farm"); }
    static bool isFarmResource() { return isPending("get_farm_resource"); }
    static bool isSeedStart() { return isPending("enter_farm2"); }
    static bool isFarmSeed() { return isPending("farm_seed"); }
    static bool isFarmHelp() { return isPending("water"); }
    static bool isBathhouseStart() { return !isPending("chat_start"); }
    static bool isBathhouseEnd() { return !isPending("chat_end"); }
    static bool isInBathhouseGuide() { return isBathhouseStart() && !isBathhouseEnd(); }
    static bool isEquipStart() { return isPending("equip"); }
    static bool isEquipForge() { return isPending("m_equip"); }
    static bool getIsCompleteExplore() { return isPending("explore"); }  // True while it is not.
    static bool isGoblinExchange() { return isPending("spirit_exchange"); }
    static bool isGoblinEquip() { return isPending("spirit_equip"); }

    // --- Which guide is due
    static bool isInTutorial();  // Any.
    static bool isForcingDrift();
    static bool is888Start();
    static bool isForcingTask();
    static bool isForcingLimitLevel();
    static bool isSwearEquipStart();
    static bool shouldTutorialFormationBack();
    static bool isForcingHeroStrenth() { return isHeroStrenthStart() && isPending("hero_strength"); }
    static bool isForcingFarm();
    static bool isForcingSeed();
    static bool isForcingEquip() { return false; }
    static bool isForcingGuild();
    static bool isForcingPotential();
    static bool isForcingArena();
    static bool isForcingArenaNewQiri();
    static bool isForcingExplore();
    static bool isForcingTitle();
    static bool isForcing_forge_new() { return state().isForging && isPending("forge_new"); }
    static bool isForcing_forge_award();
    static bool isForcing_duanzao_hecheng();
    static bool isForcing_duanzao_hecheng_facailiao();
    static bool isForcingGoblin();
    // When a stage was won: does the forge guide begin? Without its equipment it is skipped for good.
    static bool isStartForcing_forge(const std::string& stage);

    // --- What this login has seen of a lesson, by its name (Lesson.h)
    struct Progress {
        std::map<std::string, int> visits;  // By place.
        bool isLetGo = false;
        std::string phase;
    };
    static Progress& progressOf(const std::string& lesson) { return state().lessons[lesson]; }

    // --- What the pages of a guide tell each other; the server knows nothing of it. New lessons have phases.
    static void tutorialEye(bool guiding) { state().isGuidingEye = guiding; }
    static bool isGuidingEye() { return state().isGuidingEye; }
    static void endingTask() { state().isTaskEnding = true; }
    static void endTask() { state().isTaskEnding = false; }
    static bool isTaskEnding() { return state().isTaskEnding; }
    static void endEquip() { state().isEquipEnd = true; }
    static bool isEquipEnd() { return state().isEquipEnd; }
    static void endEquipStren() { state().isForging = false; }
    static void applyPotentialApply() { state().isPotentialApplied = true; }
    static void endPotentialApply() { state().isPotentialApplied = false; }
    static bool isPotentialApply() { return state().isPotentialApplied; }
    static void endArenaApply() { state().isArenaApplied = false; }
    static bool isArenaApply() { return state().isArenaApplied; }
    static void setArenaGuideStatus(ArenaGuideStatus status) { state().arenaStatus = status; }
    static ArenaGuideStatus getArenaGuideStatus() { return state().arenaStatus; }

    // --- Requests. After either the guide that has become due goes on.
    static void finishTutorial(const std::string& flag, ForView<> done = {});
    static void requestStartGuide();
    // A defeat was commented on; that of the forge guide names the leader, who gets a gift.
    static void reportDefeat(const std::string& leader);

    // --- For steps that are put together by hand; a GuideStep names these by itself.
    static Ref<Node> spotlight();
    static Ref<Node> spotlightSquare();
    static Ref<Node> spotlightSquareThin();
    static Ref<Sprite> indicator();
    static Ref<Sprite> indicatorUp();
    static Ref<Sprite> indicatorMiddle();
    static Ref<Sprite> indicatorDown();

    // Takes the "guide" of the player's record, not a whole reply.
    void updateData(const JsonValue& guide) override;
    using Module::updateData;
    void onLogout() override { m_player = {}; }

private:
    struct Player {
        JsonValue guide;
        std::map<std::string, Progress> lessons;
        bool isEnding = false;
        bool isGuidingEye = false;
        bool isTaskEnding = false;
        bool isEquipEnd = false;
        bool isForging = false;
        bool isPotentialApplied = false;
        bool isArenaApplied = true;
        ArenaGuideStatus arenaStatus = ArenaNotBegun;
    };

    static Player& state() { return instance()->m_player; }
    static int levelOfTrigger(const char* trigger);
    static void goOn();

    Table m_triggers{"json/guide.json"};
    Player m_player;
};
