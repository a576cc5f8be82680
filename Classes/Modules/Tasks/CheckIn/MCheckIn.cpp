/*
 * Answers which login awards exist, which are taken and which are due, and claims them. The awards
 * come from the table of months through daysWith(), while the counts and the record of what was
 * taken come from MPlayerData. Signing in for the month is held back by m_signedUntil once an
 * answer has come, and what was shown today is remembered in the device's settings for each
 * player.
 */
#include "Classes/Modules/Tasks/CheckIn/MCheckIn.h"

#include <algorithm>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Time/GameDay.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "engine/core/Settings.h"

namespace {

constexpr int LoginDays = 7;
// Sent as the first argument of "Player.get_login_reward", to tell the two kinds of award apart.
enum LoginAwardKind { ForDaysInARow = 1, ForDaysOfMonth };

// The days are counted anew each month: one after the other may begin with the same count.
std::string settingOfMonth(const std::string& setting) { return setting + "_month" + MPlayerData::UID(); }

}  // namespace

MCheckIn* MCheckIn::instance() { return Session::manager<MCheckIn>(); }

// Goes by the start of the present day of play. At 3:00 on 1 May the next turn is at 5:00 that
// day; a day earlier is 30 April, so it is still April.
int MCheckIn::presentMonth() { return ServerClock::monthOfTime(nextTurnOfDay() - durations::day); }

bool MCheckIn::isShownToday(const std::string& setting) {
    const Settings& device = Settings::device();
    return device.getInt(setting + MPlayerData::UID()) == MPlayerData::accumulate_login() &&
           device.getInt(settingOfMonth(setting), presentMonth()) == presentMonth();
}

void MCheckIn::markShownToday(const std::string& setting) {
    Settings::device().set(settingOfMonth(setting), presentMonth());
    Settings::device().keep(setting + MPlayerData::UID(), MPlayerData::accumulate_login());
}

std::vector<MCheckIn::Day> MCheckIn::daysWith(std::string_view column) {
    // The first versions of the app get one table of days for all months.
    const Table& months = instance()->m_months;
    // If row 1 itself has "cumulate", the rows are days; otherwise they are months that hold the
    // days.
    const JsonValue& rows = months[1].has("cumulate") ? months.rows() : months[presentMonth()];
    std::vector<Day> days;
    // Going by number keeps the days in order, 10 after 9, however the members are stored. The
    // keys have to run from 1 without gaps, or the last ones are not reached.
    for (int key = 1; key <= rows.size(); ++key)
        if (const JsonValue& row = rows[std::to_string(key)]; !row[column].empty())
            days.push_back({row["cumulate"].toInt(), row[column]});
    return days;
}

std::vector<MCheckIn::Day> MCheckIn::get_qiri_data() {
    std::vector<Day> days = get_array_continue_qiri();
    // Stable, so both groups stay in order: with 1 and 3 taken, the days run 1, 3, 2, 4 and so on.
    std::ranges::stable_partition(days, isLoginDayTaken, &Day::number);
    return days;
}

std::vector<MCheckIn::Day> MCheckIn::get_qd_data() { return daysWith(MPlayerData::leader_card() + "_award"); }

JsonValue MCheckIn::awardOfLoginDay(int day) {
    for (const Day& each : get_array_continue_qiri())
        if (each.number == day) return each.award;
    return {};
}

bool MCheckIn::isLoginDayTaken(int day) {
    // Bit `day` of the record stands for that day, and bit 0 is not used: 6, binary 110, means
    // that days 1 and 2 are taken. The range is checked first, which keeps the shift within 1 to
    // 7.
    return day >= 1 && day <= LoginDays && (MPlayerData::continue_login_reward() >> day & 1);
}

bool MCheckIn::isLoginDayDue(int day) {
    // With three days in a row and day 1 taken, days 2 and 3 are due. A longer row, such as 9,
    // counts as 7.
    return day >= 1 && day <= std::min(MPlayerData::continue_login(), LoginDays) && !isLoginDayTaken(day);
}

bool MCheckIn::hasQIRI_reward() {
    return std::ranges::any_of(get_array_continue_qiri(), isLoginDayDue, &Day::number);
}

void MCheckIn::loginAward(int day, ForView<> claimed) {
    MNetwork::requestFor(claimed, {"Player.get_login_reward", ForDaysInARow, day});
}

void MCheckIn::checkAward(ForView<std::vector<int>> granted) {
    // Returns without calling `granted`, so callers must not wait for it.
    if (ServerClock::nowTime() < instance()->m_signedUntil) return;
    MNetwork::request({"Player.get_login_reward", ForDaysOfMonth}, {.answered = [=](const JsonValue& reply) {
                          // Set only by the answer: a request that gets none does not block the
                          // next try.
                          instance()->m_signedUntil = turnAfterAnswer();
                          std::vector<int> days;
                          for (const JsonValue& day : reply["data"]["al_reward_log"].items())
                              days.push_back(day.toInt());
                          granted(days);
                      }});
}
