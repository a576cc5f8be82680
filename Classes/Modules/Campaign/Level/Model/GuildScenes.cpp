/*
 * Works out which guild scenes are on today, what they require and how many attempts are left.
 * Scene data comes from the tables, progress from server answers merged into a keeper that belongs
 * to the session. loadGuildScene must run before the count and the index functions, which read the
 * list it leaves there. A guild day starts at five in the morning, and both the weekday and the
 * reset of attempts follow that.
 */
#include "Classes/Modules/Campaign/Level/Model/GuildScenes.h"

#include <algorithm>
#include <tuple>

#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Time/Durations.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "engine/Sprite.h"
#include "engine/core/Text.h"

namespace {

constexpr long guildDayStart = 5 * durations::hour, guildDayLength = durations::day;

// Takes a list such as "1;3;5", in which weekday 3 is found and 2 is not.
bool listsWeekday(std::string_view weekdays, int weekday) {
    return std::ranges::any_of(split(weekdays, ";"),
                               [=](const std::string& day) { return leadingInt(day) == weekday; });
}

}  // namespace

GuildScenes::Keeper& GuildScenes::kept() { return *Session::manager<Keeper>(); }

// An answer may carry just some of these fields; those it lacks keep their old values.
void GuildScenes::mergeGuildProgress(const JsonValue& data) {
    Module::mergeMember(kept().attempts.byStage, data, "clan_frequency_guanka");
    if (data.has("clan_fight_time")) kept().attempts.last = data["clan_fight_time"].asTime();
    if (data.has("clan_total_times")) kept().attempts.count = data["clan_total_times"].asInt();
}

void GuildScenes::loadGuildScene() {
    // Moving the clock back five hours keeps the previous day's scenes until the guild day starts:
    // at 03:00 on Tuesday it is still Monday.
    const int weekday = ServerClock::weekOfTime(ServerClock::nowTime() - guildDayStart);
    std::vector<Id>& today = kept().today;
    today.clear();
    for (const Id& scene : allScenesOf("hd"))
        if (timesOfGuildScene(scene) >= 1 && listsWeekday(sceneRow(scene)["open_time"].toText(), weekday))
            today.push_back(scene);
    // Sorted by guild level, then by the points needed; scenes equal in both keep their order.
    std::ranges::stable_sort(
        today, {}, [](const Id& scene) { return std::tuple(guildLevelOfScene(scene), GPOfScene(scene)); });
}

int GuildScenes::countOfGuildScene() { return std::ssize(kept().today); }

GuildScenes::Id GuildScenes::guildSceneAtIndex(int index) { return idAt(kept().today, index); }

int GuildScenes::guildLevelOfScene(const Id& scene) {
    return isGuildScene(scene) ? sceneRow(scene)["open_condition"]["guild_exp"].toInt() : 0;
}

Amount GuildScenes::GPOfScene(const Id& scene) {
    return isGuildScene(scene) ? sceneRow(scene)["open_condition"]["guild_fight"].toAmount() : 0;
}

bool GuildScenes::isGuildSceneOpen(const Id& scene) {
    return isGuildScene(scene) && MGuild::hasGuild() && MGuild::level() >= guildLevelOfScene(scene) &&
           MGuild::GP() >= GPOfScene(scene);
}

Ref<Sprite> GuildScenes::iconOfGuildScene(const Id& scene) {
    if (!isGuildScene(scene)) return nullptr;
    return Sprite::create("download/images/level/" + sceneRow(scene)["scene_icon"].asText() + ".png");
}

int GuildScenes::timesOfGuildScene(const Id& scene) {
    return isGuildScene(scene) ? sceneRow(scene)["challenge_time"].toInt() : 0;
}

GuildScenes::Id GuildScenes::guildStageAtIndex(const Id& scene, int index) {
    return isGuildScene(scene) ? stageAtIndex(scene, index) : Id();
}

int GuildScenes::levelOfGuildStage(const Id& stage) { return stageOfId(stage).level; }

int GuildScenes::BPOfGuildStage(const Id& stage) { return stageRow(stage)["dp"].toInt(); }

// The stages of a scene share its attempts. With 3 allowed and one used today on each of two
// stages, 1 is left. Counts from before the last reset are skipped, not erased.
int GuildScenes::remainTimesOfGuildScene(const Id& scene) {
    int left = timesOfGuildScene(scene);
    for (const Id& stage : allStagesOf(scene)) {
        const JsonValue& progress = kept().attempts.byStage[stage];
        if (!isGuildSceneRefreshed(progress["last_attack_time"].asTime()))
            left -= progress["attack_times"].asInt();
    }
    return left;
}

// Gives the drop of the last stage within the player's level. With stages at 10, 20 and 30, a
// player of 25 gets the second's. The loop stops at the first one too high, so it relies on rising
// levels.
JsonValue GuildScenes::dropOfGuildScene(const Id& scene) {
    JsonValue drop;
    for (int i = 0; i < countOfGuildStage(scene); ++i) {
        const Stage stage = stageOfId(guildStageAtIndex(scene, i));
        if (stage.level > MPlayerData::level()) break;
        drop = stage.drop;
    }
    return drop;
}

// Finds the first day start after the given time. From 03:00 that is 05:00 the same day, from
// 06:00 it is 05:00 the next day, and exactly 05:00 counts as the new day.
bool GuildScenes::isGuildSceneRefreshed(long since) {
    const long clock = ServerClock::clockOfTime(since);
    const long reset = since - clock + guildDayStart + (clock < guildDayStart ? 0 : guildDayLength);
    return ServerClock::nowTime() >= reset;
}

int GuildScenes::timesOfGuildLevel() {
    const Attempts& attempts = kept().attempts;
    // The stored count stays as it is after a reset and merely reads as 0.
    return isGuildSceneRefreshed(attempts.last) ? 0 : attempts.count;
}
