#pragma once

#include <map>
#include <string>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/Modules/Player/Tutorial/FeatureGuides.h"

// How far the player has been guided. The forced tutorial leads a new player step by step; after it each
// feature has a guide of its own, whose flag the server keeps.
class MTutorial : public Module, public MUpdateDependency, public FeatureGuides {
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

    // The two battles that are fought before the campaign, and the stage whose first victory begins the forge
    // guide.
    static constexpr const char *FirstBattle = "dungeon_0_0_0", *SecondBattle = "dungeon_0_0_1",
                                *ForgeStage = "dungeon_1_5_5";

    static MTutorial* instance();
    void onUpdateFinished() override { m_triggers.load(); }

    // --- The forced tutorial
    static int step() { return record()["step"].asInt(); }
    static bool isForcing() { return step() < FreeStep || isForcingEnding(); }
    // From the reply that finished the strengthening guide until the next, for its closing words.
    static bool isForcingEnding() { return state().isEnding; }
    static void endForcing() { state().isEnding = false; }

    static bool isInTutorial();  // Any that holds the player: see Wiring/Guides.cpp.

    // --- The smithy's guide, which begins with a gift
    static int start_newadd_StrenGuideLv();
    static std::string get_new_add_eqip_id();
    static bool isForgeBegun() { return progressOf(Forging).phase == Begun; }

    // --- Requests. After the first the guide that has become due goes on.
    static void finishTutorial(const std::string& flag, ForView<> done = {});
    // A defeat was commented on; that of the forge guide names the leader, who gets a gift.
    static void reportDefeat(const std::string& leader);
    static int triggerStep() { return record()["zolvane_step"].asInt(); }  // Which comment is due.

    // --- What this login has seen of a lesson, by its name (Lesson.h)
    struct Progress {
        std::map<std::string, int> visits;  // By place.
        bool isLetGo = false;
        std::string phase;
    };
    static Progress& progressOf(const std::string& lesson) { return state().lessons[lesson]; }
    // Whose phases managers know too, and these phases.
    static constexpr const char *Forging = "forging", *Tasks = "tasks";
    static constexpr std::string_view Begun = "begun", Ending = "ending";

    // The "guide" of the player's record.
    static const JsonValue& record() { return state().record; }
    void updateData(const JsonValue& data) override;
    using Module::updateData;
    void onLogout() override { m_player = {}; }

private:
    struct Player {
        JsonValue record;
        std::map<std::string, Progress> lessons;
        bool isEnding = false;
    };

    static Player& state() { return instance()->m_player; }
    static void goOn(const std::string& finished);  // In Wiring/Guides.cpp.

    Table m_triggers{"json/guide.json"};
    Player m_player;
};
