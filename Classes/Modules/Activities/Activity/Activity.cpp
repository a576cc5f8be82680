/*
 * Answers, from one activity's record and the player's claims, what its steps are, what each says
 * and whether it can be claimed. The constructor fixes the kind by the record's tid, and most
 * rules then branch on that kind. Claiming runs from canClaimAny through canClaim for each step,
 * which first rules out what isClaimed reports and then weighs progress, counters or goods, and
 * for some kinds the dates by statusOf. Record and counters stay as they were handed in, but the
 * clock, the settings and the owned goods are read anew, so the same question may get another
 * answer later.
 */
#include "Classes/Modules/Activities/Activity/Activity.h"

#include <algorithm>

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Time/Period.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Items/Item/Element.h"

namespace {

// Must keep the order of Kind, because the constructor turns a position in this table straight
// into a kind: "activity_copy" stands at 3, which is LimitedScene.
constexpr std::string_view ActivityTids[Activity::Unknown] = {
    "limit_award",    "capsule_score",       "once_award", "activity_copy",       "capsule_rateup",
    "arena_rank",     "total_cost",          "total_pay",  "single_pay",          "single_recharge",
    "total_recharge", "guanka_double_award", "cost_rank",  "capsule_times_award", "srdz"};

// The counter of a single recharge is a state.
constexpr int RechargePaid = 1, RechargeClaimed = 2;

bool isFilledList(const JsonValue& value) { return value.isList() && !value.empty(); }

bool canAfford(const JsonValue& price) {
    return std::ranges::all_of(Element::elementsOfData(price), [](const Element& part) {
        // Heroes and equipment that are in use can't be handed in.
        const Amount owned = part.type == Element::Card    ? MHero::countOfId(part.id, true)
                             : part.type == Element::Equip ? MEquip::countOfId(part.id, true)
                                                           : part.owned();
        return owned >= part.count;
    });
}

}  // namespace

// tid() and key() read m_record, so it has to be declared, and thereby initialised, before
// m_counters. A tid that is not in the table gives the position past its end, 15, which is
// Unknown.
Activity::Activity(const JsonValue& record, const JsonValue& claims)
    : m_record(record),
      m_counters(claims[tid()][key()]),
      m_kind(static_cast<Kind>(std::ranges::find(ActivityTids, record["tid"].textView()) - ActivityTids)) {}

std::string_view Activity::tidOf(Kind kind) { return kind < Unknown ? ActivityTids[kind] : ""; }

// A record without a period is not taken for over; one with a period is over from the very second
// of its end.
bool Activity::isNew() const {
    const auto period = Period::of(m_record);
    const bool isOver = period && ServerClock::nowTime() >= period->end;
    return m_record["is_new"].textView() == "1" && !isOver &&
           !PlayerSettings::getBoolForKey(seenSetting(), false);
}

void Activity::markSeen() const {
    if (isNew()) PlayerSettings::setBoolForKey(seenSetting(), true);
}

// The first filled list decides, hours before money before cost. The costs of a CostRank are left
// out, so it has one step here and canClaimAny counts them itself.
int Activity::steps() const {
    for (const char* list : {"hours", "money"})
        if (isFilledList(m_record[list])) return m_record[list].size();
    return m_kind != CostRank && isFilledList(m_record["cost"]) ? m_record["cost"].size() : 1;
}

// An exchange without a name of its own has that of the one before.
std::string Activity::nameOf(int step) const {
    // With two names, step 4 of an exchange gets the name at 1.
    const JsonValue& names = m_record["item_name"];
    return names[m_kind == Exchange ? std::min(step, names.size() - 1) : step].toText();
}

std::string Activity::hoursOf(int step) const {
    const JsonValue& hours = m_record["hours"][step];
    return hours.size() < 2 ? "" : hours[0].asText() + "~" + hours[1].asText();
}

// The money is either a list with a sum for each step or one sum that holds for all of them.
Amount Activity::sumOf(int step) const {
    const JsonValue& money = m_record["money"];
    return (money.isList() ? money[step] : money).toAmount();
}

Activity::Status Activity::statusOf(int step) const {
    // ServerClock finds no opening for an all-day window that is to begin at a clock time.
    if (const auto period = Period::of(m_record); period && ServerClock::nowTime() < period->begin)
        return Later;
    // Works on a copy whose hours are cut down to those of this step, so that the other windows of
    // the day have no say in its status.
    JsonValue window = m_record;
    if (isFilledList(m_record["hours"])) window.set("hours", JsonValue::list({m_record["hours"][step]}));
    // The cast relies on the clock's status numbers being those of Status: -1, 0 and 1.
    return static_cast<Status>(ServerClock::getTimeStatus(window)["status"].asInt());
}

bool Activity::isInHours(int step) const {
    const JsonValue& hours = m_record["hours"][step];
    const long clock = ServerClock::nowClock();
    // The start belongs to the window and the end does not: 12:00:00~18:00:00 holds at 12:00:00
    // and no longer at 18:00:00.
    return clock >= MTool::timeToSecond(hours[0].asText()) && clock < MTool::timeToSecond(hours[1].asText());
}

bool Activity::isClaimed(int step) const {
    if (m_kind == SingleRecharge) return counter(step) == RechargeClaimed;
    if (m_kind == Exchange || m_kind == SummonCount) return false;  // Theirs are counts.
    // A Gift or TotalRecharge has one counter, c0, for the whole activity, so one claim marks each
    // of its steps as claimed.
    return counter(m_kind == Gift || m_kind == TotalRecharge ? 0 : step) != 0;
}

bool Activity::canClaim(int step, Dates dates) const {
    if (isClaimed(step)) return false;
    const auto isOpen = [&] { return dates == Dates::Ignored || statusOf(step) == Open; };
    switch (m_kind) {
        case Gift:
            return isOpen();
        case DailyGift:
            return dates == Dates::Ignored ? isInHours(step) : isOpen();
        case TotalCost:
        case TotalPay:
        case SinglePay:
            return progress() >= sumOf(step) && isOpen();
        case TotalRecharge:
            // With a single step the progress is measured against the days, otherwise against the
            // sum of the step.
            return progress() >= (steps() == 1 ? days() : sumOf(step)) && isOpen();
        case SingleRecharge:
            return counter(step) == RechargePaid;
        case CostRank:
            // The price itself is not enough, unlike the sums above: at a price of 100 it takes a
            // progress of 101.
            return progress() > priceOf(step).toAmount();
        case SummonCount:
            return tally().left > 0;
        case Exchange:
            return exchangesLeft(step) > 0 && !priceOf(step).isNull() && canAfford(priceOf(step));
        default:
            return false;
    }
}

bool Activity::canClaimAny(Dates dates) const {
    if (m_kind == Exchange && steps() == 1) return false;  // A lone offer has no page to name its goods on.
    const int count = m_kind == CostRank ? m_record["cost"].size() : steps();
    for (int step = 0; step < count; ++step)
        if (canClaim(step, dates)) return true;
    return false;
}

int Activity::exchangesLeft(int step) const {
    return std::max(0, m_record["award_num"][step].toInt() - counter(step));
}

Activity::Tally Activity::tally() const {
    const int ceiling = m_record["max_num"].toInt(),
              summons = std::max(0, std::min(bounded(progress()), ceiling));
    Tally tally{.each = m_record["num"].toInt(), .isAtCeiling = summons >= ceiling};
    // Without a set size there is nothing to divide by; earned and left stay 0, so nothing can be
    // claimed.
    if (tally.each <= 0) return tally;
    tally.earned = summons / tally.each;
    tally.left = std::max(0, tally.earned - counter(0));
    // With sets of 10 and one award claimed, 37 summons give earned 3, left 2 and toNext 7. At 40
    // the remainder is 0 but awards wait, so toNext is 10, a full bar; once all four are claimed
    // it drops to 0.
    tally.toNext = summons % tally.each == 0 && tally.left > 0 ? tally.each : summons % tally.each;
    return tally;
}

std::string Activity::ranksOf(int band) const {
    const std::string first = m_record["startrank"][band].toText(), last = m_record["endrank"][band].toText();
    return first == last ? first : first + "~" + last;
}
