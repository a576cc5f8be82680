#pragma once

#include <string>
#include <vector>

#include "tools/server/world/Others.h"

namespace standin {

// What the guild's commands share. The player's own guild is "clan" of the state. Any other follows from
// json/guilds.json until something happens to it, and lies under "guilds" in `kept` from then on.
// A script moves the player by "clan_id" of their record alone; "guild_seat" in `kept` is their entry among
// the members.
namespace guilds {

enum Job { Chairman = 1, Vice, Member };
constexpr calendar::Time Probation = 6 * calendar::hour;  // A new member fights nowhere.
constexpr int MostInPool = 3000;

std::string ownId(const Turn& turn);  // Empty without a guild.
// Refuses below this job.
void requireJob(const Turn& turn, Job least = Member);
void requireSeasoned(const Turn& turn, std::string_view uid);
std::vector<std::string> allIds(const Turn& turn);
JsonValue recordOf(const Turn& turn, std::string_view id);  // Refuses an unknown guild.
std::string nameOfPlayer(const Turn& turn, std::string_view uid);
const JsonValue& termsOf(const Turn& turn);  // json/guilds.json

void enter(Turn& turn, const std::string& id);
void quit(Turn& turn);
void admit(Turn& turn, const std::string& uid);
void rename(Turn& turn, const std::string& name);
void requireFreeName(const Turn& turn, std::string_view name);
// Guild points, which are experience too.
void credit(Turn& turn, std::string_view uid, std::int64_t points);
// For the driver's battles: makes the player a member of long standing, and sets the clock into the window.
void enlistFor(Turn& turn, const calendar::Timetable& window);

// Most replies pass the client's guild by, so each command of the guild tells it whole.
void tellOwn(Turn& turn);
// Into the reply's "clanlist".
void introduce(Turn& turn, const std::vector<std::string>& ids);
void introduceMembers(Turn& turn, std::string_view id);

// --- Forum.cpp
// An entry of the own guild's log: a key of the server's texts.
void log(Turn& turn, const char* key, std::initializer_list<JsonValue> values);
void openBoards(Turn& turn);

// --- Guard.cpp
constexpr calendar::Timetable GuardWindows[] = {
    {.every = calendar::day, .from = 1 * calendar::hour, .lasts = 9 * calendar::hour},
    {.every = calendar::day, .from = 19 * calendar::hour, .lasts = 270 * calendar::minute}};
JsonValue guardCalendar();
JsonValue guardsAroundToday(const Turn& turn);
// What these players have earned in the guards of a period.
std::int64_t guardPointsOf(const std::vector<Other>& members, calendar::Span period);
std::int64_t ownGuardPoints(const Turn& turn, calendar::Span period);
// Of a row with "person_kill_num" and its like: the awards of all the counts that were reached.
JsonValue killAwardOf(const JsonValue& row, const std::string& kind, int kills);
void mailAward(Turn& turn, const char* key, const JsonValue& value, const JsonValue& award);

// --- Rankings.cpp
// Each guild's points and ranks, as members of its record.
JsonValue standings(const Turn& turn);
JsonValue seasons(const Turn& turn);

// --- War.cpp; json/activity.json tells the client the same hours.
constexpr calendar::Timetable WarFight{
    .every = calendar::day, .from = 12 * calendar::hour, .lasts = 6 * calendar::hour};
JsonValue warsAroundToday();

constexpr calendar::Timetable Midnights{.every = calendar::day, .from = 0};

}  // namespace guilds

}  // namespace standin
