/*
 * Answers which guilds exist and what each looks like, and moves the player between them. A change
 * of guild is just a new "clan_id"; settle compares it with the id inside the "clan" record, puts
 * the old guild away under "guilds" in `kept`, takes the new one out, then repairs what follows
 * from it: chairman, level and seat counts. It runs after a command and also inside enter, so a
 * command can work on its new guild at once. Guilds other than the player's are read through
 * recordOf, which rebuilds them from the tables unless `kept` has their member list.
 */
#include "tools/server/commands/Guild/Guilds.h"

#include <algorithm>
#include <set>

#include "Classes/ModuleBase/Module.h"
#include "tools/server/Commands.h"

namespace standin {

using namespace calendar;

namespace guilds {

namespace {

// Keys are the level in decimal. A level past the end of the table gives a null row, which
// growLevel takes as its stop.
const JsonValue& levelRow(const Turn& turn, int level) {
    return turn.table("json/guard_lv.json")[std::to_string(level)];
}

JsonValue seatOf(Job job, Time joined, int points = 0) {
    return JsonValue::object({{"job", job}, {"add_time", joined}, {"gp", points}});
}

// As it stood when the player was made. Of an id that the table lacks: a guild that has just been founded.
JsonValue firstRecordOf(const Turn& turn, std::string_view id) {
    JsonValue guild = JsonValue::parse(R"({"level": 1, "badge": "badge_1", "icon": "", "sign": "",
        "join_cdt": 0, "user_cdt": 0, "server_id": "1", "request": {}, "user": {}})");
    Module::mergeMember(guild, termsOf(turn)["guilds"], id);
    const JsonValue& listed = turn.table("json/others.json")["guilds"][id];
    // Zero for a founded guild, so that it starts with no points, pool or score. A listed one of
    // level 5 gets a gp_total of 31250, a bp_pool of 600 and a battle_score of 300.
    const int level = guild["level"].asInt(), grown = listed.isNull() ? 0 : level;
    guild.set("id", id);
    guild.set("name", listed.isNull() ? turn.state["player"]["clan"]["clan_name"] : listed["name"]);
    // Multiplies before dividing, so that only the end result is cut: a guild_point of 1000 at
    // level 5 gives 1300 + 200 = 1500, which lies past the threshold of that level.
    guild.set("exp", levelRow(turn, level)["guild_point"].asAmount() * 13 / 10 + 40 * grown);
    guild.set("gp_total", 1250 * grown * grown);
    guild.set("bp_pool", 120 * grown);
    guild.set("battle_score", 12 * grown * grown);

    std::vector<Other> members = others::membersOf(turn, id);
    // Highest level first, since the first two places become chairman and vice. The sort is
    // stable, so equal levels keep the order of membersOf and the jobs do not shift between
    // rebuilds.
    std::ranges::stable_sort(members, std::greater(), &Other::level);
    const Time created = Turn::timeOf(turn.state["player"]["create_time"]);
    for (int place = 0; const Other& member : members) {
        // Named by the member's number and not by the place, because this record is built anew on
        // each reading and a member's throws must not hang on the order.
        Dice dice("guild seat", member.number);
        const Job job = place == 0 ? Chairman : place == 1 ? Vice : Member;
        // One throw a line: compilers take arguments in different orders.
        const int points = member.zeal * dice.roll(5, 9) * level;
        // At least a day before the player was made, which puts these members past Probation from
        // the start.
        const Time joined = created - dice.roll(day, 25 * day);
        guild.edit("user").set(member.uid, seatOf(job, joined, points));
        ++place;
    }
    return guild;
}

// Both counts are derived, so they go stale when "user" or "level" changes. settle refreshes them
// for the own guild and recordOf for the others.
void countSeats(const Turn& turn, JsonValue& guild) {
    guild.set("used_user", guild["user"].size());
    guild.set("max_user", levelRow(turn, guild["level"].asInt())["max_user"].asInt());
}

// There is one chairman: the player if they claim it or are alone, else the highest of the others.
void seatChairman(JsonValue& users, const std::string& player) {
    std::string chairman = player;
    // A smaller number is a higher job. With 0 nobody can outrank a player who is chairman; with
    // Member + 1 = 4 anyone else beats the start value. Of equals the first one stays, as the
    // comparison is strict.
    int highest = users[player]["job"].asInt() == Chairman ? 0 : Member + 1;
    for (const auto& [uid, seat] : users.members())
        if (uid != player && seat["job"].asInt() < highest) chairman = uid, highest = seat["job"].asInt();
    // Writes only where seat and result disagree: the chosen one rises, another holder of the job
    // drops to Member, and vices keep theirs.
    for (const auto& [uid, seat] : users.members())
        if ((uid == chairman) != (seat["job"].asInt() == Chairman))
            users.edit(uid).set("job", uid == chairman ? Chairman : Member);
}

void putOwnAway(Turn& turn) {
    JsonValue guild = turn.state["clan"];
    for (const char* part : {"clan_guard_time", "guard_list", "guard_battle_list", "forum"})
        guild.remove(part);
    guild.edit("user").remove(turn.uid());
    // Comes after the player's removal, so that the guild they leave gets a chairman from the
    // rest. If nobody is left, the empty "user" marks the guild as gone for allIds and recordOf.
    seatChairman(guild.edit("user"), turn.uid());
    turn.kept.edit("guilds").set(guild["id"].textView(), guild);
    for (const char* part : {"guild_messages", "guild_guards", "guild_guard", "guild_wars"})
        turn.kept.remove(part);
    // Only the calendar outlives the change of guild. The new record has no id, which is how
    // settle later sees that no guild is held.
    turn.edit({"clan"}) = JsonValue::object({{"clan_guard_time", turn.state["clan"]["clan_guard_time"]}});
    turn.edit({"player", "clan_message"}) = 0;
}

void takeOwnOut(Turn& turn, const std::string& id) {
    JsonValue guild = turn.kept["guilds"][id].has("user") ? turn.kept["guilds"][id] : firstRecordOf(turn, id);
    guild.edit("user").set(turn.uid(), seatOf(Member, Turn::now()));
    // Carries over what "clan" still holds without a guild, which is the calendar.
    Module::updateData(guild, turn.state["clan"]);
    turn.edit({"clan"}) = guild;
    // Joining one guild ends the applications to all others, in the player's record as well as in
    // `kept`.
    turn.edit({"player", "clan", "request"}) = JsonValue::list();
    turn.kept.remove("guild_asked");
    openBoards(turn);
}

// "exp" is a running total that is never spent, so one large gain can pass several levels. With
// 5000 and thresholds of 1000, 3000 and 9000 for levels 2 to 4, a guild of level 1 reaches 3, with
// a log entry and a mail for each step.
void growLevel(Turn& turn) {
    for (;;) {
        const int next = Turn::bounded(turn.state["clan"]["level"]) + 1;
        const JsonValue& row = levelRow(turn, next);
        if (row.isNull() || turn.state["clan"]["exp"].asInt64() < row["guild_point"].asAmount()) return;
        turn.edit({"clan", "level"}) = next;
        log(turn, "guild_log_level", {next});
        mailAward(turn, "guild_mail_level", next, row["award"]);
    }
}

// Brings the own guild in line with the player's record, whoever changed that.
void settle(Turn& turn) {
    // Both are copied first, because putOwnAway replaces "clan" and the second test still needs
    // the old id.
    const std::string id = ownId(turn), held = turn.state["clan"]["id"].asText();
    if (held != id && !held.empty()) putOwnAway(turn);
    if (held != id && !id.empty()) takeOwnOut(turn, id);
    turn.edit({"player", "clan", "clan_name"}) = turn.state["clan"]["name"].asText();
    turn.edit({"player", "clan_request"}) = 0;
    if (id.empty()) return;

    // Must precede seatChairman, so that a job given in "guild_seat" counts as the player's claim.
    // The removal afterwards makes it work once.
    Module::mergeMember(turn.edit({"clan", "user", turn.uid()}), turn.kept, "guild_seat");
    turn.kept.remove("guild_seat");
    seatChairman(turn.edit({"clan", "user"}), turn.uid());
    // Before countSeats, as the number of seats depends on the level.
    growLevel(turn);
    countSeats(turn, turn.edit({"clan"}));
    if (turn.state["clan"]["user"][turn.uid()]["job"].asInt() != Member)
        turn.edit({"player", "clan_request"}) = turn.state["clan"]["request"].size();
}

void tellAtLogin(Turn& turn) {
    if (turn.text(0) == "Player.user_init") tellOwn(turn);
}

const Routine guildRoutines[] = {
    {Routine::Creation,
     [](Turn& turn) {
         turn.edit({"clan", "clan_guard_time"}) = guardCalendar();
     }},
    {Routine::AfterCommand, settle},
    {Routine::Finally, tellAtLogin},
};

}  // namespace

std::string ownId(const Turn& turn) { return turn.state["player"]["clan"]["clan_id"].asText(); }

// The test for a guild has to come first: a missing seat reads as job 0, which would pass as
// higher than chairman.
void requireJob(const Turn& turn, Job least) {
    Turn::require(!ownId(turn).empty(), "您尚未加入公会");
    Turn::require(turn.state["clan"]["user"][turn.uid()]["job"].asInt() <= least, "你没有这个权限");
}

void requireSeasoned(const Turn& turn, std::string_view uid) {
    const JsonValue& seat = turn.state["clan"]["user"][uid];
    Turn::require(!seat.isNull(), "这位玩家不在公会中");
    Turn::require(Turn::now() - Turn::timeOf(seat["add_time"]) >= Probation,
                  "进入公会不满6小时无法进行公会战");
}

std::vector<std::string> allIds(const Turn& turn) {
    std::set<std::string> ids;
    for (const auto& [id, guild] : termsOf(turn)["guilds"].members()) ids.emplace(id);
    for (const auto& [id, guild] : turn.kept["guilds"].members()) {
        if (!guild.has("user")) continue;
        // A kept member list overrules the table: an empty one strikes a listed guild out, a
        // filled one adds a founded guild.
        guild["user"].empty() ? void(ids.erase(std::string(id))) : void(ids.emplace(id));
    }
    // The own guild goes in last, since its truth is in "clan" and `kept` may lack it or hold an
    // older copy.
    if (!ownId(turn).empty()) ids.insert(ownId(turn));
    return {ids.begin(), ids.end()};
}

JsonValue recordOf(const Turn& turn, std::string_view id) {
    if (!id.empty() && id == ownId(turn)) return turn.state["clan"];
    const JsonValue& kept = turn.kept["guilds"][id];
    Turn::require(kept.has("user") ? !kept["user"].empty() : termsOf(turn)["guilds"].has(id), "公会不存在");
    // A kept member list means that the kept record is whole. Without one it holds at most some
    // changes, which are laid over the first record.
    JsonValue guild = kept.has("user") ? JsonValue() : firstRecordOf(turn, id);
    if (kept.isObject()) Module::updateData(guild, kept);
    countSeats(turn, guild);
    return guild;
}

std::string nameOfPlayer(const Turn& turn, std::string_view uid) {
    return uid == turn.uid() ? turn.state["player"]["name"].asText() : others::of(turn, uid).name;
}

const JsonValue& termsOf(const Turn& turn) { return turn.table("json/guilds.json"); }

void enter(Turn& turn, const std::string& id) {
    turn.edit({"player", "clan", "clan_id"}) = id;
    settle(turn);
}

void quit(Turn& turn) { enter(turn, ""); }

void admit(Turn& turn, const std::string& uid) {
    const JsonValue& guild = turn.state["clan"];
    // Counts the seats themselves, because "used_user" is not refreshed until settle and several
    // may be admitted in one turn.
    Turn::require(guild["user"].size() < guild["max_user"].asInt(), "公会成员已满");
    others::moveToGuild(turn, uid, ownId(turn));
    turn.edit({"clan", "user", uid}) = seatOf(Member, Turn::now());
    log(turn, "guild_log_joined", {nameOfPlayer(turn, uid)});
}

void requireFreeName(const Turn& turn, std::string_view name) {
    for (const std::string& id : allIds(turn))
        Turn::require(recordOf(turn, id)["name"].asText() != name, "公会名已被使用");
}

void rename(Turn& turn, const std::string& name) {
    requireJob(turn, Chairman);
    requireFreeName(turn, name);
    turn.edit({"clan", "name"}) = name;
    log(turn, "guild_log_renamed", {name});
}

// A uid without a seat still earns for the guild. Experience is cut to whole numbers: 50 points
// give 2, and 19 give none. The level follows in settle.
void credit(Turn& turn, std::string_view uid, std::int64_t points) {
    constexpr int PointsPerExp = 20;
    if (turn.state["clan"]["user"].has(uid)) turn.add({"clan", "user", uid, "gp"}, points);
    turn.add({"clan", "gp_total"}, points);
    turn.add({"clan", "exp"}, points / PointsPerExp);
}

void enlistFor(Turn& turn, const Timetable& window) {
    if (ownId(turn).empty()) {
        // Has to be set before enter, whose settle merges it into the seat. A week exceeds
        // Probation.
        turn.kept.set("guild_seat", JsonValue::object({{"add_time", Turn::now() - week}}));
        enter(turn, "clan_106");
    }
    // Adds to the offset already in force: at 10:00, with a window that begins at 12:00, the clock
    // gains two hours.
    if (!window.isOpen()) setOffset(offset() + window.at(Turn::now(), 1).begin - Turn::now());
}

void tellOwn(Turn& turn) {
    turn.tellWhole({"clan"});
    turn.tell("clan_activity", seasons(turn));
    if (ownId(turn).empty()) return;
    // These lists go into the reply alone; the state does not get them.
    JsonValue& told = turn.told.edit("clan");
    told.set("guard_list", guardsAroundToday(turn));
    told.set("guard_battle_list", warsAroundToday());
}

void introduce(Turn& turn, const std::vector<std::string>& ids) {
    const JsonValue ranks = standings(turn);
    for (const std::string& id : ids) {
        // A copy even for the own guild, so the removals below touch only what is sent.
        JsonValue guild = recordOf(turn, id);
        for (const char* secret : {"request", "forum", "bp_pool", "clan_guard_time"}) guild.remove(secret);
        Module::updateData(guild, ranks[id]);
        for (const auto& [uid, seat] : guild["user"].members()) {
            if (seat["job"].asInt() != Chairman) continue;
            guild.set("chairman_name", nameOfPlayer(turn, uid));
            others::introduce(turn, uid);
        }
        turn.told.edit("clanlist").set(id, guild);
    }
}

void introduceMembers(Turn& turn, std::string_view id) {
    for (const auto& [uid, seat] : recordOf(turn, id)["user"].members()) others::introduce(turn, uid);
}

}  // namespace guilds

}  // namespace standin
