// The part of MLevel that knows the scenes which the server opens for a while.
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"

bool MLevel::hasLimitLevel() { return instance()->m_player.hasLimitLevel; }

// Filters the stored records anew at each call, so a scene whose time has run out since the last
// answer drops out without another request.
std::vector<MLevel::LimitScene> MLevel::openLimitScenes() {
    std::vector<LimitScene> open;
    for (const auto& [key, scene] : instance()->m_player.limitScenes.members())
        if (const Id id = scene["id"].asText(); isLimitSceneOpen(id))
            open.push_back({id, scene["scene_name"].asText()});
    return open;
}

// Judges by the text that the clock gives: no text means closed, and so does the translated "not
// yet open". Both sides must use the same wording, or a scene that hasn't started would pass as
// open.
bool MLevel::isLimitSceneOpen(const Id& scene) {
    const std::string time = remainTimeOfLimitScene(scene);
    return !time.empty() && time != MLanguage::getString("尚未开启!");
}

int MLevel::frequencyOfLimitScene(const Id& scene) {
    return instance()->m_player.limitScenes[scene]["residue_degree"].toInt();
}

std::string MLevel::iconOfLimitScene(const Id& scene) {
    const std::string icon = instance()->m_player.limitScenes[scene]["scene_icon"].asText();
    return icon.empty() ? "ui/common/dummy.png" : "download/images/level/" + icon + ".png";
}

std::string MLevel::remainTimeOfLimitScene(const Id& scene) {
    const JsonValue& record = instance()->m_player.limitScenes[scene];
    // A scene without a record gives an empty text, which isLimitSceneOpen takes as closed.
    return record.isNull() ? "" : ServerClock::getRemainedTimeOfLevelLimit(record);
}

// The scene must be listed in the activity, and the activity itself must be running. Its time is
// checked once for the whole activity, not per scene.
bool MLevel::isDoubleLimitScene(const Id& scene) {
    const JsonValue& activity = instance()->m_player.limitDoubleAward;
    for (const auto& [key, doubled] : activity["guanka_double"].members())
        if (doubled.textView() == scene) return ServerClock::isAvailable(activity);
    return false;
}

// Takes no scene: these are the stages that the last stored answer of openLimitScene brought,
// whichever scene that was for.
std::vector<MLevel::Stage> MLevel::getLimitStages() {
    std::vector<Stage> stages;
    for (const auto& [key, row] : instance()->m_player.limitStages.members())
        stages.push_back(stageOfRow(row["dungeon"].asText(), row));
    return stages;
}

MLevel::Stage MLevel::limitStageOfId(const Id& stage) {
    return stageOfRow(stage, instance()->m_player.limitStages[stage]);
}

std::string MLevel::getLimitStageMap(const Id& stage) {
    return instance()->m_player.limitStages[stage]["map"].asText();
}

std::string MLevel::getLimitStageStrategy(const Id& stage) {
    return instance()->m_player.limitStages[stage]["strategy"].asText();
}
