#pragma once

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Campaign/Level/Model/GuildScenes.h"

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

    // --- Pages
    // By the launch's "type", see Launch/LaunchTypes.h; without one, the campaign.
    void showView(const JsonValue& launch, View* owner = nullptr) override;
    static void showWorld(const JsonValue& parameters);
    // "push" lays it over the running page. Asked first, the server says which activities run.
    static void showSceneStage(const JsonValue& parameters, bool asksFirst);
    static void showAssistant(const JsonValue& launch);
    static void showAttack(const JsonValue& launch);
    // Goes to the limited-time "scene" if it is open now, and else says when it is.
    static void openLimit(const JsonValue& parameters);

    // --- Requests
    static void listLimitScenes(ForView<> listed);
    static void openLimitScene(const Id& scene, ForView<> stagesListed);
    static void openChest(const Id& scene, ForView<JsonValue> awarded);

private:
    static void request(JsonValue command, std::function<void(const JsonValue& data)> answered);
    static void askLimitScenes(std::function<void()> listed);

    bool m_isEndingTutorial = false;
};
