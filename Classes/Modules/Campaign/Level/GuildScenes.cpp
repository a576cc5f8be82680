// The part of MLevel that knows the scenes which a guild opens on certain weekdays.
#include <algorithm>
#include <tuple>

#include "Classes/ModuleBase/Time/Durations.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "engine/Sprite.h"
#include "engine/core/Text.h"

namespace {

// A guild day runs from 05:00 to 05:00 on the server's clock, not from midnight. The choice of
// today's scenes and the reset of the attempt counters both rest on this.
constexpr long guildDayStart = 5 * durations::hour, guildDayLength = durations::day;

// The entries are compared as whole numbers, so with "1;3;5" weekday 3 is found and weekday 2 is
// not.
bool listsWeekday(std::string_view weekdays, int weekday) {
    return std::ranges::any_of(split(weekdays, ";"),
                               [=](const std::string& day) { return leadingInt(day) == weekday; });
}

}  // namespace

// Refills the list that countOfGuildScene() and guildSceneAtIndex() read. They don't look at the
// clock themselves, so after the guild day turns they give the old scenes until this runs again.
void MLevel::loadGuildScene() {
    // Going back five hours makes the early morning part of the day before: Tuesday 03:00 becomes
    // Monday 22:00 and still opens Monday's scenes.
    const int weekday = ServerClock::weekOfTime(ServerClock::nowTime() - guildDayStart);
    std::vector<Id>& today = instance()->m_guildScenes;
    today.clear();
    for (const Id& scene : allScenesOf("hd"))
        if (timesOfGuildScene(scene) >= 1 && listsWeekday(sceneRow(scene)["open_time"].toText(), weekday))
            today.push_back(scene);
    // The required guild level counts first and the required GP breaks ties: (3, 500), (3, 800),
    // (4, 0). Scenes equal in both keep their order from allScenesOf().
    std::ranges::stable_sort(
        today, {}, [](const Id& scene) { return std::tuple(guildLevelOfScene(scene), GPOfScene(scene)); });
}

int MLevel::countOfGuildScene() { return std::ssize(instance()->m_guildScenes); }

MLevel::Id MLevel::guildSceneAtIndex(int index) { return idAt(instance()->m_guildScenes, index); }

int MLevel::guildLevelOfScene(const Id& scene) {
    return isGuildScene(scene) ? sceneRow(scene)["open_condition"]["guild_exp"].toInt() : 0;
}

int MLevel::GPOfScene(const Id& scene) {
    return isGuildScene(scene) ? sceneRow(scene)["open_condition"]["guild_fight"].toInt() : 0;
}

// Both thresholds are inclusive, and a player without a guild finds each scene closed.
bool MLevel::isGuildSceneOpen(const Id& scene) {
    return isGuildScene(scene) && MGuild::hasGuild() && MGuild::level() >= guildLevelOfScene(scene) &&
           MGuild::GP() >= GPOfScene(scene);
}

Ref<Sprite> MLevel::iconOfGuildScene(const Id& scene) {
    if (!isGuildScene(scene)) return nullptr;
    return Sprite::create("download/images/level/" + sceneRow(scene)["scene_icon"].asText() + ".png");
}

int MLevel::timesOfGuildScene(const Id& scene) {
    return isGuildScene(scene) ? sceneRow(scene)["challenge_time"].toInt() : 0;
}

MLevel::Id MLevel::guildStageAtIndex(const Id& scene, int index) {
    return isGuildScene(scene) ? stageAtIndex(scene, index) : Id();
}

int MLevel::levelOfGuildStage(const Id& stage) { return stageOfId(stage).level; }

int MLevel::BPOfGuildStage(const Id& stage) { return stageRow(stage)["dp"].toInt(); }

// The stages of a scene share its attempts: with 3 allowed, one attack on each of two stages
// leaves 1. Attacks on a stage last fought before the latest reset no longer count.
int MLevel::remainTimesOfGuildScene(const Id& scene) {
    int left = timesOfGuildScene(scene);
    for (const Id& stage : allStagesOf(scene)) {
        const JsonValue& progress = instance()->m_player.guildProgress[stage];
        if (!isGuildSceneRefreshed(progress["last_attack_time"].asTime()))
            left -= progress["attack_times"].asInt();
    }
    return left;
}

// Gives the drop of the last stage within the player's level. With stages of levels 10, 20 and 30
// a player of level 25 gets that of level 20. The early break needs the stages in ascending order
// of level; if even the first is too high, the result stays a default JsonValue.
JsonValue MLevel::dropOfGuildScene(const Id& scene) {
    JsonValue drop;
    for (int i = 0; i < countOfGuildStage(scene); ++i) {
        const Stage stage = stageOfId(guildStageAtIndex(scene, i));
        if (stage.level > MPlayerData::level()) break;
        drop = stage.drop;
    }
    return drop;
}

// Subtracting the clock gives midnight of that day, from which the next 05:00 follows. For 03:00
// that is 05:00 the same day; for 06:00, or 05:00 exactly, it is 05:00 the next day.
bool MLevel::isGuildSceneRefreshed(long since) {
    const long clock = ServerClock::clockOfTime(since);
    const long reset = since - clock + guildDayStart + (clock < guildDayStart ? 0 : guildDayLength);
    return ServerClock::nowTime() >= reset;
}

// The stored count is not cleared here. It merely reads as 0 once a reset has passed since the
// last guild fight.
int MLevel::timesOfGuildLevel() {
    const Player& player = instance()->m_player;
    return isGuildSceneRefreshed(player.lastGuildFight) ? 0 : player.guildFights;
}
