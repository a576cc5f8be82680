// The guild's dungeon: the campaign's scenes of the world "hd". Only a victory uses up a try.
#include "tools/server/Commands.h"

#include "Classes/Modules/Guild/MGuildMission.h"
#include "tools/server/commands/Campaign/Stages.h"
#include "tools/server/commands/Guild/Guilds.h"
#include "tools/server/commands/Heroes/Heroes.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/fights/Fights.h"

namespace standin {

namespace {

constexpr const char* DungeonStages = "json/guanka_stages.json";

// A count holds for the day of its last time. Nothing resets it at the turn of the day: a 3 from
// yesterday simply reads as 0 today.
int countOfToday(const JsonValue& count, const JsonValue& lastTime) {
    return calendar::Daily.at().contains(Turn::timeOf(lastTime)) ? Turn::bounded(count) : 0;
}

int triesToday(const Turn& turn) {
    return countOfToday(turn.state["clan_total_times"], turn.state["clan_fight_time"]);
}

int triesOfStage(const Turn& turn, std::string_view stage) {
    const JsonValue& progress = turn.state["clan_frequency_guanka"][stage];
    return countOfToday(progress["attack_times"], progress["last_attack_time"]);
}

void requireOpenScene(const Turn& turn, std::string_view id) {
    const JsonValue &scene = turn.row("json/guanka_scene.json", id), &guild = turn.state["clan"];
    // The weekday is that of the current Daily period's start, so it changes together with the
    // counts of tries. It is a single digit, looked for anywhere in the text of open_time.
    const std::string weekday = std::to_string(calendar::dateOf(calendar::Daily.at().begin).weekday);
    Turn::require(scene["open_time"].textView().find(weekday) != std::string_view::npos &&
                      guild["level"].asInt() >= scene["open_condition"]["guild_exp"].asInt() &&
                      guild["gp_total"].asInt64() >= scene["open_condition"]["guild_fight"].asInt(),
                  "这个副本尚未开放");
    const JsonValue& level = turn.row("json/guard_lv.json", guild["level"].toText());
    Turn::require(triesToday(turn) < level["guild_challenge"].asInt(), "今日公会副本次数已用完");
    // The scene's limit is shared by its stages: two tries at one and one at another make three.
    int tries = 0;
    for (const auto& [stage, row] : turn.table(DungeonStages).members())
        if (row["scene_id"].textView() == id) tries += triesOfStage(turn, stage);
    Turn::require(tries < scene["challenge_time"].asInt(), "公会副本次数已用完");
}

// Checks job, scene and level before beginWaves, and counts no try yet; checkDungeon does that
// after a victory.
void enterDungeon(Turn& turn) {
    guilds::requireJob(turn);
    const std::string stage = turn.text(1);
    const JsonValue& row = turn.row(DungeonStages, stage);
    requireOpenScene(turn, row["scene_id"].textView());
    Turn::require(levelOf(turn) >= row["lv"].asInt(), "您的等级不足!");
    JsonValue terms = JsonValue::object({{"max_round", 30},
                                         {"groups", JsonValue::listOf(wavesOfStage(turn, stage))},
                                         {"strength", row["percent"]},
                                         {"award", row["drop"]}});
    terms.edit("price").set("bp", row["dp"].toInt());
    terms.edit("award").set("exp", row["exp"]["exp"]);
    beginWaves(turn, Battle_Pattern::GuildStage, terms, corpsNamedAt(turn, 2), turn.text(3));
    // The check pays and counts for the stage kept here, not for one the client names.
    turn.kept.set("guild_stage", stage);
}

void checkDungeon(Turn& turn) {
    // Copied before checkWaves, so the experience below doesn't depend on what the check leaves of
    // the fight.
    const JsonValue heroes = turn.kept["stage_fight"]["wave"]["corps"]["samurai"];
    if (!checkWaves(turn, Battle_Pattern::GuildStage, turn.argument(2), turn.number(3))) return;
    const std::string stage = turn.kept["guild_stage"].asText();
    // A hero who fought but is no longer among the player's heroes is passed over.
    for (const auto& [key, hero] : heroes.members())
        if (turn.state["samurai"]["samurai"].has(key))
            giveHeroExp(turn, std::string(key), turn.row(DungeonStages, stage)["exp"]["team_exp"].asInt());
    // Both counts must be read before the new times are written. With the time set first,
    // yesterday's 3 would count as today's and give 4 instead of 1.
    const int ofStage = triesOfStage(turn, stage) + 1, inAll = triesToday(turn) + 1;
    turn.edit({"clan_frequency_guanka", stage}) =
        JsonValue::object({{"attack_times", ofStage}, {"last_attack_time", Turn::now()}});
    turn.edit({"clan_total_times"}) = inAll;
    turn.edit({"clan_fight_time"}) = Turn::now();
}

const Commands dungeonCommands = {{"Guanka.clan_fight", enterDungeon},
                                  {"Guanka.clan_fight_check", checkDungeon}};

// enterDungeon begins with requireJob, so the player is enlisted before the stage is named.
const Foe dungeonFoe(MGuildMission::StageFight, [](Turn& turn) {
    guilds::enlistFor(turn, calendar::Daily);
    return JsonValue::object({{"scene", "scene_hd_1"}, {"stage", "guild_1_3"}});
});

}  // namespace

}  // namespace standin
