// What the activities count, what they give for it, and the two rankings that end with the week.
#include <algorithm>
#include <set>

#include "tools/server/Commands.h"
#include "tools/server/commands/Activities/Timetable.h"
#include "tools/server/commands/Heroes/Heroes.h"
#include "tools/server/commands/Items/Items.h"
#include "tools/server/world/Deeds.h"
#include "tools/server/world/Mail.h"
#include "tools/server/world/Ranking.h"

namespace standin {

namespace {

// The first two are counter values of a "single_recharge" step: 0 until a payment reaches it, 1
// once paid and waiting to be claimed, 2 once claimed.
constexpr int RechargePaid = 1, RechargeClaimed = 2, ShownSpenders = 20, KeenestSpender = 9000;

// One step of an activity.
struct Step {
    Turn& turn;
    // Progress and counters are read from this record, while setCounter writes through the turn.
    // Test a counter before setting it, and don't expect this step to show the new count.
    const JsonValue record;
    const int index;

    std::string_view kind() const { return record["tid"].textView(); }
    int progress() const { return Turn::bounded(record["self_val"]); }
    const JsonValue& award() const { return record["award"][index]; }
    // Step 2 keeps its count under "c2" in "claims". The index is part of what is stored, so
    // reordering the steps of a running activity would hand their counts to other steps.
    std::string counterName() const { return "c" + std::to_string(index); }
    int counter() const { return Turn::bounded(record["claims"][counterName()]); }
    // Those of a daily gift go with the day.
    void setCounter(int count) const {
        const auto edit = kind() == "limit_award" ? activities::editEntryOfDay : activities::editEntry;
        edit(turn, record["id"].textView()).edit("claims").set(counterName(), count);
    }
};

// --- Counting

// The highest step that one payment reaches; -1: none.
int stepOfPayment(const JsonValue& record, std::int64_t paid) {
    // Needs "money" in ascending order, as the search stops at the first step out of reach. With
    // 6, 30 and 98, a payment of 50 gives step 1, and one of 5 gives -1.
    int step = -1;
    while (step + 1 < record["money"].size() && record["money"][step + 1].toInt() <= paid) ++step;
    return step;
}

// Its rows have no button: each step that is reached comes by mail.
void mailSinglePay(Turn& turn, const JsonValue& record, std::int64_t paid) {
    // Lower steps are included: a payment that reaches step 2 also mails steps 0 and 1, unless
    // their counters show that an earlier payment did. At -1 the loop doesn't run.
    for (int index = 0; index <= stepOfPayment(record, paid); ++index) {
        const Step step{turn, record, index};
        if (step.counter() != 0) continue;
        step.setCounter(1);
        sendMail(turn,
                 {"mail_single_pay", JsonValue::list({record["money"][index]}), step.award(), Mail::Event});
    }
    // Keeps the largest single payment, not the sum.
    activities::editEntry(turn, record["id"].textView())
        .set("self_val", std::max<std::int64_t>(paid, Turn::bounded(record["self_val"])));
}

bool hasPaidToday(const JsonValue& record, std::int64_t more = 0) {
    // `more` is a payment that the record doesn't contain yet.
    return Turn::bounded(record["paid_today"]) + more >= record["money"][0].toInt();
}

void countRechargeDay(Turn& turn, const JsonValue& record, std::int64_t paid) {
    const std::string_view id = record["id"].textView();
    Turn::addTo(activities::editEntryOfDay(turn, id).edit("paid_today"), paid);
    // Counts the day only on the payment that crosses the threshold. With 6 needed and 4 paid
    // before, a payment of 3 makes 7 and counts; the next one finds 7 already there and doesn't.
    // The record must be the one read before the edit above, or the payment would be added twice.
    if (!hasPaidToday(record) && hasPaidToday(record, paid))
        Turn::addTo(activities::editEntry(turn, id).edit("self_val"), 1);
}

// A day without its payment puts out those before it, unless they were enough.
void breakRechargeDays(Turn& turn, calendar::Span) {
    const JsonValue record = activities::running(turn, "total_recharge");
    const int days = record["self_val"].toInt();
    // With 7 days needed, a count of 3 falls back to 0 after a day without enough payment, while a
    // count of 7 stays and can still be claimed.
    if (days > 0 && days < record["days"].toInt() && !hasPaidToday(record))
        activities::editEntry(turn, record["id"].textView()).set("self_val", 0);
}

// For the three kinds named here `times` is the amount of one payment, which is measured against
// the steps or the day's threshold. For every other kind it is simply added to the progress.
void countDeed(Turn& turn, const JsonValue& record, std::int64_t times) {
    const std::string_view kind = record["tid"].textView();
    if (kind == "single_pay") return mailSinglePay(turn, record, times);
    if (kind == "total_recharge") return countRechargeDay(turn, record, times);
    if (kind != "single_recharge")
        return Turn::addTo(activities::editEntry(turn, record["id"].textView()).edit("self_val"), times);
    // Unlike mailSinglePay, this marks only the highest step reached. With steps of 6, 30 and 98,
    // a payment of 50 opens the second and leaves the first shut. A second payment on the same
    // step changes nothing, whether the first was claimed or not.
    const Step step{turn, record, stepOfPayment(record, times)};
    if (step.index >= 0 && step.counter() == 0) step.setCounter(RechargePaid);
}

void hearDeed(Turn& turn, std::string_view deed, std::int64_t times) {
    for (const auto& [id, row] : turn.table("json/timetable.json").members()) {
        // The timetable row names the deed it counts, so one deed can move several activities,
        // each with its own record.
        if (row["counts"].textView() != deed) continue;
        const JsonValue record = activities::all(turn)[id];
        if (!record.isNull() && calendar::isOpen(record)) countDeed(turn, record, times);
    }
}

// --- Claiming

// Each that is wanted must have been named, and no other is taken.
void takeNamedHeroes(Turn& turn, const JsonValue& wanted, const JsonValue& keys) {
    // Equal sizes, together with the checks below that each hero is wanted and no "sid" comes
    // twice, mean that every wanted hero is covered. Dropping any of the three would let a player
    // leave one out.
    Turn::require(keys.size() == wanted.size(), "请先选择武将");
    std::set<std::string> taken;
    for (const JsonValue& key : keys.items()) {
        const JsonValue hero = heroOf(turn, key.toText());
        const JsonValue& terms = wanted[hero["sid"].textView()];
        Turn::require(!terms.isNull() && taken.insert(hero["sid"].asText()).second &&
                          hero["level"].toInt() >= terms["level"].toInt() &&
                          hero["awake_lv"].toInt() >= terms["awake"].toInt(),
                      "您没有所需要的空闲的武将");
        takeHero(turn, key.toText());
    }
}

void takeNamedPieces(Turn& turn, const JsonValue& wanted, const JsonValue& keys) {
    // The same reasoning as for heroes, matched by "eid" and without a level to meet.
    Turn::require(keys.size() == wanted.size(), "请先选择装备");
    std::set<std::string> taken;
    for (const JsonValue& key : keys.items()) {
        const std::string id = pieceOf(turn, key.toText())["eid"].asText();
        Turn::require(wanted.has(id) && taken.insert(id).second, "您没有所需要的空闲的装备");
        removePiece(turn, key.toText());
    }
}

void payForExchange(const Step& step) {
    Turn& turn = step.turn;
    const JsonValue& goods = turn.argument(4);
    Turn::require(goods.isObject(), "请先选择素材");
    // The counter holds the exchanges already made: with an "award_num" of 3 it passes at 0, 1 and
    // 2.
    Turn::require(step.counter() < step.record["award_num"][step.index].toInt(), "已兑换完毕！");
    JsonValue price = step.record["cost"][step.index];
    takeNamedHeroes(turn, price["card"], goods["samurai"]);
    takeNamedPieces(turn, price["equip"], goods["equip"]);
    // Heroes and equipment have been taken by name above, so they must leave the price before the
    // rest of it is paid.
    price.remove("card");
    price.remove("equip");
    turn.pay(price);
}

bool isEarned(const Step& step) {
    const std::string_view kind = step.kind();
    const JsonValue& record = step.record;
    if (kind == "single_recharge") return step.counter() == RechargePaid;
    // One claim for each full "num" of progress, up to "max_num". With 10 and 50, a progress of 37
    // allows 3 claims and one of 80 allows 5. The lower bound of 1 prevents a division by zero.
    if (kind == "capsule_times_award")
        return step.counter() <
               std::min(step.progress(), record["max_num"].toInt()) / std::max(1, record["num"].toInt());
    // The kinds below can be claimed once per step; for "limit_award" that means once a day, since
    // its counters go with the day.
    if (step.counter() != 0) return false;
    if (kind == "total_recharge") return step.progress() >= record["days"].toInt();
    if (kind == "cost_rank") return step.progress() >= record["cost"][step.index].toInt();
    if (kind == "total_pay" || kind == "total_cost")
        return step.progress() >= record["money"][step.index].toInt();
    // These two ask for no progress. A kind not named in this method is never earned here, such as
    // "single_pay", whose awards come by mail.
    return kind == "once_award" || kind == "limit_award";
}

void claim(Turn& turn) {
    const Step step{turn, activities::named(turn, 1), turn.number(3)};
    Turn::require(!step.award().isNull(), "没有这份奖励");
    JsonValue window = step.record;
    // Each step can have hours of its own. Only those of the requested step stay in the window, so
    // that another step's open hours don't let this one through.
    if (window.has("hours")) window.set("hours", JsonValue::list({step.record["hours"][step.index]}));
    Turn::require(calendar::isOpen(window), "不在活动时间内");
    if (step.kind() == "srdz")
        payForExchange(step);
    else
        Turn::require(isEarned(step), "现在不能领取");
    // Written only after the payment or the check has passed, and before the award is given.
    step.setCounter(step.kind() == "single_recharge" ? RechargeClaimed : step.counter() + 1);
    turn.give(step.award());
}

// --- Rankings

Ranking spendersOf(Turn& turn, const JsonValue& record) {
    const calendar::Span week = calendar::Weekly.at();
    // The player's own score is the progress of the record; the others' comes from their effort at
    // "spending" over the same week.
    return Ranking::ofPlayers(turn, record["self_val"].asAmount(), [&](const Other& other) {
        return other.effort("spending", week, KeenestSpender);
    });
}

void tellSpendRanking(Turn& turn) {
    JsonValue record = activities::running(turn, "cost_rank");
    // Without a running ranking, or when the client asks for another key, nothing is told.
    if (record.isNull() || record["special_key"] != turn.argument(1)) return;
    const Ranking ranking = spendersOf(turn, record);
    for (const auto& [uid, score, rank] : ranking.top(ShownSpenders)) {
        turn.told.edit("rank_list").append(JsonValue::list({uid, std::to_string(score), rank}));
        // The list carries only uids, so each player on it is introduced to the client as well.
        others::introduce(turn, uid);
    }
    // The client gets objects in place of plain numbers: 100 and 500 become {"cost": 100, "idx":
    // 0} and {"cost": 500, "idx": 1}. Only the record that is told changes; isEarned goes on
    // reading numbers.
    JsonValue steps = JsonValue::list();
    for (const JsonValue& cost : record["cost"].items())
        steps.append(JsonValue::object({{"cost", cost}, {"idx", steps.size()}}));
    record.set("cost", steps);
    turn.tell("rank", ranking.rankOf(turn.uid()));
    turn.tell("score", record["self_val"].asAmount());
    turn.tell("cost_rank", record);
    turn.tellWhole({"activity"});
}

void mailRank(Turn& turn, const char* text, int rank, const JsonValue& record, const char* awards) {
    // A rank outside all brackets gives a negative band, and then no mail is sent.
    if (const int band = Ranking::bracketOf(rank, record["startrank"], record["endrank"]); band >= 0)
        sendMail(turn, {text, JsonValue::list({rank}), record[awards][band], Mail::Event});
}

void mailRankAwards(Turn& turn, calendar::Span) {
    // Whoever has spent nothing gets no mail, however few players are ranked.
    if (const JsonValue record = activities::running(turn, "cost_rank"); record["self_val"].toInt() > 0)
        mailRank(turn, "mail_cost_rank", spendersOf(turn, record).rankOf(turn.uid()), record, "rank_award");
    // A single fight within the week is enough to qualify; the award then follows the rank held in
    // the arena.
    if (deeds::within(turn, "Arena.fight", calendar::Weekly.at()) > 0)
        mailRank(turn, "mail_arena_activity", Turn::bounded(turn.state["arena"]["rank"]),
                 activities::running(turn, "arena_rank"), "award");
}

const deeds::Witness counting(hearDeed);
const Schedule rechargeDays(calendar::Daily, breakRechargeDays, Schedule::FirstAndLast);
const Schedule rankedWeeks(calendar::Weekly, mailRankAwards);
const Commands claimCommands = {{"activity.complete_activity", claim},
                                {"Cost.cost_rank_activity", tellSpendRanking}};

}  // namespace

// Runs the same claim, so the turn must carry the activity as argument 1 and the step as argument
// 3.
void activities::claimSpendingStep(Turn& turn) {
    claim(turn);
    turn.tellWhole({"activity"});
}

}  // namespace standin
