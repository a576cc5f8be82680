// Summoning, its score event and the two exchanges. json/summons.json has their terms; the pools are those
// that the client shows. A script ends the special summon with {"kept": {"special_over": true}}, and the
// event with "event_over".
#include <algorithm>

#include "engine/core/Text.h"
#include "tools/server/Commands.h"
#include "tools/server/commands/Activities/Timetable.h"
#include "tools/server/commands/Heroes/Heroes.h"
#include "tools/server/commands/Items/Items.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/world/Deeds.h"
#include "tools/server/world/Mail.h"
#include "tools/server/world/Ranking.h"
#include "tools/server/world/Stock.h"

namespace standin {

namespace {

// Sells random heroes for currency or scrolls, counts the pulls towards a weekly score with step
// and rank awards, and runs two shops that swap currency for goods. A pull goes from summon
// through payForPulls to a weighted draw and then handOver, which gives, records and reports the
// hero. The ordinary hall and the tower share these handlers; the command's own name tells them
// apart. What must outlast a command, such as the misses since the last great hero, the score and
// the claims, stands in turn.kept.
constexpr int TenPulls = 10, GreatGrade = 5, GuideStepOfSummon = 2, MostOwnNotices = 6;
constexpr int ShownRanks = 20;
// Purchases in both shops are counted by the week, so their limits start afresh with it.
constexpr Stock bondShop{"fetter", calendar::Weekly}, towerShop{"tower", calendar::Weekly};

const JsonValue& terms(const Turn& turn) { return turn.table("json/summons.json"); }
const JsonValue& heroTypes(const Turn& turn) { return turn.table("json/samurai_list.json"); }
int gradeOf(const Turn& turn, std::string_view sid) { return heroTypes(turn)[sid]["star"].asInt(); }

// The event lasts a week: {"score", "claimed"}.
const JsonValue& entryOf(const Turn& turn) { return turn.kept["this_week"]["summons"]; }
JsonValue& editEntry(Turn& turn) { return turn.kept.edit("this_week").edit("summons"); }
int scoreOf(const Turn& turn) { return Turn::bounded(entryOf(turn)["score"]); }

// One free place is enough, also for ten pulls.
void requireRoomForHeroes(const Turn& turn) {
    const JsonValue& roster = turn.state["samurai"];
    turn.require(roster["used_num"].asInt() < roster["max_num"].asInt(), "武将背包已满，请先整理");
}

// --- Pulls

JsonValue weightsOf(const Turn& turn, const JsonValue& kind, int leastGrade = 0) {
    // Makes the table of "sid" to weight that draws and shown rates both use, so what the player
    // is told follows the same event and pool. With a least grade, lower heroes are left out
    // altogether.
    const bool isOfTower = kind["tower"].asBool();
    const JsonValue& pool =
        turn.table(isOfTower ? "json/tower_capsule.json" : "json/capsule.json")[kind["pool"].textView()];
    const JsonValue event = activities::running(turn, "capsule_rateup");
    // A running event raises weights only in the pool it names.
    const JsonValue raised = event["pool"] == kind["pool"] ? event["raised"] : JsonValue();
    JsonValue weights;
    const auto take = [&](const JsonValue& entry) {
        const std::string_view sid = entry[isOfTower ? "cards" : "card"].textView();
        // A hero that the event doesn't list keeps its weight, thanks to the lower bound of 1. A
        // weight of 30 raised threefold counts as 90.
        if (gradeOf(turn, sid) >= leastGrade)
            weights.set(sid, entry["weight"].toInt() * std::max(1, Turn::bounded(raised[sid], 100)));
    };
    // A pool may be a list or an object with names; the two loops cover both forms.
    for (const JsonValue& entry : pool.items()) take(entry);
    for (const auto& [name, entry] : pool.members()) take(entry);
    return weights;
}

JsonValue priceOf(const JsonValue& kind, int pulls) {
    JsonValue price;
    for (const auto& [currency, amount] : kind["cost"].members())
        price.set(currency, amount.asAmount() * pulls);
    return price;
}

// A kind is found only from its own side: a command starting with "Tower" gets tower kinds, and
// other commands the rest.
const JsonValue& kindOf(const Turn& turn, std::string_view key) {
    const JsonValue& kind = terms(turn)["kinds"][key];
    turn.require(!kind.isNull() && kind["tower"].asBool() == turn.text(0).starts_with("Tower"),
                 "没有这种召唤");
    return kind;
}

// After so many pulls without a great hero the next one is certain to be.
std::string pull(Turn& turn, const JsonValue& kind) {
    // Kinds without the promise neither use nor change the count of misses.
    if (!kind.has("certain_after")) return turn.draw("summon", weightsOf(turn, kind));
    // One count serves all the kinds that have the promise. With "certain_after" at 49, the
    // fiftieth pull after 49 misses draws from great heroes alone.
    const int missed = Turn::bounded(turn.kept["pulls_missed"]);
    const std::string sid =
        turn.draw("summon", weightsOf(turn, kind, missed >= kind["certain_after"].asInt() ? GreatGrade : 0));
    // A great hero by luck sets the count back just as a certain one does.
    turn.kept.set("pulls_missed", gradeOf(turn, sid) >= GreatGrade ? 0 : missed + 1);
    return sid;
}

void handOver(Turn& turn, const std::string& sid, std::string_view key) {
    giveHero(turn, sid);
    deeds::raise(turn, "summoned", 1, key);
    turn.told.edit("award").append(sid);
    // Lesser heroes end here; only great ones are announced.
    if (gradeOf(turn, sid) < GreatGrade) return;
    JsonValue& notices = turn.kept.edit(turn.text(0).starts_with("Tower") ? "tower_notices" : "hall_notices");
    notices.append(
        JsonValue::object({{"name", turn.state["player"]["name"]}, {"sid", sid}, {"type", turn.text(1)}}));
    // The list grows at its end, so the first entry is the oldest and goes when a seventh arrives.
    if (notices.size() > MostOwnNotices) notices.removeItem(0);
}

// Either charges the price or uses up the free pull. Only a single "gold" pull offered at 0 counts
// as a wish for the free one; "gold10" is a different key and is always paid.
void payForPulls(Turn& turn, const JsonValue& kind, int pulls) {
    const bool wantsFree = turn.text(1) == "gold" && turn.argument(2) == JsonValue::object({{"gold", 0}});
    if (!wantsFree) {
        // The client sends the price it showed. If that differs from the present one, the player
        // is refused rather than charged something unexpected.
        turn.require(turn.argument(2) == priceOf(kind, pulls), "价格已经变化，请重新进入");
        return turn.pay(priceOf(kind, pulls));
    }
    const std::int64_t last = turn.state["samurai"]["free_capsule"].asInt64();
    // The wait counts from the last free pull, whose time is then replaced by the present one.
    turn.require(Turn::now() >= last + configOf(turn, "gacha_001").asInt(), "免费召唤的时间还没到");
    turn.edit({"samurai", "free_capsule"}) = Turn::now();
}

// Scrolls draw from the gold pool, narrowed to exactly the grade that the scroll promises. They
// neither touch the count of misses nor earn score or bonus.
void unrollScrolls(Turn& turn, const std::string& id) {
    const int count = turn.argument(2)["item"][id].asInt();
    // Bounds the number of heroes handed over below.
    turn.require(count >= 1 && count <= TenPulls, "数量不正确");
    payItem(turn, id, count);
    JsonValue weights;
    for (const auto& [sid, weight] : weightsOf(turn, terms(turn)["kinds"]["gold"]).members())
        if (gradeOf(turn, sid) == terms(turn)["scrolls"][id].asInt()) weights.set(sid, weight);
    for (int i = 0; i < count; ++i) handOver(turn, turn.draw("summon", weights), "scroll");
}

// The lesson asks until it hears of its hero, and the first answer was lost.
void repeatFirstSummon(Turn& turn) {
    // Only told, not given: the hero already came with the first request.
    turn.told.edit("award").append(terms(turn)["first_hero"]);
    turn.tellWhole({"samurai"});
    finishGuideStep(turn, GuideStepOfSummon);
}

// Arguments are the kind, the price shown and a mark for the guided lesson. The checks come before
// payForPulls, and the heroes after it.
void summon(Turn& turn) {
    const bool isGuided = turn.number(3) == 1;
    const int step = turn.state["player"]["guide"]["step"].asInt();
    turn.require(!isGuided || step >= GuideStepOfSummon, "现在还不能召唤");
    // Before the lesson's step a guided summon is refused, at the step it is carried out, and
    // beyond it the answer is merely repeated.
    if (isGuided && step > GuideStepOfSummon) return repeatFirstSummon(turn);
    requireRoomForHeroes(turn);
    const std::string key = turn.text(1);
    // A scroll's key isn't a kind, so it has to branch off before kindOf would refuse it.
    if (terms(turn)["scrolls"].has(key)) return unrollScrolls(turn, key);

    const int pulls = key.ends_with("10") ? TenPulls : 1;
    // "gold10" becomes the kind "gold" with ten pulls; the kind must allow tens.
    const std::string kindKey = pulls == 1 ? key : key.substr(0, key.size() - 2);
    const JsonValue& kind = kindOf(turn, kindKey);
    turn.require(pulls == 1 || kind["tens"].asBool(), "没有这种召唤");
    turn.require(key != "special" || !turn.kept["special_over"].asBool(), "不在特殊召唤活动时间内");
    payForPulls(turn, kind, pulls);
    // The first guided hero is fixed. It doesn't pass through pull, so the count of misses stays
    // as it was.
    for (int i = 0; i < pulls; ++i)
        handOver(turn, isGuided && i == 0 ? terms(turn)["first_hero"].asText() : pull(turn, kind), kindKey);
    // Counted on top of the ten single deeds that handOver raises.
    if (pulls == TenPulls) deeds::raise(turn, "summoned_ten", 1, kindKey);
    turn.give(kind["bonus"], pulls);
    // Score goes by the number of pulls: a kind worth 10 brings 100 for ten. Once the event is
    // over it no longer grows.
    if (!turn.kept["event_over"].asBool())
        Turn::addTo(editEntry(turn).edit("score"), kind["score"].asInt() * pulls);
    if (isGuided) finishGuideStep(turn, GuideStepOfSummon);
}

void tellRates(Turn& turn) {
    const JsonValue& kind = kindOf(turn, turn.text(1));
    JsonValue rates;
    int all = 0;
    // Adds the weights up by grade. Heroes of grade 3 with 60 and 30 and one of grade 5 with 10
    // give 90 and 10, out of a total of 100.
    for (const auto& [sid, weight] : weightsOf(turn, kind).members()) {
        const std::string grade = std::to_string(gradeOf(turn, sid));
        rates.set(grade, rates[grade].asInt() + weight.asInt());
        all += weight.asInt();
    }
    turn.tell("rate", rates);
    turn.tell("all_weight", all);
    turn.tell("capsule_num", turn.kept["pulls_missed"].asInt());
    turn.tell("capsule_num_max", kind["certain_after"].asInt());
}

// A kind that allows tens gets a second entry under its key with "10" added, the same form that
// summon takes apart.
void tellPrices(Turn& turn, bool ofTower) {
    JsonValue prices;
    for (const auto& [key, kind] : terms(turn)["kinds"].members()) {
        if (kind["tower"].asBool() != ofTower) continue;
        prices.set(key, JsonValue::object({{"cost", priceOf(kind, 1)}, {"item", kind["bonus"]}}));
        if (kind["tens"].asBool()) prices.edit(std::string(key) + "10").set("cost", priceOf(kind, TenPulls));
    }
    turn.tell("capsule_info", prices);
}

// The fixed notices come first and the player's own after them.
JsonValue noticesOf(const Turn& turn, std::string_view list) {
    JsonValue notices = terms(turn)[list];
    for (const JsonValue& own : turn.kept[list].items()) notices.append(own);
    return notices;
}

// --- The score event

std::string claimOf(const JsonValue& step) { return "c" + step["idx"].toText(); }

// Score and claims stand in the same weekly entry, so a new week opens the steps again together
// with an empty score.
bool isClaimable(const Turn& turn, const JsonValue& step) {
    return scoreOf(turn) >= step["score"].toInt() && !entryOf(turn)["claimed"].has(claimOf(step));
}

void tellClaims(Turn& turn) {
    const JsonValue& event = terms(turn)["event"];
    const JsonValue& claimed = entryOf(turn)["claimed"];
    // With nothing claimed yet, an empty object is sent in place of null.
    turn.told.edit("activity")
        .edit(event["tid"].textView())
        .set(event["special_key"].textView(), claimed.isNull() ? JsonValue::object() : claimed);
}

// The player's score is the real one; the others' are worked out from the week given, up to the
// best that the terms allow.
Ranking rankingOf(Turn& turn, calendar::Span week) {
    const int best = terms(turn)["best_rival"].asInt();
    return Ranking::ofPlayers(turn, scoreOf(turn),
                              [&](const Other& other) { return other.effort("summons", week, best); });
}

void tellRanking(Turn& turn, calendar::Span week) {
    const Ranking ranking = rankingOf(turn, week);
    // Those shown are introduced as well, so the client knows who is behind a uid. The player's
    // own rank is told apart, as it may lie beyond the twenty.
    for (const auto& [uid, score, rank] : ranking.top(ShownRanks)) {
        turn.told.edit("rank_list").append(JsonValue::list({uid, std::to_string(score), rank}));
        others::introduce(turn, uid);
    }
    turn.tell("rank", ranking.rankOf(turn.uid()));
}

void tellEvent(Turn& turn) {
    // When the event is over, the week before is shown, whose end has already passed.
    const calendar::Span week = calendar::Weekly.at(Turn::now(), turn.kept["event_over"].asBool() ? -1 : 0);
    JsonValue event = terms(turn)["event"];
    event.set("expired_time", calendar::datesOf(week));
    turn.tell("capsule_score", event);
    turn.tell("score", scoreOf(turn));
    tellClaims(turn);
    tellRanking(turn, week);
}

void claimStep(Turn& turn) {
    // This command also serves the spending event, which has its own handler.
    if (turn.text(1) == "cost_rank") return activities::claimSpendingStep(turn);
    const JsonValue& event = terms(turn)["event"];
    turn.require(turn.argument(1) == event["tid"] && !turn.kept["event_over"].asBool(), "活动已结束");
    // The same index picks the step and its award, so the two lists must run in parallel.
    const JsonValue& step = event["score"][turn.number(3)];
    turn.require(!step.isNull() && isClaimable(turn, step), "现在不能领取");
    // Marked under the step's "idx" rather than its place in the list; isClaimable looks for the
    // same key.
    editEntry(turn).edit("claimed").set(claimOf(step), 1);
    turn.give(event["award"][turn.number(3)]);
    tellClaims(turn);
}

// Called at the turn of the week. It reads the weekly entry, which must therefore still hold the
// score of the week that ended.
void mailRankAward(Turn& turn, calendar::Span week) {
    // Without a single point there is no rank award, however few rivals there are.
    if (scoreOf(turn) == 0) return;
    const JsonValue& event = terms(turn)["event"];
    const int rank = rankingOf(turn, week).rankOf(turn.uid());
    // A negative bracket means that the rank lies outside those with an award.
    if (const int bracket = Ranking::bracketOf(rank, event["startrank"], event["endrank"]); bracket >= 0)
        sendMail(turn,
                 {"mail_summon_rank", JsonValue::list({rank}), event["rank_award"][bracket], Mail::Event});
}

void tellHall(Turn& turn) {
    tellPrices(turn, false);
    // The special summon's time is left out once it has ended.
    if (!turn.kept["special_over"].asBool())
        turn.tell("capsule_special_time", turn.table("json/activity.json")["time_1001"]);
    const auto steps = terms(turn)["event"]["score"].items();
    turn.tell("have_activity", 1);
    // The number of steps that could be claimed right now, not of those reached.
    turn.tell("award_num", std::count_if(steps.begin(), steps.end(),
                                         [&](const JsonValue& step) { return isClaimable(turn, step); }));
}

// --- The exchanges

void sell(Turn& turn, const Stock& stock, StockLine offer, const std::string& goods, int amount = 1) {
    // Goods found in the hero table are given as a hero and need room for one; anything else is an
    // item. The offer is passed by value, so the award goes into this call's own copy.
    const bool isHero = heroTypes(turn).has(goods);
    if (isHero) requireRoomForHeroes(turn);
    offer.award.edit(isHero ? "card" : "item").set(goods, amount);
    stock.sell(turn, offer, turn.count(2));
}

void listBondOffers(Turn& turn) {
    for (const auto& [id, row] : terms(turn)["fetter_shop"].members()) {
        // A copy of the row, to which the player's purchases and the end of the week are added.
        JsonValue offer = row;
        offer.set("id", id);
        offer.set("buynum", bondShop.bought(turn, id));
        offer.set("end", bondShop.period().end);
        turn.told.edit("fetter_shop").set(id, offer);
    }
}

void buyForBonds(Turn& turn) {
    const JsonValue& offer = terms(turn)["fetter_shop"][turn.text(1)];
    turn.require(!offer.isNull(), "没有这件商品");
    // The price comes from the terms, not from the client, which names just the offer and the
    // count.
    const JsonValue price = JsonValue::object({{"fetter", offer["price"].toAmount()}});
    sell(turn, bondShop, {.id = turn.text(1), .price = price, .limit = offer["limit"].toInt()},
         offer["exchange"].asText());
}

void listTowerOffers(Turn& turn) {
    for (const auto& [number, row] : terms(turn)["tower_shop"].members()) {
        JsonValue offer = row;
        // Shows what is left: a limit of 5 with 2 bought is sent as "3", in text.
        offer.set("num", std::to_string(row["num"].toInt() - towerShop.bought(turn, row["id"].textView())));
        turn.told.edit("list").set(number, offer);
    }
    turn.tell("time", JsonValue::list({towerShop.period().begin, towerShop.period().end}));
}

void buyForPrestige(Turn& turn) {
    // The client names the offer by its "id", while the rows are keyed by number, so they have to
    // be searched.
    for (const auto& [number, offer] : terms(turn)["tower_shop"].members()) {
        if (offer["id"] != turn.argument(1)) continue;
        // Goods are written as id and amount with a colon between; a row without the amount would
        // throw at the second access.
        const std::vector<std::string> goods = split(offer["item_id"].textView(), ":");
        const JsonValue price = JsonValue::object({{"prestige", offer["cost"].toAmount()}});
        return sell(turn, towerShop, {.id = turn.text(1), .price = price, .limit = offer["num"].toInt()},
                    goods.at(0), leadingInt(goods.at(1)));
    }
    turn.refuse("没有这件商品");
}

// Has mailRankAward called by the week.
const Schedule weeks(calendar::Weekly, mailRankAward);

// Both halls use the same functions for rates and summons; kindOf and handOver read the command's
// name to know which hall is meant.
const Commands commands = {
    {"Capsule.capsule_init", tellHall},
    {"Capsule.get_notice", [](Turn& turn) { turn.tell("capsule_notice", noticesOf(turn, "hall_notices")); }},
    {"Capsule.get_rate", tellRates},
    {"Capsule.capsule", summon},
    {"Capsule.capsule_score_activity", tellEvent},
    {"Activity.complete_activity", claimStep},
    {"Tower.capsule_init",
     [](Turn& turn) {
         tellPrices(turn, true);
         turn.tell("tower_notice", noticesOf(turn, "tower_notices"));
     }},
    {"Tower.get_rate", tellRates},
    {"Tower.capsule", summon},
    {"Resource.exchange_list", listBondOffers},
    {"Resource.exchange", buyForBonds},
    {"Tower.tower_exchange_list", listTowerOffers},
    {"Tower.tower_buy", buyForPrestige},
};

}  // namespace

}  // namespace standin
