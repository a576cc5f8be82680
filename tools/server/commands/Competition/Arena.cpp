// The arena: duels for a rank, its boss, who is the first of the ladder, and the shop for its score.
// Time counts here from the player's first visit on: "arena_paid_at" in `kept` is when the score was last
// paid.
#include <algorithm>

#include "Classes/Modules/Competition/Arena/ArenaRules.h"

#include "Classes/Modules/Competition/Arena/MArena.h"
#include "engine/core/Text.h"
#include "tools/server/Commands.h"
#include "tools/server/commands/Competition/Ladder.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/fights/Fights.h"
#include "tools/server/world/Deeds.h"
#include "tools/server/world/Mail.h"
#include "tools/server/world/Stock.h"

namespace standin {

namespace {

// Runs the arena from the player's side: entering shows rivals from the Ladder, duels and boss
// fights spend the day's challenges, and the score they bring is spent in the shop. The "arena"
// state holds the rank, cooldown, counters and shelf that these commands share. Before a command
// catchUpWithArena pays the hourly score and settles challenges by others; a new day renews the
// counters, and a daily schedule mails the rank prizes. Pay and mails wait until enterArena has
// noted a first visit.
constexpr int DuelsADay = 5, BossFightsADay = 1, ArenaRounds = 20, ShelfPlaces = 6, DiamondsForBoss = 20;
constexpr calendar::Time Cooldown = 5 * calendar::minute;
// The shelf changes every twelve hours counted from nine, so at 9:00 and at 21:00.
constexpr Stock arenaShelf{"arena", {.every = 12 * calendar::hour, .from = 9 * calendar::hour}};
constexpr Stock arenaCounter{"arena_common"};

int arenaCount(const Turn& turn, const char* name) { return Turn::bounded(turn.state["arena"][name]); }
bool hasVisitedArena(const Turn& turn) { return turn.kept.has("arena_paid_at"); }

JsonValue awardOf(const arenaRules::Purse& purse) {
    return JsonValue::object({{"coin", purse.coins},
                              {"farmpoint", purse.farmPoints},
                              {"arena_score", purse.score},
                              {"item", JsonValue::object({{"item_1015", purse.stones}})}});
}

// Since the day began; a script may name those of others.
int hitsOfBoss(const Turn& turn) {
    const auto own = static_cast<int>(deeds::today(turn, "Arena.boss_fight"));
    // Added in 64 bits, so that a large number from a script can't overflow before the sum is
    // bounded.
    if (turn.kept.has("boss_hits")) return bounded(std::int64_t{own} + Turn::bounded(turn.kept["boss_hits"]));
    // Without a script's number the others are taken to hit once every twelve minutes: three hours
    // into the day that makes 15, plus the player's own.
    return own + static_cast<int>((Turn::now() - calendar::Daily.at().begin) / (12 * calendar::minute));
}

void renewArenaDay(Turn& turn) {
    for (const char* name : {"buy_num", "shop_refresh_num"}) turn.edit({"arena", name}) = 0;
    // "num" is what is left and goes down with each duel; the "vip" counters below hold what was
    // used and go up. The cooldown and the rank outlast the day.
    for (const char* name : {"num", "max_num"}) turn.edit({"arena", name}) = DuelsADay;
    turn.edit({"arena", "fight_boss"}) = BossFightsADay;
    turn.edit({"arena", "vip"}) = JsonValue::object({{"playertimes", 0}, {"kingtimes", 0}});
}

void catchUpWithArena(Turn& turn) {
    if (!hasVisitedArena(turn)) return;
    // Each time is cut to whole hours before the subtraction, so this counts the full hours
    // struck: from 10:50 to 11:10 is 1, from 11:10 to 11:50 is 0. Subtracting first would lose the
    // minutes left over at each payment.
    const auto hours =
        Turn::now() / calendar::hour - Turn::timeOf(turn.kept["arena_paid_at"]) / calendar::hour;
    if (hours > 0) {
        turn.give("arena_score", hours * arenaRules::scoreOfRank(arenaCount(turn, "rank")));
        turn.kept.set("arena_paid_at", Turn::now());
    }
    // Comes after the payment, so that the hours gone by are paid at the rank stored until now,
    // whatever the challenges do to it.
    if (Ladder::isChallenged(turn, "arena")) Ladder(turn, "arena").sufferChallenges();
}

void mailArenaAwards(Turn& turn, calendar::Span) {
    if (!hasVisitedArena(turn)) return;
    const int rank = arenaCount(turn, "rank");
    for (const auto& [key, band] : turn.table("json/arena_ranking.json").members()) {
        // A band is either two ends, as "11,20", or a single rank, whose front and back are then
        // the same. Both ends belong to it.
        const std::vector<std::string> ends = split(band["ranking"].textView(), ",");
        if (ends.empty() || rank < leadingInt(ends.front()) || rank > leadingInt(ends.back())) continue;
        sendMail(turn,
                 {.text = "mail_arena_rank", .values = JsonValue::list({rank}), .award = band["award"]});
    }
    // Only the first of the ladder goes on to a second mail, with the purse for being the boss.
    if (rank != 1) return;
    sendMail(turn, {.text = "mail_arena_boss",
                    .values = JsonValue::list({hitsOfBoss(turn)}),
                    .award = awardOf(arenaRules::purseOfBoss(levelOf(turn), hitsOfBoss(turn)))});
}

void enterArena(Turn& turn) {
    requireGate(turn, "gn_arena");
    const Ladder ladder(turn, "arena");
    if (!hasVisitedArena(turn)) turn.kept.set("arena_paid_at", Turn::now());
    // The hourly pay and the mails read the rank from the state, so the ladder's own is copied
    // there.
    turn.edit({"arena", "rank"}) = ladder.ownRank();
    JsonValue offers;
    for (const int rank : ladder.offers()) offers.append(ladder.entryAt(rank));
    turn.tell("arena_fight_list", offers);
    turn.tellWhole({"arena"});
}

JsonValue arenaTeamAt(Turn& turn, const Ladder& ladder, int rank) {
    // The player's own place shows the team set for the arena, as a rival's lineup is looked up
    // only for others.
    return rank == ladder.ownRank() ? ownTeamOf(turn, arenaTeam)
                                    : teamOfHeroes(others::lineupOf(turn, ladder.rivalAt(rank)));
}

void tellArenaTeam(Turn& turn) {
    for (const auto& [name, part] : arenaTeamAt(turn, Ladder(turn, "arena"), turn.number(1)).members())
        turn.tell(name, part);
}

// The day's own first, then those of the VIP level.
void useChallenge(Turn& turn, const char* left, const char* extra) {
    if (arenaCount(turn, left) > 0) return turn.add({"arena", left}, -1);
    // Counts against the VIP level's allowance: with 2 allowed and 1 used this one passes, and the
    // next is refused.
    turn.require(Turn::bounded(turn.state["arena"]["vip"][extra]) < vipOf(turn)[extra].asInt(),
                 "剩余次数不足");
    turn.add({"arena", "vip", extra}, 1);
}

Verdict duelInArena(Turn& turn, const Other& rival, const JsonValue& award) {
    return duel(turn, Battle_Pattern::Arena,
                JsonValue::object({{"max_round", ArenaRounds}, {"award", award}}), corpsOf(turn, arenaTeam),
                corpsOfOther(turn, rival));
}

void fightForRank(Turn& turn) {
    Ladder ladder(turn, "arena");
    const int rank = turn.number(2);
    turn.require(Turn::timeOf(turn.state["arena"]["cd"]) <= Turn::now(), "挑战冷却中");
    useChallenge(turn, "num", "playertimes");
    // Challenge and cooldown are both spent before the duel, so a defeat costs as much as a
    // victory.
    turn.edit({"arena", "cd"}) = Turn::now() + Cooldown;
    // At level 30 a duel is worth 3000 coins, and 20 score at any level.
    const JsonValue award = JsonValue::object({{"coin", 100 * levelOf(turn)}, {"arena_score", 20}});
    ladder.settle(Ladder::Challenger, rank, duelInArena(turn, ladder.rivalAt(rank), award).isWon());
}

void tellArenaBoss(Turn& turn) {
    const Ladder ladder(turn, "arena");
    // When the player is first, there is no rival at rank 1 to take the name from.
    const JsonValue name = ladder.ownRank() == 1 ? turn.state["player"]["name"] : ladder.rivalAt(1).name;
    turn.tell("boss_hits", hitsOfBoss(turn));
    turn.tell("arena_boss", JsonValue::object({{"id", ladder.entryAt(1)["id"]},
                                               {"name", name},
                                               {"lineup", arenaTeamAt(turn, ladder, 1)}}));
}

// The purse is paid however it ends.
void fightArenaBoss(Turn& turn) {
    const Ladder ladder(turn, "arena");
    turn.require(ladder.ownRank() != 1, "不能挑战自己");
    useChallenge(turn, "fight_boss", "kingtimes");
    const JsonValue purse = awardOf(arenaRules::purseOfChallenger(levelOf(turn)));
    JsonValue prize = purse;
    prize.set("gold", DiamondsForBoss);
    // On a victory the duel's own award already holds the purse and the diamonds; paying on from
    // here would give the purse twice. Only a defeat reaches the lines below.
    if (duelInArena(turn, ladder.rivalAt(1), prize).isWon()) return;
    turn.give(purse);
    turn.tell("award", purse);
}

// --- The shop: kind 1 is the counter, which never changes, kind 2 the shelf.

JsonValue goodsOnSale(const Turn& turn, int kind) {
    const JsonValue& table = turn.table("json/arena_shop.json");
    JsonValue rows = table["common"], goods = JsonValue::list();
    if (kind == 2) {
        rows = JsonValue::list();
        for (const std::string& id : arenaShelf.shelf(turn, table["rotating"], ShelfPlaces))
            rows.append(table["rotating"][id]);
    }
    for (JsonValue row : rows.items()) {
        row.remove("weight");
        // The size before appending, so places count from 0. buyForScore takes this same number to
        // find the goods again.
        row.set("idx", goods.size());
        if (kind == 2) row.set("is_buy", arenaShelf.bought(turn, row["id"].textView()));
        goods.append(row);
    }
    return goods;
}

void tellArenaShop(Turn& turn) {
    // Keeps what was shown, place by place, for buyForScore to compare with.
    for (const JsonValue& goods : goodsOnSale(turn, 2).items())
        turn.edit({"arena", "shop", goods["idx"].toText()}) = goods;
    turn.edit({"arena", "ntime"}) = arenaShelf.period().end;
    turn.tellWhole({"arena"});
    turn.tell("common_shop", goodsOnSale(turn, 1));
}

void buyForScore(Turn& turn) {
    const int kind = turn.count(1, 2);
    const JsonValue goods = goodsOnSale(turn, kind)[turn.number(2)];
    // A place on the shelf means what the player last saw there.
    const JsonValue& seen = turn.state["arena"]["shop"][turn.text(2)];
    // If the shelf has changed since it was shown, the same place may hold something else: the
    // player saw one id there and would pay for another. Such a purchase is refused. The counter
    // needs no comparison, only a place that exists.
    turn.require(!goods.isNull() && (kind == 1 || seen["id"] == goods["id"]), "商品已经刷新");
    const JsonValue things = JsonValue::object({{goods["id"].textView(), goods["num"]}});
    (kind == 1 ? arenaCounter : arenaShelf)
        .sell(turn, {.id = goods["id"].asText(),
                     .price = JsonValue::object({{"arena_score", goods["price"]}}),
                     .award = JsonValue::object({{goods["type"].textView(), things}}),
                     .limit = kind == 2});
    // Told again so that the client sees the place as bought.
    tellArenaShop(turn);
}

void payForAnother(Turn& turn, const char* purchases) {
    // The price goes by the number of the purchase about to be made: after two it is costOfBuy(3).
    // Duels and shelf refreshes have separate counters, so buying one doesn't make the other
    // dearer.
    turn.pay("gold", arenaRules::costOfBuy(arenaCount(turn, purchases) + 1));
    turn.add({"arena", purchases}, 1);
}

void refreshArenaShop(Turn& turn) {
    payForAnother(turn, "shop_refresh_num");
    arenaShelf.refresh(turn);
    tellArenaShop(turn);
}

void buyChallenges(Turn& turn) {
    payForAnother(turn, "buy_num");
    // Added to what is left, without touching "max_num", so "num" may rise above it.
    turn.add({"arena", "num"}, DuelsADay);
}

void endCooldown(Turn& turn) {
    // Nobody pays for a cooldown that is already over; 0, as set below, counts as over too.
    turn.require(Turn::timeOf(turn.state["arena"]["cd"]) > Turn::now(), "冷却已经结束");
    turn.pay("gold", arenaRules::PriceOfReset);
    turn.edit({"arena", "cd"}) = 0;
}

void tellRanksAround(Turn& turn) {
    const Ladder ladder(turn, "arena");
    // Starts two ranks above the player's own: at rank 50 the list begins with 48.
    turn.tell("self_rank", ladder.entries(ladder.ownRank() - 2, 10));
}

const Commands arenaCommands = {
    {"Arena.enter", enterArena},
    {"Arena.get_team", tellArenaTeam},
    {"Arena.fight", fightForRank},
    {"Arena.boss_enter", tellArenaBoss},
    {"Arena.boss_fight", fightArenaBoss},
    {"Arena.top_list", [](Turn& turn) { turn.tell("top_list", Ladder(turn, "arena").entries(1, 20)); }},
    {"Arena.self_rank", tellRanksAround},
    {"Arena.get_rank", [](Turn& turn) { turn.tell("arena_rank", arenaCount(turn, "rank")); }},
    {"Arena.shop", tellArenaShop},
    {"Arena.exchange", buyForScore},
    {"Arena.refresh_shop", refreshArenaShop},
    {"Arena.buy_chance", buyChallenges},
    {"Arena.clean_cd", endCooldown},
};

const Routine arenaRoutines[] = {{Routine::Creation, renewArenaDay},
                                 {Routine::NewDay, renewArenaDay},
                                 {Routine::BeforeCommand, catchUpWithArena}};
const Schedule arenaDays(calendar::Daily, mailArenaAwards);

// Clears the cooldown and leaves at least one duel, as fightForRank would otherwise refuse or fall
// back on the VIP allowance. The rival is the last of the ranks on offer.
const Foe arenaFoe(MArena::Duel, [](Turn& turn) {
    turn.edit({"arena", "cd"}) = 0;
    turn.edit({"arena", "num"}) = std::max(arenaCount(turn, "num"), 1);
    return JsonValue::object({{"fighterRank", Ladder(turn, "arena").offers().back()}});
});

}  // namespace

}  // namespace standin
