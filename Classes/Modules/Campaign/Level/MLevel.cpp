/*
 * Keeps the campaign's data in step with the server's answers, and sends the requests for
 * limited-time scenes and chests. Answers are merged through updateData before the caller hears of
 * them, so a callback can already read the new state. That state belongs to the session's one
 * instance, which the static methods reach through instance().
 */
#include "Classes/Modules/Campaign/Level/MLevel.h"

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Toolbox.h"

void MLevel::onUpdateFinished() {
    loadStages();
    loadGuildScene();
}

void MLevel::updateData(const JsonValue& data) {
    mergeProgress(data);
    mergeLimited(data);
}

void MLevel::onLogout() {
    forgetProgress();
    forgetLimited();
    forgetGuildProgress();
    m_isEndingTutorial = false;
}

// The configured range includes both ends: [5, 10] holds for levels 5 and 10 but not for 11. A
// missing list, or one with fewer than two entries, gives false.
bool MLevel::shouldTutorial() {
    const JsonValue levels = GameTerms::valueOfConfig("gn_task_arrows")["detail"];
    const int level = MPlayerData::level();
    return levels.isList() && levels.size() >= 2 && levels[0].toInt() <= level && level <= levels[1].toInt();
}

void MLevel::listLimitScenes(ForView<> listed) {
    askLimitScenes([=] {
        // The toast isn't bound to the view, so it has to ask for itself whether the view is still
        // there.
        if (!listed.isGone() && openLimitScenes().empty()) toast("尚未开启!");
        listed();
    });
}

void MLevel::askLimitScenes(std::function<void()> listed) {
    request(JsonValue::list({"Guanka.get_activity_scene"}), [=](const JsonValue& data) {
        // Stored before the callback, which goes on to ask openLimitScenes or isLimitSceneOpen.
        instance()->setLimitScenes(data["activity_scene"]);
        listed();
    });
}

void MLevel::openLimitScene(const Id& scene, ForView<> stagesListed) {
    request(JsonValue::list({"Guanka.get_activity_stages", scene}), [=](const JsonValue& data) {
        // Whoever went on into a battle meanwhile still needs the stages that they chose from.
        if (stagesListed.isGone()) return;
        instance()->setLimitStages(data["activity_stages"]);
        stagesListed();
    });
}

void MLevel::openChest(const Id& scene, ForView<JsonValue> awarded) {
    // Doesn't go through request(), which declares its commands as changing nothing; this one
    // hands out an award.
    MNetwork::request({"Guanka.get_dungeon_award", scene}, {.answered = [=](const JsonValue& reply) {
                          instance()->updateData(reply["data"]);
                          awarded(reply["data"]["award"]);
                      }});
}

void MLevel::request(JsonValue command, std::function<void(const JsonValue& data)> answered) {
    const auto take = [=](const JsonValue& reply) {
        instance()->updateData(reply["data"]);
        answered(reply["data"]);
    };
    MNetwork::request(MNetwork::Command(std::move(command)), {.answered = take, .changesNothing = true});
}
