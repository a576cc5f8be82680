/*
 * Keeps the player's arena as the JSON that the server sent and works out answers from it when a
 * page asks, so there are few copies to keep in step. Updates are merged into m_player.arena,
 * while requestArenaInfo and requestArenaShop also store parts of their replies before they call
 * done, so that the page reads new values. The other queries hand their reply straight to the
 * caller. Purchases store nothing here and only announce success.
 */
#include "Classes/Modules/Competition/Arena/MArena.h"

#include <algorithm>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Competition/Arena/ArenaRules.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/Modules/Player/PlayerData/PlayerLimits.h"
#include "Classes/ViewBase/Toolbox.h"

namespace {

// The reply itself is ignored. The default done is called as well, so an empty ForView has to be
// callable; requestArenaBuy relies on that.
void requestAndSay(const MNetwork::Command& command, const char* success, ForView<> done = {}) {
    MNetwork::request(command, {.answered = [=](const JsonValue&) { toast(success), done(); }});
}

}  // namespace

MArena* MArena::instance() { return Session::manager<MArena>(); }

bool MArena::isAvailable() { return Gates::Arena.isOpen(); }

int MArena::awardsNum() {
    int bands = 0;
    // Rows with an empty key or a null value are no bands and would make the count too high.
    for (const auto& [key, band] : instance()->m_awards.rows().members())
        bands += !key.empty() && !band.isNull();
    return bands;
}

std::string MArena::awardRankString(int band) {
    std::string ranks = instance()->m_awards[band]["ranking"].toText();
    // The table writes a range as "4,10", which becomes "4～10". A single rank has no comma and
    // stays as it is.
    if (const std::size_t comma = ranks.find(','); comma != ranks.npos) ranks.replace(comma, 1, "～");
    return ranks;
}

int MArena::challengesLeft() {
    // The stored number, plus what the VIP level grants, less what of that is used up: 3 + 5 - 2
    // gives 6. It is summed in 64 bits so that it can't overflow before bounded() sees it.
    return bounded(std::int64_t{arena()["num"].asInt()} + PlayerLimits::timesOfArenaPlayer() -
                   arena()["vip"]["playertimes"].asInt());
}

int MArena::challengesPerDay() { return arena()["max_num"].asInt() + PlayerLimits::timesOfArenaPlayer(); }

int MArena::bossChallengesLeft() {
    return bounded(std::int64_t{arena()["fight_boss"].asInt()} + PlayerLimits::timesOfArenaKing() -
                   arena()["vip"]["kingtimes"].asInt());
}

long MArena::cooldownLeft() { return ServerClock::durationBefore(arena()["cd"].asTime()); }

const char* MArena::whyNotChallenge() {
    // A lack of challenges is named before the cooldown, since waiting would not help then.
    return challengesLeft() < 1 ? "剩余次数不足" : cooldownLeft() >= 1 ? "挑战冷却中" : nullptr;
}

bool MArena::isOffered(const Rival& rival) {
    // Both must match. The duel is requested by rank, so a rival who has moved would otherwise be
    // swapped for whoever holds that rank now.
    return std::ranges::any_of(
        fighters(), [&](const Rival& offer) { return offer.id == rival.id && offer.rank == rival.rank; });
}

std::vector<DuelReport> MArena::log() { return reportsOf(DuelLog::Arena, arena()["log"]); }

std::vector<ArenaGoods> MArena::goods(ArenaGoods::Kind kind) {
    std::vector<ArenaGoods> offers;
    const auto add = [&](const JsonValue& row) {
        if (row["id"].textView().empty()) return;  // The server has taken it away.
        // The index is the server's own number, which requestArenaBuy sends back; it need not be
        // the place in this vector. Only rotating goods can be sold out.
        offers.push_back({.kind = kind,
                          .id = row["id"].asText(),
                          .isCard = row["type"].textView() == "card",
                          .count = row["num"].asInt(),
                          .price = row["price"].asAmount(),
                          .index = row["idx"].asInt(),
                          .isSold = kind == ArenaGoods::Rotating && row["is_buy"].toBool()});
    };
    // Numbered from 0 some servers write the goods on the shelf as a list.
    const JsonValue& shelf = kind == ArenaGoods::Common ? instance()->m_player.commonShop : arena()["shop"];
    for (const JsonValue& row : shelf.items()) add(row);
    for (const auto& [key, row] : shelf.members()) add(row);
    return offers;
}

// Every field is compared. An offer whose price, count or sold state has changed since it was
// shown no longer counts as on sale.
bool MArena::isOnSale(const ArenaGoods& wanted) { return std::ranges::count(goods(wanted.kind), wanted) > 0; }

// A time of 0 means that no rotation is known, which is not the same as one that has passed.
bool MArena::isShopDue() { return changeTime() > 0 && ServerClock::durationBefore(changeTime()) <= 0; }

// The price is for the next purchase: after 4 it is that of the fifth, 100.
int MArena::costOfChallenges() { return arenaRules::costOfBuy(arena()["buy_num"].asInt() + 1); }

// Counted apart from the challenges: after 8 refreshes the ninth costs 200.
int MArena::costOfRefresh() { return arenaRules::costOfBuy(arena()["shop_refresh_num"].asInt() + 1); }

void MArena::requestArenaInfo(ForView<> done) {
    MNetwork::request({"Arena.enter"}, {.answered = [done](const JsonValue& reply) {
                          Player& player = instance()->m_player;
                          // All is replaced but the shop, which is only ever merged.
                          const JsonValue shop = player.arena["shop"];
                          // The shop was copied out first because this assignment drops the old
                          // one along with the rest.
                          player.arena = reply["data"]["arena"];
                          player.arena.set("shop", shop);
                          player.fighters = Rival::listOf(reply["data"]["arena_fight_list"]);
                          // Called last, so that the page finds both the arena and the fighters
                          // renewed.
                          done();
                      }});
}

void MArena::requestArenaTeam(int rank, ForView<RivalTeam> done) {
    MNetwork::request({"Arena.get_team", rank},
                      {.answered = [done](const JsonValue& reply) { done(RivalTeam::of(reply["data"])); }});
}

void MArena::requestArenaRank(RankType type, ForView<std::vector<Rival>> done) {
    MNetwork::request({type == Top ? "Arena.top_list" : "Arena.self_rank"},
                      {.answered = [=](const JsonValue& reply) {
                          done(Rival::listOf(reply["data"][type == Top ? "top_list" : "self_rank"]));
                      }});
}

void MArena::requestArenaBoss(ForView<ArenaBoss> done) {
    MNetwork::request({"Arena.boss_enter"}, {.answered = [done](const JsonValue& reply) {
                          const JsonValue& boss = reply["data"]["arena_boss"];
                          // The name stays empty when the reply has no boss, and VArenaBoss takes
                          // that as an empty seat. The hits lie beside the boss in the reply, not
                          // within it.
                          done({.uid = boss["id"].toText(),
                                .name = boss["name"].asText(),
                                .hits = reply["data"]["boss_hits"].asInt(),
                                .team = RivalTeam::of(boss["lineup"])});
                      }});
}

void MArena::requestGetRank(ForView<int> done) {
    MNetwork::request({"Arena.get_rank"}, {.answered = [done](const JsonValue& reply) {
                          done(reply["data"]["arena_rank"].toInt());
                      }});
}

void MArena::requestArenaShop(ForView<> done) {
    MNetwork::request({"Arena.shop"}, {.answered = [done](const JsonValue& reply) {
                          // A reply without the common shelf leaves the known one in place. The
                          // rotating shelf is not stored here: goods() reads it from the arena
                          // data that updateData merges.
                          if (reply["data"].has("common_shop"))
                              instance()->m_player.commonShop = reply["data"]["common_shop"];
                          done();
                      }});
}

void MArena::requestArenaBuy(const ArenaGoods& goods) {
    requestAndSay({"Arena.exchange", goods.kind, goods.index}, "兑换成功");
}

void MArena::requestShopCd(ForView<> paid) { requestAndSay({"Arena.refresh_shop"}, "刷新成功", paid); }

void MArena::requestArenaCd(ForView<> paid) { requestAndSay({"Arena.clean_cd"}, "刷新成功", paid); }

void MArena::requestBuyAtt(ForView<> paid) { requestAndSay({"Arena.buy_chance"}, "购买成功", paid); }
