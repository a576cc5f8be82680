#include "Classes/Modules/Activities/MoneyTree/MMoneyTree.h"

#include <algorithm>
#include <set>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Player/PlayerData/PlayerLimits.h"

MMoneyTree* MMoneyTree::instance() { return Session::manager<MMoneyTree>(); }

void MMoneyTree::updateData(const JsonValue& activities) {
    if (activities.isObject() && !activities.empty())
        Module::updateData(m_player.activity, (*activities.members().begin()).value);
}

MTActivity MMoneyTree::getStructData() {
    const JsonValue& record = player().activity;
    return {.end = ServerClock::dateTimeToTime(record["expired_time"][1].asText()),
            .price = record["price"].toAmount(),
            .refreshCost = record["refresh_cost"].toAmount(),
            .monsterHp = record["monster_hp"].toAmount(),
            .nature = std::max(0, record["stype"].toInt() - 1),
            .seconds = record["seconds"].toInt(),
            .awards = record["award_1"]};
}

bool MMoneyTree::isOpen() {
    return !player().activity.isNull() && ServerClock::nowTime() < getStructData().end;
}

int MMoneyTree::playsLeft() {
    return std::max(0, bounded(1LL + PlayerLimits::moneyTreeTime() - getUsedTime() - getUsedFreeTime()));
}

JsonValue MMoneyTree::getShowAwardAtIndex(int box) {
    const JsonValue& index = player().tree["show_box"][box];
    return index.isNull() ? JsonValue() : getStructData().awards[index.toInt()];
}

// --- Heroes

int MMoneyTree::strengthAgainst(int treeNature, int heroNature, int strength, Purpose purpose) {
    const bool wins = MHero::restrained(treeNature) == heroNature;
    const bool loses = MHero::restrain(treeNature) == heroNature && (!wins || purpose == Purpose::Choice);
    if (loses) strength = static_cast<int>(strength * 0.75);
    return wins ? static_cast<int>(strength * 1.25) : strength;
}

int MMoneyTree::getTotalZhandouli() {
    const int tree = getStructData().nature;
    long long total = 0;
    for (const std::string& key : player().heroes)
        total += strengthAgainst(tree, MHero::natureOfKey(key), MHero::strengthOfKey(key), Purpose::Damage);
    return bounded(total);
}

void MMoneyTree::getHeros() {
    constexpr std::size_t Places = 5;
    const int tree = getStructData().nature;
    std::vector<std::pair<int, std::string>> ranked;
    for (const auto& key : MHero::myHeros())
        ranked.emplace_back(
            strengthAgainst(tree, MHero::natureOfKey(key), MHero::strengthOfKey(key), Purpose::Choice), key);
    std::ranges::stable_sort(ranked, std::greater(), [](const auto& hero) { return hero.first; });
    std::set<std::string> types;
    player().heroes.clear();
    for (const auto& [strength, key] : ranked)
        if (types.size() < Places && types.insert(MHero::idOfKey(key)).second) player().heroes.push_back(key);
}

// --- Requests

void MMoneyTree::openPage(const JsonValue&, View*) { askForTree(showPage); }

void MMoneyTree::renew(ForView<> done) { askForTree(done); }

void MMoneyTree::askForTree(const std::function<void()>& done) {
    const auto answered = [done](const JsonValue& reply) {
        if (takeTree(reply)) done();
    };
    MNetwork::request({"activity.get_client_data"}, {.answered = [answered](const JsonValue&) {
                          getHeros();  // Only now is today's nature known.
                          MNetwork::request({"Activity.start_money_tree"}, {.answered = answered});
                      }});
}

void MMoneyTree::refresh() { MNetwork::request({"Activity.refresh_money_tree"}, {.answered = takeTree}); }

void MMoneyTree::endGame(int strikes, ForView<JsonValue> awarded) {
    const auto answered = [awarded](const JsonValue& reply) {
        if (takeTree(reply)) awarded(reply["data"]["award"]);
    };
    MNetwork::request({"Activity.end_money_tree", JsonValue::listOf(player().heroes), strikes},
                      {.answered = answered});
}

bool MMoneyTree::takeTree(const JsonValue& reply) {
    mergeMember(player().tree, reply["data"], "money_tree_data");
    return reply["data"].has("money_tree_data");
}
