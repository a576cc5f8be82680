/*
 * Holds the rules and server calls of summoning. The kinds table maps an EggType to its command
 * key, currency, pool and picture, and prices, balances, pools and requests look there. The pools
 * come from two local tables, while prices, bonuses, notices and pity counts are kept from server
 * replies in the player data that logout clears. A summon runs from startSummon or reelSummon into
 * summon(), which sends key and price together and hands the awarded heroes to the caller.
 * requestEggInfo has to be answered before the prices of a place mean anything.
 */
#include "Classes/Modules/Heroes/Egg/MEgg.h"

#include <algorithm>

#include "Classes/Channel/Trackers.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Competition/Tower/MTower.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Modules/Player/Config/MConfig.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "engine/core/Text.h"

namespace {

constexpr int LeastFeaturedGrade = 5;
constexpr int TrackedDiamondsOfPull = 250;

// An entry with an empty key is not summoned through startSummon, and costNum puts its price at 1.
struct EggKind {
    const char* key = "";  // In commands and prices; ten pulls add "10".
    const char* currency = "";
    const char* pool = "";  // In the table of its place.
    const char* icon = "";
    Amount (*balance)() = [] { return Amount{0}; };
    const char* trackedAs = nullptr;  // Of those that cost diamonds.
    bool isOfTower = false;
};

// The entries are found by the number of the EggType, so they must stand in the order of that
// enum: Diamond is 2 and finds "gold", Scroll is 4 and finds the entry without a key. A kind added
// to the enum needs an entry at the same place.
const EggKind& eggKindOf(MEgg::EggType kind) {
    static constexpr EggKind kinds[] = {
        {},
        {"friendship", "friendship", "free1_rate", "ui/common/hb_yqd.png", MPlayerData::friendship},
        {"gold", "gold", "charge1_rate", "ui/common/hb_zs.png", MPlayerData::gold, "召唤"},
        {"special", "gold", "special_reel1_rate", "ui/common/hb_zs.png", MPlayerData::gold, "特殊召唤"},
        {.icon = "ui/common/hb_dq.png", .balance = [] { return Amount{MEgg::scrollNum()}; }},
        {"prestige_low", "prestige", "reel", "ui/battle/t_ic.png", MTower::get_prestige_oftower, nullptr,
         true},
        {"prestige_high", "prestige", "charge", "ui/battle/t_ic.png", MTower::get_prestige_oftower, nullptr,
         true}};
    return kinds[kind];
}

// Ten pulls of Diamond give "gold10" and one gives "gold". Any count other than ten also gets the
// plain key.
std::string eggKeyOf(MEgg::EggType kind, int count) {
    return std::string(eggKindOf(kind).key) + (count == MEgg::TenPulls ? "10" : "");
}

// The order decides when a type contains several of the words, as the search stops at the first
// hit. A type with none of them gets an empty path, which the notice keeps as its sign.
std::string signOfNotice(std::string_view type) {
    // The first that the type contains.
    constexpr std::pair<std::string_view, const char*> signs[] = {{"prestige", "text/nd_bq1.png"},
                                                                  {"item", "text/nd_bq1.png"},
                                                                  {"special", "text/nd_bq4.png"},
                                                                  {"gold", "text/nd_bq3.png"},
                                                                  {"friendship", "text/nd_bq2.png"}};
    for (const auto& [word, picture] : signs)
        if (type.find(word) != type.npos) return picture;
    return {};
}

}  // namespace

MEgg* MEgg::instance() { return Session::manager<MEgg>(); }

// heroesOf reads these tables, so the pools are loaded here once an update is through.
void MEgg::onUpdateFinished() {
    for (Table* table : {&m_hall, &m_tower}) table->load();
}

// Some pools are lists and others objects, and the tower's call the hero otherwise.
MEgg::Ids MEgg::heroesOf(EggType kind, int leastGrade, int bestGrade) {
    const EggKind& egg = eggKindOf(kind);
    const JsonValue& pool = (egg.isOfTower ? instance()->m_tower : instance()->m_hall)[egg.pool];
    Ids heroes;
    const auto take = [&](const JsonValue& entry) {
        const std::string_view hero = entry[egg.isOfTower ? "cards" : "card"].textView();
        const int grade = HeroTypes::gradeOfId(hero);
        // An entry with weight 0 can't be drawn and is left out, so the previews and the list of
        // chances name just heroes with a share in the pool. Both grade bounds are included, which
        // lets heroesOfGrade pass the same grade twice.
        if (entry["weight"].toInt() > 0 && grade >= leastGrade && grade <= bestGrade)
            heroes.emplace_back(hero);
    };
    for (const JsonValue& entry : pool.items()) take(entry);
    for (const auto& [name, entry] : pool.members()) take(entry);
    return heroes;
}

MEgg::Ids MEgg::getShowCards() {
    // A show type other than Friendship or Diamond falls back to the special pool.
    const EggType kind = getShowType() == Friendship || getShowType() == Diamond ? getShowType() : Special;
    Ids heroes = heroesOf(kind, LeastFeaturedGrade, HeroTypes::GRADE_COUNT);
    // Sorted from the best grade down. The stable sort keeps the table's order within a grade, so
    // an index into this list means the same hero in the preview and in the detail page while the
    // show type stays.
    std::ranges::stable_sort(heroes, std::greater(), HeroTypes::gradeOfId);
    return heroes;
}

MEgg::Ids MEgg::get_showCardsTower() { return heroesOfGrade(TowerHigh, HeroTypes::GRADE_COUNT); }
MEgg::Ids MEgg::heroesOfGrade(EggType kind, int grade) { return heroesOf(kind, grade, grade); }

bool MEgg::hasSpecialDays() { return MConfig::activity("time_1001")["cycle_week"][0].toInt() != 0; }

void MEgg::avoidSpecialOnce() {
    // The flag is changed only when there are no special days, since && stops before the exchange
    // otherwise. The first such call gets false from the exchange and turns to Diamond; later
    // calls leave the player's choice alone.
    if (!hasSpecialDays() && !std::exchange(instance()->m_hasAvoidedSpecial, true)) setShowType(Diamond);
}

const JsonValue& MEgg::termsOf(EggType kind, int count) {
    return (eggKindOf(kind).isOfTower ? player().tower
                                      : player().hall)["capsule_info"][eggKeyOf(kind, count)];
}

Amount MEgg::costNum(EggType kind, int count) {
    const EggKind& egg = eggKindOf(kind);
    // A kind without a key has no terms from the server: one scroll pays for one hero, so its cost
    // is 1.
    return *egg.key ? termsOf(kind, count)["cost"][egg.currency].asAmount() : 1;
}

Amount MEgg::balanceOf(EggType kind) { return eggKindOf(kind).balance(); }
std::string MEgg::iconOfType(EggType kind) { return eggKindOf(kind).icon; }

int MEgg::scrollNum() {
    int scrolls = 0;
    // The sum over the kinds of scroll is bounded at each step, so large counts can't overflow the
    // int.
    for (const char* id : ScrollIds) scrolls = bounded(scrolls + MBag::countOfId(id));
    return scrolls;
}

bool MEgg::isFree(EggType kind, int count) {
    // Just a single diamond pull can be free, and only when its cooldown has run down to 0 or
    // below.
    return kind == Diamond && count == 1 && MPlayerData::getFreeDiamondCD() <= 0;
}

bool MEgg::isSpecialTime() {
    const JsonValue& window = player().hall["capsule_special_time"];
    return !window.isNull() && ServerClock::isAvailable(window);
}

// With a maximum of 10 and 3 pulls counted, 7 are left. hasRateInfo() tells whether the maximum
// has arrived.
int MEgg::getNumOfRate100() {
    return player().pity["capsule_num_max"].asInt() - player().pity["capsule_num"].asInt();
}

void MEgg::startSummon(EggType kind, int count, ForView<JsonValue> done) {
    const EggKind& egg = eggKindOf(kind);
    // NoEgg and Scroll end here without a request and without calling done; scrolls go through
    // reelSummon, which needs the scroll's id.
    if (!*egg.key) return;
    if (kind != Friendship) MSound::playSound("money.mp3");
    const std::string key = eggKeyOf(kind, count);
    // A free pull states a price of 0 gold instead of the listed one, and leaves before the
    // tracking below because no diamonds are spent.
    if (isFree(kind, count)) return summon(kind, key, JsonValue::object({{"gold", 0}}), done);
    summon(kind, key, termsOf(kind, count)["cost"], [=](const JsonValue& heroes) {
        // Tracked when the reply is in, for the kinds paid in diamonds. Ten Diamond pulls count as
        // 250 * 10 = 2500, while a Special summon counts as 250 whatever its count.
        if (egg.trackedAs)
            MVantorix::trackConsumeCoin("鑽石", TrackedDiamondsOfPull * (kind == Special ? 1 : count),
                                        egg.trackedAs, formatText("召唤 %1%次", {count}));
        done(heroes);
    });
}

void MEgg::reelSummon(const std::string& scrollId, ForView<JsonValue> done) {
    // With 14 scrolls of this id 10 are used, with 3 all 3. The id serves as the command's key as
    // well as the name of the item in the price.
    const JsonValue scrolls = JsonValue::object({{scrollId, std::min(MBag::countOfId(scrollId), TenPulls)}});
    summon(Scroll, scrollId, JsonValue::object({{"item", scrolls}}), done);
}

// The price goes along, so that the player never pays another than the one that was shown.
void MEgg::summon(EggType kind, const std::string& key, const JsonValue& price,
                  std::function<void(const JsonValue&)> done) {
    MNetwork::Command command{eggKindOf(kind).isOfTower ? "Tower.capsule" : "Capsule.capsule", key, price};
    // During the tutorial's summoning step the command carries an extra 1 at the end of its list.
    if (MTutorial::step() == MTutorial::SummonStep) command.list.append(1);
    MNetwork::request(command,
                      {.answered = [done](const JsonValue& reply) { done(reply["data"]["award"]); }});
}

std::string MEgg::getSummonResultTipString(EggType kind, int count) {
    if (kind != Friendship && kind != Diamond && kind != Special) return {};
    // The bonus is read from the terms of a single pull and multiplied by count below: 2 pieces
    // per pull make 20 for ten pulls. Items go before cards, and of several things the first is
    // named.
    const JsonValue& bonus = termsOf(kind, 1)["item"];
    const bool isItem = !bonus["item"].empty();
    const JsonValue::Members things = bonus[isItem ? "item" : "card"].members();
    if (things.begin() == things.end()) return {};
    const auto [id, amount] = *things.begin();
    return MLanguage::getString("成功购买") +
           (isItem ? MItem::nameOfId(std::string(id)) : HeroTypes::nameOfId(id)) +
           std::to_string(boundedProduct(amount.asInt(), count)) + MLanguage::getString("个，并赠送：");
}

void MEgg::requestEggInfo(Place place, ForView<> changed) {
    const auto takePrices = [=](const JsonValue& reply) {
        if (reply["data"]["capsule_info"].empty()) return;  // Else all would be free.
        (place == Place::Hall ? player().hall : player().tower) = reply["data"];
        changed();
    };
    // Both places share one handler; place chooses which part of the player data it replaces.
    if (place == Place::Tower) return MNetwork::request({"Tower.capsule_init"}, {.answered = takePrices});
    MNetwork::request({"Capsule.capsule_init"}, {.answered = takePrices});
}

void MEgg::requestHallNews(ForView<> changed) {
    // The notices alone report back through changed. The pity count asked for below arrives on its
    // own, without telling the caller.
    MNetwork::request({"Capsule.get_notice"}, {.answered = [=](const JsonValue& reply) {
                          player().hallNotices = reply["data"]["capsule_notice"];
                          changed();
                      }});
    requestRateInfo();
}

void MEgg::requestRateInfo() {
    MNetwork::request({"Capsule.get_rate", "gold"},
                      {.answered = [](const JsonValue& reply) { player().pity = reply["data"]; }});
}

std::vector<MEgg::Notice> MEgg::notices(Place place) {
    const bool isHall = place == Place::Hall;
    std::vector<Notice> all;
    // The tower's notices come with its prices, so they are there after requestEggInfo, while the
    // hall's have their own request. Tower notices carry no sign.
    for (const JsonValue& notice : (isHall ? player().hallNotices : player().tower["tower_notice"]).items())
        all.push_back({onOneLine(notice["name"].textView()), notice["sid"].asText(),
                       isHall ? signOfNotice(notice["type"].textView()) : ""});
    // The stored list is turned round in the copy, so repeated calls give the same order.
    std::ranges::reverse(all);
    return all;
}

std::string MEgg::Rates::chanceOf(int grade) const {
    // A weight of 19 in 2000 gives "0.95%". Before a total is known the result is "0.00%" instead
    // of a division by zero. The grade must fit the array, 0 to 6, or at() throws.
    return formatPrintf("%.2f%%", {allWeight > 0 ? 100.0 * weights.at(grade) / allWeight : 0.0});
}

void MEgg::requestGL(EggType kind, ForView<Rates> done) {
    const auto answered = [=](const JsonValue& reply) {
        Rates rates{.kind = kind, .allWeight = reply["data"]["all_weight"].asInt()};
        // Grades start at 1, so weights[0] stays 0 and the index is the grade itself.
        for (int grade = 1; grade < std::ssize(rates.weights); ++grade)
            rates.weights[grade] = reply["data"]["rate"][std::to_string(grade)].asInt();
        done(rates);
    };
    const EggKind& egg = eggKindOf(kind);
    MNetwork::request({egg.isOfTower ? "Tower.get_rate" : "Capsule.get_rate", egg.key},
                      {.answered = answered});
}
