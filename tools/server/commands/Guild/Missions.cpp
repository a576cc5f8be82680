// A member's missions of the day, drawn from json/guild_task.json. Each counts its row's "deed", or wants
// something handed in.
#include "tools/server/Commands.h"
#include "tools/server/commands/Guild/Guilds.h"
#include "tools/server/world/Deeds.h"

namespace standin {

namespace {

// The order matters: advanceMission reaches the next status by adding one.
enum MissionStatus { Running, Finished, Claimed };
constexpr const char* MissionTable = "json/guild_task.json";

const JsonValue& missionTerms(const Turn& turn) { return guilds::termsOf(turn)["missions"]; }

// The client replaces its missions by those of a reply.
JsonValue& editMissions(Turn& turn) {
    turn.tellWhole({"task", "clan_task"});
    return turn.edit({"task", "clan_task"});
}

void drawMissions(Turn& turn, JsonValue missions) {
    // The number of refreshes is part of the seed, so the same day and count give the same draw,
    // and each refresh gives another.
    Dice dice("guild missions", calendar::Daily.numberAt(),
              turn.state["task"]["clan_task_refresh"].asInt64());
    std::vector<std::string> ids;
    for (const auto& [id, row] : turn.table(MissionTable).members()) ids.emplace_back(id);
    dice.shuffle(ids);
    for (const std::string& id : ids) {
        // Missions passed in count towards the number drawn: if 5 are due and 2 are kept, 3 are
        // added.
        if (missions.size() >= missionTerms(turn)["drawn"].asInt() || missions.has(id)) continue;
        missions.edit(id).set("status", Running);
        // A mission without a deed wants something handed in and has no counter.
        if (turn.table(MissionTable)[id].has("deed")) missions.edit(id).set("num", 0);
    }
    editMissions(turn) = missions;
}

// Once a day, whatever guilds the player goes through.
void handOutMissions(Turn& turn) {
    // Returns before the day is marked, so a player who joins a guild later in the day still gets
    // missions then.
    if (guilds::ownId(turn).empty()) return;
    turn.edit({"task", "clan_task_max_finish_times"}) = missionTerms(turn)["needed"];
    turn.edit({"task", "clan_task_refresh_cost"}) = missionTerms(turn)["refresh"];
    if (turn.kept["today"].has("guild_missions")) return;
    turn.kept.edit("today").set("guild_missions", true);
    for (const char* counter : {"clan_day_finish", "clan_task_refresh", "clan_task_award"})
        turn.edit({"task", counter}) = 0;
    drawMissions(turn, {});
}

void countDeed(Turn& turn, std::string_view deed, std::int64_t times) {
    if (guilds::ownId(turn).empty()) return;
    for (const auto& [id, mission] : turn.state["task"]["clan_task"].members()) {
        const JsonValue& row = turn.table(MissionTable)[id];
        // Only running missions count, else a further deed would set a claimed one back to
        // finished and its reward could be had again.
        if (mission["status"].asInt() != Running || row["deed"].textView() != deed) continue;
        const int target = row["parameters"].toInt();
        // The sum is capped at the target: 8 done and 5 more of 10 gives 10, and the mission is
        // finished.
        const int done = Turn::bounded(Turn::bounded(mission["num"]) + times, target);
        editMissions(turn).set(
            id, JsonValue::object({{"num", done}, {"status", done < target ? Running : Finished}}));
    }
}

// Gives its row.
const JsonValue& advanceMission(Turn& turn, MissionStatus from, const char* otherwise) {
    guilds::requireJob(turn);
    // Compares JSON values and not numbers: an unknown mission is null, which as a number would
    // read as 0 and pass for Running.
    Turn::require(turn.state["task"]["clan_task"][turn.text(1)]["status"] == JsonValue(from), otherwise);
    editMissions(turn).edit(turn.text(1)).set("status", from + 1);
    return turn.row(MissionTable, turn.text(1));
}

void handIn(Turn& turn) {
    const JsonValue& row = advanceMission(turn, Running, "这个任务不需要交付");
    Turn::require(!row.has("deed"), "这个任务不需要交付");
    // For these rows "parameters" is the price, where for a deed it is the count to reach. The
    // reward is still to be claimed through claimMission.
    turn.pay(row["parameters"]);
}

void claimMission(Turn& turn) {
    turn.give(advanceMission(turn, Finished, "任务还没有完成")["reward"]);
    // Counts claims and not finished missions; takeDaysAward measures the day by this.
    turn.add({"task", "clan_day_finish"}, 1);
}

// What waits to be claimed stays.
void refreshMissions(Turn& turn) {
    guilds::requireJob(turn);
    turn.pay(missionTerms(turn)["refresh"]);
    // Has to precede drawMissions, whose dice read this counter.
    turn.add({"task", "clan_task_refresh"}, 1);
    // Running and claimed missions are dropped, so their rows can be drawn again.
    JsonValue waiting;
    for (const auto& [id, mission] : turn.state["task"]["clan_task"].members())
        if (mission["status"].asInt() == Finished) waiting.set(id, mission);
    drawMissions(turn, waiting);
}

void takeDaysAward(Turn& turn) {
    guilds::requireJob(turn);
    const JsonValue& task = turn.state["task"];
    Turn::require(task["clan_day_finish"].asInt() >= missionTerms(turn)["needed"].asInt(), "任务还没有完成");
    Turn::require(task["clan_task_award"].asInt() == 0, "奖励已经领取过了");
    // Bars a second award until handOutMissions sets it back to 0 with the next day's missions.
    turn.edit({"task", "clan_task_award"}) = 1;
    turn.give(missionTerms(turn)["award"]);
    turn.tell("award", missionTerms(turn)["award"]);
}

// The first run serves a new day, the second a player whose command has just brought them into a
// guild.
const Routine missionRoutines[] = {{Routine::BeforeCommand, handOutMissions},
                                   {Routine::AfterCommand, handOutMissions}};
const deeds::Witness missionWitness(countDeed);

const Commands missionCommands = {
    {"Task.refresh_clan_task", refreshMissions},
    {"Task.clan_item_task", handIn},
    {"Task.complete_clan_task", claimMission},
    {"Task.get_clan_task_award", takeDaysAward},
};

}  // namespace

}  // namespace standin
