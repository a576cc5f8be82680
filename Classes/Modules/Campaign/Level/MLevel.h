#pragma once

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Campaign/Level/Model/GuildScenes.h"

struct BattleKind;
struct BattleLaunch;

// How the campaign's map is opened.
struct StageVisit {
    bool isLimited = false;    // With the scenes of limited time.
    std::string world, scene;  // Empty: those that the player has got to.
    std::string stage;         // Its details open at once.
    bool isMarked = false;     // Scene and stage blink.
    bool isPushed = false;     // Over the running page, to which it leads back.
    bool liesOver = false;     // In place of one that was pushed.
    int team = -1;             // That fought last, and is proposed again.
};

// The campaign, and the door to the page before every battle. Everybody asks here: MLevel::nameOfStage(id).
// The queries stand in the three headers of Model/: stages, limited-time scenes, those of the guild.
class MLevel : public Module, public MUpdateDependency, public GuildScenes {
public:
    static MLevel* instance() { return Session::manager<MLevel>(); }

    void onUpdateFinished() override;
    // Not every reply comes here, only those of the login, the battle and the campaign itself: a stage has
    // to stay new until its first battle has told its story.
    void updateData(const JsonValue& data) override;
    using Module::updateData;
    void onLogout() override;

    // --- The guide
    static bool shouldTutorial();  // The city points at the campaign.
    static bool isEndingTutorial() { return instance()->m_isEndingTutorial; }
    static void endingTutorial() { instance()->m_isEndingTutorial = true; }
    static void endTutorial() { instance()->m_isEndingTutorial = false; }

    // --- Battles
    static const BattleKind StageFight, LimitFight;
    static const BattleKind GuidedFight;  // A script leads the player's hand.
    static BattleLaunch fightFor(const StageVisit& visit);

    // --- Pages
    void openPage(const JsonValue&, View*) override { showWorld(); }
    static void showWorld(const StageVisit& visit = {});
    // The server says first which activities run. Without a world the player chooses one.
    static void showSceneStage(const StageVisit& visit);
    // Before every battle: who helps, then who fights.
    static void showAssistant(const BattleLaunch& launch);
    static void showAttack(const BattleLaunch& launch);
    // Goes to the limited-time scene if it is open now, and else says when it is. Empty: to the first.
    static void openLimit(const Id& scene);

    // --- Requests
    static void listLimitScenes(ForView<> listed);
    static void openLimitScene(const Id& scene, ForView<> stagesListed);
    static void openChest(const Id& scene, ForView<JsonValue> awarded);

private:
    // For what only looks: on most days nothing special is open, and the answer may have no data.
    static void request(JsonValue command, std::function<void(const JsonValue& data)> answered);
    static void askLimitScenes(std::function<void()> listed);

    bool m_isEndingTutorial = false;
};
