/*
 * Keeps the activities and claims the server sends, and answers which of them have something to
 * claim. Server data passes through updateData into the player's record, and Activity objects are
 * made from that record on demand, so lists, badges and counts follow the latest data. The two
 * level tables come from local files instead and are compared with the player's level and claimed
 * levels. Claims go out as requests and change nothing here by themselves.
 */
#include "Classes/Modules/Activities/Activity/MActivity.h"

#include <algorithm>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Activities/MoneyTree/MMoneyTree.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "engine/core/Text.h"

namespace {

// Turns an object keyed by level into a list in rising order. The keys are compared as numbers,
// since as text "10" would come before "9". If the file can't be loaded, `rows` keeps what it had.
void loadByLevel(const char* file, JsonValue& rows) {
    JsonValue table;
    if (!Table::loadJsonFile(file, table)) return;
    std::vector<std::pair<int, JsonValue>> levels;
    for (const auto& [level, row] : table.members()) levels.emplace_back(leadingInt(level), row);
    std::ranges::stable_sort(levels, {}, [](const auto& level) { return level.first; });
    rows = JsonValue::list();
    for (const auto& [level, row] : levels) rows.append(row);
}

// At level 20 with rows for 10, 20 and 30 and a claimed list of [10], level 20 makes this true; 30
// isn't reached yet.
bool hasUnclaimedLevel(const JsonValue& rows, const JsonValue& claimed) {
    return std::ranges::any_of(rows.items(), [&](const JsonValue& row) {
        const int level = row["lv"].toInt();
        return level <= MPlayerData::level() &&
               std::ranges::count(claimed.items(), level, &JsonValue::toInt) == 0;
    });
}

// Of the single recharges only the first counts, and for all of them.
bool hasRechargeAward(const std::vector<Activity>& activities) {
    // Without a single recharge the search reaches the end and the answer is false.
    const auto first = std::ranges::find(activities, Activity::SingleRecharge, &Activity::kind);
    return first != activities.end() && first->canClaimAny();
}

}  // namespace

MActivity* MActivity::instance() { return Session::manager<MActivity>(); }

Activity MActivity::activityOf(std::string_view key) {
    const Player& player = instance()->m_player;
    return {player.limited[key], player.claims};
}

std::vector<Activity> MActivity::all() {
    const Player& player = instance()->m_player;
    std::vector<Activity> activities;
    for (const auto& [key, record] : player.limited.members()) activities.emplace_back(record, player.claims);
    return activities;
}

// Sorts tuples, so their order of fields is the order of the list. False sorts before true, which
// is why the flag is negated: (false, "b", …) with a claim waiting precedes (true, "a", …) without
// one.
std::vector<std::string> MActivity::listedKeys() {
    // Worked out once, as all single recharges share this answer and so stand in the same half of
    // the list.
    const bool rechargeWaits = hasRechargeAward(all());
    std::vector<std::tuple<bool, std::string, std::string>> entries;
    for (const auto& [key, record] : instance()->m_player.limited.members()) {
        const Activity activity = activityOf(key);
        const bool waits = activity.kind() == Activity::SingleRecharge
                               ? rechargeWaits
                               : activity.canClaimAny(Activity::Dates::Ignored);
        entries.emplace_back(!waits, activity.tid(), key);
    }
    std::ranges::sort(entries);
    std::vector<std::string> keys;
    for (const auto& [isIdle, tid, key] : entries) keys.push_back(key);
    return keys;
}

// Differs from the order of listedKeys: a single recharge with only one step gets no badge though
// it may be sorted to the front, and neither does a single pay with several steps.
bool MActivity::hasBadge(const Activity& activity) {
    const bool hasSteps = activity.steps() > 1;
    if (activity.kind() == Activity::SingleRecharge) return hasSteps && hasRechargeAward(all());
    if (activity.kind() == Activity::SinglePay && hasSteps) return false;
    return activity.canClaimAny(Activity::Dates::Ignored);
}

int MActivity::numOfShortActiviy() {
    const std::vector<Activity> activities = all();
    // The bool adds 0 or 1, so all single recharges together count once; the loop then leaves them
    // out. Unlike the list and its badges, the count doesn't ask for dates to be ignored.
    int count = hasRechargeAward(activities);
    for (const Activity& activity : activities)
        count += activity.kind() != Activity::SingleRecharge && activity.canClaimAny();
    return count;
}

bool MActivity::isHasNewHuodong() { return std::ranges::any_of(all(), &Activity::isNew); }

void MActivity::renew(ForView<> done) { MNetwork::requestFor(done, {"activity.get_client_data"}); }

// The command's arguments go by position: kind, key, then step and goods. NoStep and null goods
// are left out instead of being sent as placeholders.
void MActivity::complete_activity(ForView<> done, const Activity& activity, int step,
                                  const JsonValue& goods) {
    MNetwork::Command command{"activity.complete_activity", activity.tid(), activity.key()};
    if (step != NoStep) command.list.append(step);
    if (!goods.isNull()) command.list.append(goods);
    MNetwork::requestFor(done, command);
}

// When several wheels are available the last one wins; when none is, JSON_NULL comes back. The
// reference points into the player's wheels, so it must not be kept past the next updateData.
const JsonValue& MActivity::openWheel() {
    const JsonValue* last = &JSON_NULL;
    for (const auto& [key, wheel] : instance()->m_player.wheels.members())
        if (ServerClock::isAvailable(wheel)) last = &wheel;
    return *last;
}

// Writes the count to each wheel that is an object, not just the open one.
void MActivity::setTimesForFreeTurnplate(int times) {
    JsonValue& wheels = instance()->m_player.wheels;
    for (const auto& [key, wheel] : wheels.members())
        if (wheel.isObject()) wheels.edit(key).set("free_time", times);
}

// The fund needs a purchase as well as a level: while getBuyCash() is 0 no row counts as
// claimable.
bool MActivity::hasLjAward() {
    return MPlayerData::getBuyCash() != 0 &&
           hasUnclaimedLevel(get_activity_lj(), MPlayerData::getCashArray());
}

bool MActivity::hasLbAward() { return hasUnclaimedLevel(get_activity_lb(), MPlayerData::getPresentArray()); }

void MActivity::get_activity_lj(ForView<> done, int level, const std::string& kind) {
    MNetwork::requestFor(done, {"player.get_level_award", kind, level});
}

void MActivity::buy_activity_lj(ForView<> done) { MNetwork::requestFor(done, {"player.buy_cash"}); }

// These tables lie outside m_player, so a logout leaves them loaded.
void MActivity::onUpdateFinished() {
    loadByLevel("json/cash.json", m_fund);
    loadByLevel("json/present.json", m_packs);
}

// Claims are merged into what is known, while an activity list replaces the former one whole. Data
// without a list leaves the activities and wheels untouched.
void MActivity::updateData(const JsonValue& data) {
    mergeMember(m_player.claims, data, "activity");
    if (!data.has("activity_list")) return;
    const JsonValue& list = data["activity_list"];
    m_player.wheels = list["lucky_table"];
    // Emptied before refilling, or activities the server no longer sends would linger.
    m_player.limited = nullptr;
    // The server groups the records by kind; here they go into one object by key, so that
    // activityOf finds them without knowing the kind. Entries that aren't objects are dropped.
    for (int kind = 0; kind < Activity::Unknown; ++kind)
        for (const auto& [key, record] : list[Activity::tidOf(static_cast<Activity::Kind>(kind))].members())
            if (record.isObject()) m_player.limited.set(key, record);
    if (!list["money_tree"].empty()) MMoneyTree::getInstance()->updateData(list["money_tree"]);
}
