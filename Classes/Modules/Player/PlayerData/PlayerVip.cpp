/*
 * Works out the VIP level, the next reward to take and the days left on paid cards afresh at each
 * call, from the player's record and the rows of the VIP table. The level follows from guildGP()
 * alone, and the other questions about levels build on vipLevel() or on the same rows.
 */
#include "Classes/Modules/Player/PlayerData/PlayerVip.h"

#include <algorithm>

#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Time/Durations.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "engine/core/Text.h"

namespace {

JsonValue::Items vipRows() { return PlayerVip::get_pay_vip_value().items(); }

Amount spendingOfVip(int level) {
    for (const JsonValue& row : vipRows())
        if (row["vip_lv"].toInt() == level) return row["gold_cost"].toAmount();
    // Also the answer for a level that has no row.
    return 0;
}

// Until the midnight that begins the card's last day, by the game's days, which turn at 5:00.
long secondsToLastDay(const char* card) {
    const long lastDay = ServerClock::dateToTime(MPlayerData::record()[card]["expired"].toText(), 1);
    return ServerClock::durationBefore(lastDay) + 5 * durations::hour;
}

}  // namespace

PlayerVip* PlayerVip::instance() { return Session::manager<PlayerVip>(); }

// The value is negative during the last day itself, and the card holds until that day is over.
bool PlayerVip::isBuy_month_vip() { return secondsToLastDay("month_vip") > -durations::day; }

bool PlayerVip::isBuy_quarter_vip() { return secondsToLastDay("forever_vip") > -durations::day; }

int PlayerVip::remainedMonthDay() {
    if (!isBuy_month_vip()) return 0;
    // Rounds up: 36 hours give 2. One hour into the last day, -3600 gives 0, which the next line
    // lifts to 1.
    const long wholeDays = (secondsToLastDay("month_vip") + durations::day - 1) / durations::day;
    return static_cast<int>(std::max(1L, wholeDays));
}

int PlayerVip::vipLevel() {
    const Amount spent = guildGP();
    int highest = 0;
    // Takes the highest level within reach, so the order of the rows does not matter.
    for (const JsonValue& row : vipRows())
        if (row["gold_cost"].toAmount() <= spent) highest = std::max(highest, row["vip_lv"].toInt());
    return highest;
}

std::string PlayerVip::getMaxVip() {
    int highest = 0;
    for (const JsonValue& row : vipRows()) highest = std::max(highest, row["vip_lv"].toInt());
    return highest == 0 ? "" : std::to_string(highest);
}

std::string PlayerVip::getMaxNumOfVipLevel(const std::string& level) {
    return std::to_string(spendingOfVip(leadingInt(level)));
}

std::string PlayerVip::remainMoneyToNextVipLevel() {
    return std::to_string(spendingOfVip(vipLevel() + 1) - guildGP());
}

// Finds the lowest level reached whose reward is not in the record, so rewards come up in rising
// order.
int PlayerVip::getVipRewardLevel_min() {
    for (int level = 1, reached = vipLevel(); level <= reached; ++level)
        if (!hasGetVipRewardByVipLevel(std::to_string(level))) return level;
    return 0;
}
