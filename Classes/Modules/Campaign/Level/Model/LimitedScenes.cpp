/*
 * Keeps the scenes and stages of limited time as the server last sent them and answers questions
 * about them, without tables of its own. The setters replace the scene list and the stage list
 * whole, while mergeLimited() changes only what an answer contains. Whether a scene is open is
 * derived from its remaining time, and stages pass through stageOfRow(), so that pages can treat
 * them like those of the tables.
 */
#include "Classes/Modules/Campaign/Level/Model/LimitedScenes.h"

#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/ServerClock.h"

LimitedScenes::Limited& LimitedScenes::limited() { return Session::manager<Keeper>()->known; }

void LimitedScenes::mergeLimited(const JsonValue& data) {
    Module::mergeMember(limited().doubleAward, data, "activity_guanka_double_award");
    // An answer that does not mention the status leaves the last known one in force.
    if (data.has("check_status")) limited().hasAny = data["check_status"].toBool();
}

bool LimitedScenes::hasLimitLevel() { return limited().hasAny; }

std::vector<LimitedScenes::LimitScene> LimitedScenes::openLimitScenes() {
    std::vector<LimitScene> open;
    // The check looks the scene up by its "id", so an entry is listed only if the record is also
    // keyed by that id.
    for (const auto& [key, scene] : limited().scenes.members())
        if (const Id id = scene["id"].asText(); isLimitSceneOpen(id))
            open.push_back({id, scene["scene_name"].asText()});
    return open;
}

// Being open is read from the displayed text: an empty one means closed, and so does the
// translation of "not open yet". The wording must therefore stay the same as the clock's.
bool LimitedScenes::isLimitSceneOpen(const Id& scene) {
    const std::string time = remainTimeOfLimitScene(scene);
    return !time.empty() && time != MLanguage::getString("尚未开启!");
}

int LimitedScenes::frequencyOfLimitScene(const Id& scene) {
    return limited().scenes[scene]["residue_degree"].toInt();
}

std::string LimitedScenes::iconOfLimitScene(const Id& scene) {
    const std::string icon = limited().scenes[scene]["scene_icon"].asText();
    return icon.empty() ? "ui/common/dummy.png" : "download/images/level/" + icon + ".png";
}

std::string LimitedScenes::remainTimeOfLimitScene(const Id& scene) {
    const JsonValue& record = limited().scenes[scene];
    return record.isNull() ? "" : ServerClock::getRemainedTimeOfLevelLimit(record);
}

bool LimitedScenes::isDoubleLimitScene(const Id& scene) {
    const JsonValue& activity = limited().doubleAward;
    for (const auto& [key, doubled] : activity["guanka_double"].members())
        if (doubled.textView() == scene) return ServerClock::isAvailable(activity);
    return false;
}

std::vector<int> LimitedScenes::limitsOfNatureOfScene(const Id& scene) {
    const JsonValue& own = sceneRow(scene)["stype_limit"];
    // The table's own limit goes first, and the server's list is asked only if that holds no text.
    // Numbers count from 1 there and from 0 in the result: "1,3" gives 0 and 2, and a "0" is
    // dropped.
    const JsonValue& limit = own.isText() ? own : limited().scenes[scene]["stype_limit"];
    std::vector<int> natures;
    for (const std::string& number : split(limit.textView(), ","))
        if (leadingInt(number) >= 1) natures.push_back(leadingInt(number) - 1);
    return natures;
}

std::vector<LimitedScenes::Stage> LimitedScenes::getLimitStages() {
    std::vector<Stage> stages;
    for (const auto& [key, row] : limited().stages.members())
        stages.push_back(stageOfRow(row["dungeon"].asText(), row));
    return stages;
}

LimitedScenes::Stage LimitedScenes::limitStageOfId(const Id& stage) {
    return stageOfRow(stage, limited().stages[stage]);
}

std::string LimitedScenes::getLimitStageMap(const Id& stage) {
    return limited().stages[stage]["map"].asText();
}

std::string LimitedScenes::getLimitStageStrategy(const Id& stage) {
    return limited().stages[stage]["strategy"].asText();
}
