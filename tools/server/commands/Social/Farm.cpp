// The farm's fields, its three areas and its shop. json/farm_goods.json is the server's alone.
#include <algorithm>

#include "tools/server/Commands.h"
#include "tools/server/commands/Items/Items.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/world/Deeds.h"
#include "tools/server/world/Dice.h"

namespace standin {

namespace {

// Grows crops, sends the player gathering in the areas and runs a shop that changes twice a day. A
// field is missing while closed, null while empty, and holds plant and start_time once sown;
// ripeness is worked out from these when asked. Hastening and watering both work by moving
// start_time back. Areas keep a level and the time of the next gathering. The shop's list stays in
// the state with the end of its turn, which buy compares with what the client saw.
constexpr int Fields = 3, RipeningPerHour = 10, Offers = 8;
constexpr calendar::Time WateringSaves = 10 * calendar::minute;
constexpr calendar::Timetable ShopTurns{.every = 12 * calendar::hour};

const JsonValue& goodsOfFarm(const Turn& turn) { return turn.table("json/farm_goods.json"); }

void openFields(Turn& turn) {
    for (int field = 1; field <= Fields; ++field) {
        const std::string key = std::to_string(field);
        // The bare edit creates the entry as null, which means open and empty; a field that
        // already has a crop keeps it.
        if (levelOf(turn) >= configOf(turn, "gn_farm_" + key).asInt()) turn.edit({"farm", "land", key});
    }
}

// Refuses a closed field but returns null for an empty one, so callers must tell null apart
// themselves.
const JsonValue& landOf(const Turn& turn, const std::string& field) {
    Turn::require(turn.state["farm"]["land"].has(field), "这块农田还没有开启");
    return turn.state["farm"]["land"][field];
}

const JsonValue& detailOfCrop(const Turn& turn, const JsonValue& land) {
    return turn.table("json/item.json")[land["plant"].asText()]["item_detail"];
}

// Never below 0. An empty field comes out as 0 too, which is why harvest asks for null separately
// and water can simply skip it.
calendar::Time timeToRipe(const Turn& turn, const JsonValue& land) {
    return std::max<calendar::Time>(
        0, Turn::timeOf(land["start_time"]) + detailOfCrop(turn, land)["time"].asInt() - Turn::now());
}

void plant(Turn& turn) {
    constexpr int Seed = 5;
    Turn::require(landOf(turn, turn.text(1)).isNull(), "这块农田已经种上作物了");
    Turn::require(itemRow(turn, turn.text(2))["type"].asInt() == Seed, "这不是种子");
    // Paid once both the field and the seed have passed, so a refusal costs nothing.
    payItem(turn, turn.text(2));
    turn.edit({"farm", "land", turn.text(1)}) =
        JsonValue::object({{"plant", turn.text(2)}, {"start_time", Turn::now()}});
    if (turn.number(3) == 1) finishGuide(turn, "farm_seed");
}

// The client's clock may be a little behind, and its price an hour's too high.
void ripen(Turn& turn) {
    const calendar::Time left = timeToRipe(turn, landOf(turn, turn.text(1)));
    Turn::require(left > 0, "作物已经成熟了");
    // Begun hours count in full: 3601 seconds left make two hours, so 20.
    const auto price = (left + calendar::hour - 1) / calendar::hour * RipeningPerHour;
    // A price of 0 asks for one of the day's free hastenings, whose number depends on the player's
    // VIP row.
    if (turn.number(2) == 0) {
        Turn::require(turn.state["player"]["game_times_limit"]["farm_speed"].asInt() <
                          vipOf(turn)["farm_speed"].asInt(),
                      "今日免费加速次数已用完");
        turn.add({"player", "game_times_limit", "farm_speed"}, 1);
    } else {
        Turn::require(turn.number(2) == price || turn.number(2) == price + RipeningPerHour,
                      "价格已经变化，请重试");
        // The server's price is charged, even where the client named the higher one.
        turn.pay("gold", price);
    }
    turn.add({"farm", "land", turn.text(1), "start_time"}, -left);
}

void harvest(Turn& turn) {
    // A copy, as the field is emptied below while the land's data is still the basis of the award.
    const JsonValue land = landOf(turn, turn.text(1));
    Turn::require(!land.isNull() && timeToRipe(turn, land) == 0, "还没有可以收获的作物");
    JsonValue award;
    // The crop's detail mixes its yields with "time" and "speedup", which must not be given out.
    // Whole numbers grow by farm_promote in ten-thousandths, so 150 at 1000 becomes 165; other
    // values pass unchanged.
    for (const auto& [kind, amount] : detailOfCrop(turn, land).members())
        if (kind != "time" && kind != "speedup")
            award.set(kind,
                      amount.isInt()
                          ? amount.asInt64() + amount.asInt64() * vipOf(turn)["farm_promote"].toInt() / 10000
                          : amount);
    turn.give(award);
    turn.tell("award", award);
    // Null rather than removed: the field stays open for the next seed.
    turn.edit({"farm", "land", turn.text(1)}) = nullptr;
}

void water(Turn& turn) {
    JsonValue saved;
    for (const auto& [field, land] : turn.state["farm"]["land"].members()) {
        // A crop nearer to ripeness than ten minutes is moved just as far as it needs, and the
        // client is told that smaller figure.
        const calendar::Time seconds = std::min(WateringSaves, timeToRipe(turn, land));
        if (seconds == 0) continue;
        turn.add({"farm", "land", field, "start_time"}, -seconds);
        saved.set(field, seconds);
    }
    Turn::require(!saved.empty(), "当前没有需要浇水的作物");
    // One unit waters all the fields together, and none is taken when nothing needed it.
    turn.take({"player", "water", "water_num"}, 1, "水壶已经空了~");
    turn.tell("up_time", saved);
}

const JsonValue& namedArea(const Turn& turn) {
    requireGate(turn, "gn_farm");
    // gather and upgrade use this word as a key in the player's state, so it has to be a known
    // area before they go on.
    Turn::require(goodsOfFarm(turn)["areas"].has(turn.text(1)), "数据不存在");
    return goodsOfFarm(turn)["areas"][turn.text(1)];
}

// An area never upgraded counts as level 0.
int levelOfArea(const Turn& turn) { return Turn::bounded(turn.state["farm"][turn.text(1)]["level"], 99); }

// Each level brings more farm points, and every second one a further find.
void gather(Turn& turn) {
    const JsonValue& area = namedArea(turn);
    Turn::require(Turn::now() >= Turn::timeOf(turn.state["farm_resource_time"][turn.text(1)]),
                  "还没有到采集的时间");
    // At level 3 that is 50 points and, below, 3 + 3 / 2 = 4 finds. The same find drawn twice adds
    // up to 2.
    JsonValue award = JsonValue::object({{"farmpoint", 20 + 10 * levelOfArea(turn)}});
    for (int i = 0; i < 3 + levelOfArea(turn) / 2; ++i)
        Turn::addTo(award.edit("item").edit(turn.draw("gather", area["finds"])), 1);
    // The guide's own gathering brings seeds to plant next, as long as that step is still open.
    if (turn.number(2) == 1 &&
        turn.state["player"]["guide"]["pemoki_step"]["get_farm_resource"].asInt() == 0) {
        award.edit("item").set(goodsOfFarm(turn)["first_seed"].asText(), 2);
        finishGuide(turn, "enter_farm");
        finishGuide(turn, "get_farm_resource");
    }
    turn.give(award);
    turn.tell("award", award);
    turn.edit({"farm_resource_time", turn.text(1)}) = Turn::now() + area["every"].asInt();
}

void upgrade(Turn& turn) {
    const std::string column = namedArea(turn)["column"].asText();
    // The row of the level to be reached. There is none past the last level, and the null refuses
    // the upgrade. The area's column chooses which of the row's needs and costs apply.
    const JsonValue& next = turn.table("json/farmsource.json")[std::to_string(levelOfArea(turn) + 1)];
    Turn::require(!next.isNull() && levelOf(turn) >= next["lvneed_" + column].asInt(), "条件不足，无法升级!");
    turn.pay(next["lvcost_" + column]);
    turn.add({"farm", turn.text(1), "level"}, 1);
}

void stockShop(Turn& turn) {
    requireGate(turn, "gn_farm");
    // Still the same turn: the list must stay, or what was sold would be on offer again.
    if (turn.state["FarmShop"]["ntime"].asTime() == ShopTurns.at().end) return;
    const JsonValue::Items all = goodsOfFarm(turn)["shop"].items();
    std::vector<JsonValue> offers(all.begin(), all.end());
    Dice("farm shop", ShopTurns.numberAt()).shuffle(offers);
    // Offers marked "always" move to the front so the cut to eight spares them; being stable, it
    // keeps the shuffled order within both groups.
    std::ranges::stable_partition(offers, [](const JsonValue& offer) { return offer["always"].asBool(); });
    // Without the minimum, a short list would be filled up with null offers.
    offers.resize(std::min<std::size_t>(Offers, offers.size()));
    for (JsonValue& offer : offers) offer.remove("always"), offer.set("is_buy", 0);
    turn.edit({"FarmShop"}) =
        JsonValue::object({{"list", JsonValue::listOf(offers)}, {"ntime", ShopTurns.at().end}});
}

void buy(Turn& turn) {
    const calendar::Time renewal = turn.state["FarmShop"]["ntime"].asTime();
    // The client sends back the renewal time it saw. A position from an older list could mean
    // other goods now, and a list whose time has passed is refused even if nobody has restocked
    // it.
    Turn::require(turn.argument(2).asTime() == renewal && Turn::now() < renewal, "商店已经刷新了");
    // The copy is checked to be an object, so a position that holds no offer is refused like one
    // sold out.
    const JsonValue offer = turn.state["FarmShop"]["list"][turn.number(1)];
    Turn::require(offer.isObject() && offer["is_buy"].asInt() == 0, "这件商品已经售罄");
    turn.pay(offer["price"]);
    giveItem(turn, offer["id"].asText(), Turn::bounded(offer["num"]));
    turn.edit({"FarmShop", "list"}).editItem(turn.number(1)).set("is_buy", 1);
    deeds::raise(turn, "bought", 1, "farm");
}

// After the command, so a level just gained opens its field at once.
const Routine routines[] = {{Routine::AfterCommand, openFields}};

const Commands commands = {
    {"Farm.plant", plant},      {"Farm.clear_cold", ripen}, {"Farm.harvest", harvest},
    {"Farm.farm_water", water}, {"Farm.resource", gather},  {"Farm.levelup", upgrade},
    {"Farm.shop", stockShop},   {"Farm.buy", buy},
};

}  // namespace

}  // namespace standin
