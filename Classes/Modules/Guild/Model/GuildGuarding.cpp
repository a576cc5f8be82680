/*
 * Works out when the guild's guard takes place, which boss comes and what it pays, and reads the
 * guild's part in it. Most of it turns on a Window, a day counted from today and a slot in that
 * day's hours: dayTimeOfGuard() finds it from the calendar and the server's clock, and idOfGuard()
 * turns it into the key of the own guild's record. Answers to requests are merged into GuildState,
 * and the rankings read from there what the last ones brought.
 */
#include "Classes/Modules/Guild/Model/GuildGuarding.h"

#include <algorithm>

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Time/Durations.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"
#include "Classes/Modules/Guild/Model/GuildState.h"
#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "engine/core/Text.h"

namespace {

const JsonValue& guardCalendar() { return GuildState::player().guardCalendar; }

// Wraps to 1..7 in both directions. The + 7 is needed because % keeps the sign: on weekday 2,
// three days back is -2, then 5, and so weekday 6.
int weekdayIn(int days) { return ((ServerClock::nowWeek() - 1 + days) % 7 + 7) % 7 + 1; }

// Follows the window that runs or comes next, so awards and divisor move on once today's last
// window has closed.
const JsonValue& rowOfGuardDay() { return GuildState::get().guards[GuildGuarding::weekOfGuard()]; }

const JsonValue& guardAt(GuildGuarding::Window window) {
    return GuildState::own()["guard_list"][GuildGuarding::idOfGuard(window)];
}

const JsonValue& openSeason() { return GuildState::player().seasons[GuildGuarding::guardSeason()]; }

// The closest guard day in this direction, within the week.
int guardDayTowards(int step) {
    // Looks 1 to 6 days away; the seventh would be today's weekday again.
    for (int day = step; std::abs(day) < 7; day += step)
        if (GuildGuarding::hasGuard(day)) return day;
    return 0;
}

// A guard's id is a time on its day, and then the number of its window.
GuildGuarding::Window windowOfGuard(const std::string& id) {
    // The last character is the window and the rest the time, so the id must not be empty.
    const long since = ServerClock::durationAfter(leadingInt(id.substr(0, id.size() - 1)));
    // Counts whole days from that time, not dates: 36 hours ago gives -1, 12 hours ago 0, 12 hours
    // ahead 1 and 36 hours ahead 2.
    const long day = since > durations::day ? -(since / durations::day)
                     : since > 0            ? 0
                                            : 1 - since / durations::day;
    return {static_cast<int>(day), id.back() - '1'};
}

}  // namespace

int GuildGuarding::lastDayOfGuard() { return guardDayTowards(-1); }

int GuildGuarding::nextDayOfGuard() { return guardDayTowards(1); }

bool GuildGuarding::hasGuard(int day) {
    const JsonValue& cycle = guardCalendar()["cycle_week"];
    return cycle.empty() || std::ranges::any_of(cycle.items(), [=](auto& weekday) {
               return weekday.toInt() == weekdayIn(day);
           });
}

// With hours 12:00-13:00 and 20:00-21:00 on a guard day, 12:30 gives {0, 0}, 13:00 gives {0, 1}
// since the end is exclusive, and 21:00 gives slot 0 of the next guard day.
GuildGuarding::Window GuildGuarding::dayTimeOfGuard() {
    const JsonValue& hours = guardCalendar()["hours"];
    const long now = ServerClock::nowClock();
    const auto clock = [&](int slot, int end) { return MTool::timeToSecond(hours[slot][end].asText()); };
    int next = -1;
    for (int slot = 0; hasGuard(0) && slot < hours.size(); ++slot) {
        if (now >= clock(slot, 0) && now < clock(slot, 1)) return {0, slot};
        // Keeps the earliest start still ahead, so the slots needn't be listed by time.
        if (now < clock(slot, 0) && (next < 0 || clock(slot, 0) < clock(next, 0))) next = slot;
    }
    if (next >= 0) return {0, next};
    // 0 means that no other weekday has a guard, so the next is a full week away.
    return {nextDayOfGuard() == 0 ? 7 : nextDayOfGuard(), 0};
}

int GuildGuarding::weekOfGuard() { return weekdayIn(dayTimeOfGuard().day); }

std::string GuildGuarding::timeOfGuard(int slot) {
    const JsonValue& hours = guardCalendar()["hours"][slot];
    return hours.isNull() ? "??:??～??:??" : hours[0].asText() + "～" + hours[1].asText();
}

JsonValue GuildGuarding::timeStatusOfGuard() { return ServerClock::getTimeStatus(guardCalendar()); }

// While a window is open the search starts from its end, or it would find that same window again.
// Status 0 is a window yet to begin, and `begin` is then the wait counted from `from`.
long GuildGuarding::nextGuard() {
    const JsonValue present = timeStatusOfGuard();
    const long from =
        ServerClock::nowTime() + (present["status"].asInt() == 1 ? present["end"].asInt64() : 0);
    const JsonValue next = ServerClock::getTimeStatus(guardCalendar(), from);
    return next["status"] == JsonValue(0) ? from + next["begin"].asInt64() : -1;
}

std::string GuildGuarding::bossOfGuard(Window window) {
    const JsonValue& row = GuildState::get().guards[weekdayIn(window.day)];
    return MMonster::bossOfGuardInGroup(row[window.slot == 0 ? "monster_am" : "monster_pm"].asText());
}

std::string GuildGuarding::bossOfGuard(int weekday) {
    return MMonster::bossOfGuardInGroup(GuildState::get().guards[weekday]["monster_am"].asText());
}

int GuildGuarding::divisorOfGuard() {
    const JsonValue& row = rowOfGuardDay();
    // The floor of 1 lets callers divide by this whatever the row holds.
    return std::max(1, boundedProduct(row["combo_divisor"].asInt(), row["combo_plus"].asInt()));
}

std::vector<Element> GuildGuarding::awardOfGuardRank(int place) {
    std::vector<Element> awards;
    // Place 0 reads rank_1. Sorting by id happens within one kind, so the kinds themselves stay in
    // the order of the data.
    for (const auto& [kind, part] : rowOfGuardDay()["rank_" + std::to_string(place + 1)].members()) {
        std::vector<Element> ofKind = Element::elementsOfData(JsonValue::object({{std::string(kind), part}}));
        std::ranges::sort(ofKind, {}, &Element::id);
        awards.insert(awards.end(), ofKind.begin(), ofKind.end());
    }
    return awards;
}

// The counts name the award columns: a 10 in person_kill_num leads to person_kill_award_10.
// GuildWarfare reads its own table with this too.
std::vector<GuildGuarding::Prize> GuildGuarding::killPrizesOf(const JsonValue& row, const std::string& kind) {
    std::vector<Prize> prizes;
    for (const JsonValue& kills : row[kind + "_kill_num"].items())
        prizes.push_back(
            {kills.toText(), Element::elementsOfData(row[kind + "_kill_award_" + kills.toText()])});
    return prizes;
}

std::vector<GuildGuarding::Prize> GuildGuarding::awardsOfGuardPersonalKill() {
    return killPrizesOf(rowOfGuardDay(), "person");
}

std::vector<GuildGuarding::Prize> GuildGuarding::awardsOfGuardAllKill() {
    return killPrizesOf(rowOfGuardDay(), "clan");
}

std::string GuildGuarding::idOfGuard(Window window) {
    std::string found;
    // Empty ids are passed over before windowOfGuard() reads their last character.
    for (Id id : GuildState::idsOf(GuildState::own()["guard_list"]))
        if (!id.empty() && windowOfGuard(id) == window) found = id;
    return found;
}

// For a window 20:00-21:00 today, at 20:30 no kills give -1, as some may still come, while 3 kills
// give 3. From 21:00 on, 0 is a result too.
int GuildGuarding::successOfGuard(Window window) {
    if (!isGuardScehdued(window) || window.day > 0) return -1;
    const int kills = guardAt(window)["fight_num"].asInt();
    const auto hasCome = [&](int end) {
        return window.day < 0 || ServerClock::nowClock() >=
                                     MTool::timeToSecond(guardCalendar()["hours"][window.slot][end].asText());
    };
    return hasCome(1) || (hasCome(0) && kills > 0) ? kills : -1;
}

Amount GuildGuarding::GPOfGuard(Window window) { return guardAt(window)["gp"].asAmount(); }

// `now` less `begin` is taken as the moment this window opened; a guard time recorded at or after
// it locks the formation until the window closes.
bool GuildGuarding::canChangeFormation() {
    const JsonValue status = timeStatusOfGuard();
    const long opening = status["now"].asInt64() - status["begin"].asInt64();
    return status["status"].asInt() != 1 || opening > MPlayerData::timeOfGuard();
}

long GuildGuarding::guardNoticedAt() { return PlayerSettings::getIntegerForKey("guard_notify"); }

void GuildGuarding::markGuardNoticed() {
    if (guardNoticedAt() >= ServerClock::nowTime()) return;
    PlayerSettings::setIntegerForKey("guard_notify", static_cast<int>(ServerClock::nowTime()));
}

void GuildGuarding::guardShown(bool shown) { GuildState::player().isGuardShown = shown; }

bool GuildGuarding::isShownGuard() { return GuildState::player().isGuardShown; }

void GuildGuarding::getGuardGuild(Window window, ForView<> done) {
    // Without a guard in that window nothing is sent, and `done` isn't called.
    if (isGuardScehdued(window))
        GuildState::askFor(done, {"Clan.get_clan_guard_list", guardAt(window)["list_id"]});
}

GuildGuarding::Ids GuildGuarding::guildsOfGuard() {
    return GuildState::sorted(GuildState::idsOf(GuildState::member().guardGuilds), rankOfGuardGuild);
}

int GuildGuarding::rankOfGuardGuild(Id guild) {
    const JsonValue& ranked = GuildState::member().guardGuilds[guild];
    return ranked.isNull() ? -1 : ranked["rank"].asInt();
}

Amount GuildGuarding::GPOfGuardGuild(Id guild) {
    return GuildState::member().guardGuilds[guild]["gp_total"].asAmount();
}

void GuildGuarding::getGuardDetail(Id guard, Id guild, ForView<> done) {
    GuildState::askFor(done, {"Clan.get_clan_guard_detail", guard, guild});
}

GuildGuarding::Ids GuildGuarding::membersOfGuard() {
    // sorted() goes from the lowest key up, so the minus puts the most GP first.
    return GuildState::sorted(GuildState::idsOf(GuildState::member().guardMembers["user"]),
                              [](Id uid) { return -GPOfGuardMemeber(uid); });
}

Amount GuildGuarding::GPOfGuardMemeber(Id uid) {
    return GuildState::member().guardMembers["user"][uid]["gp"].asAmount();
}

std::string GuildGuarding::guardSeason() {
    for (const auto& [key, season] : GuildState::player().seasons.members())
        if (ServerClock::isAvailable(season)) return std::string(key);
    return {};
}

std::string GuildGuarding::guardSeasonId() { return openSeason()["redis_id"].asText(); }

std::string GuildGuarding::descOfGuardSeason() { return openSeason()["descrition"].asText(); }

std::vector<GuildGuarding::Prize> GuildGuarding::awardsOfGuardSeason() {
    const JsonValue &season = openSeason(), &firsts = season["startrank"], &lasts = season["endrank"];
    std::vector<Prize> prizes;
    // Three parallel lists, read as far as the shortest goes. Ranks 1 and 3 become "1~3", 4 and 4
    // just "4".
    for (int i = 0; i < std::min({firsts.size(), lasts.size(), season["award"].size()}); ++i) {
        const std::string first = firsts[i].toText(), last = lasts[i].toText();
        prizes.push_back(
            {first == last ? first : first + "~" + last, Element::elementsOfData(season["award"][i])});
    }
    return prizes;
}
