/*
 * Runs the commands that use, sell and craft things and widen a store, and keeps the stacks in
 * "bag"/"data". Handlers read the command's arguments through Turn, look up table rows, pay first
 * and then give. The Goods object joins the kind "item" to giveItems and takeItems, so prices and
 * awards elsewhere can name items by kind. The Routine recounts the occupied places once a command
 * is done, and compose relies on that stored count. itemRow, giveItem and payItem are the entry
 * points for other files.
 */
#include <algorithm>

#include "Classes/ModuleBase/Module.h"
#include "Classes/Modules/Player/PlayerData/PointPool.h"
#include "tools/server/Commands.h"
#include "tools/server/commands/Guild/Guilds.h"
#include "tools/server/commands/Items/Items.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/world/Deeds.h"

namespace standin {

namespace {

// One expansion adds five places, and a raised maximum is recorded for 604800 seconds, a week.
constexpr int PlacesOfExpansion = 5, SecondsOfBonus = 7 * 86400;
constexpr int RandomPack = 9, PlayerRenameCard = 13, GuildRenameCard = 14;  // Types of items.

void giveItems(Turn& turn, const JsonValue& items) {
    for (const auto& [id, count] : items.members()) {
        itemRow(turn, id);
        turn.add({"bag", "data", id}, count.asInt64());
    }
}

void takeItems(Turn& turn, const JsonValue& items) {
    for (const auto& [id, count] : items.members()) {
        const std::string lack = itemRow(turn, id)["item_name"].asText() + "不足";
        // A price may list an item with a count of 0; such an entry is passed over instead of
        // touching the stack.
        if (count != 0) turn.take({"bag", "data", id}, count, lack.c_str());
    }
}

// Each stack takes a place, and so does each contracted gem that isn't inlaid.
void countPlaces(Turn& turn) {
    std::int64_t used = 0;
    for (const auto& [id, count] : turn.state["bag"]["data"].members()) {
        // A missing or zero "overlay" counts as stacks of one, which also keeps the division below
        // from dividing by zero.
        const int stack = std::max(1, turn.table("json/item.json")[id]["overlay"].asInt());
        // Rounds up, since a part-filled stack takes a whole place: 25 items in stacks of 10 give
        // (25 + 9) / 10 = 3, and 0 items give 0.
        used += (Turn::bounded(count) + stack - 1) / stack;
    }
    for (const auto& [key, gem] : turn.state["bag"]["jewel"].members()) used += !gem.has("on");
    turn.edit({"bag", "usedNum"}) = used;
}

// What a drug does to one of the player's pools.
struct Drug {
    const char* restores;  // In an item's details.
    const char* raises;
    // The kind that turn.give credits, which can differ from the key in the record:
    // "piaoliu_energy" is given, but "pl" is stored.
    const char* award;
    const char* member;      // Of the player's record.
    const char* highestMax;  // In the configuration.
    // Whether a drug may fill the pool past its maximum; if not, restore cuts the amount down to
    // the room left.
    bool overflows;
};
constexpr Drug Drugs[] = {{"energy", "energy_max", "energy", "energy", "all_009", true},
                          {"piaoliu_energy", "piaoliu_energy_max", "piaoliu_energy", "pl", "all_010", true},
                          {"bp", "bp_max", "bp", "bp", "all_011", false},
                          {"sp_energy", "", "sp", "sp", "", false}};

// With what has grown back written down.
PointPool settledPool(Turn& turn, const Drug& drug) {
    // The empty gift has to come before poolOf, which would otherwise read the pool as it was last
    // stored.
    turn.give(drug.award, 0);
    return poolOf(turn, drug.member);
}

// A full pool is refused for both sorts of drug. At 90 of 100, a drug of 50 gives the whole 50
// where the pool overflows, and only 10 where it doesn't.
void restore(Turn& turn, const Drug& drug, int amount) {
    const PointPool pool = settledPool(turn, drug);
    const int room = pool.maximum() - pool.stored();
    turn.require(room > 0, "已经满了，不需要使用道具");
    turn.give(drug.award, drug.overflows ? amount : std::min(amount, room));
}

void raiseMaximum(Turn& turn, const Drug& drug, int amount) {
    // The configured ceiling limits the bonus: with a ceiling of 120 and a maximum of 110, a drug
    // of 20 adds 10.
    const int room = configOf(turn, drug.highestMax).asInt() - settledPool(turn, drug).maximum();
    turn.require(room > 0, "上限已达最大值");
    const int bonus = std::min(amount, room);
    turn.add({"player", drug.member, "max"}, bonus);
    // Holds the end time first, then the bonus after clamping, so that the entry matches what was
    // really added to "max".
    turn.edit({"player", drug.member, "max_expired"})
        .append(JsonValue::list({Turn::now() + SecondsOfBonus, bonus}));
}

void rename(Turn& turn, bool ofGuild) {
    const std::string name = Turn::nameFrom(turn.argument(3));
    if (ofGuild) return guilds::rename(turn, name);
    JsonValue& present = turn.edit({"player", "name"});
    turn.require(present.textView() != name, "新名字不能和原来的一样");
    present = name;
}

// Gathers the contents of all the opened packs into one award, so there is a single gift and a
// single answer. A random pack draws one id for each pack opened: draws of a, b and a end as two
// of a and one of b. Other packs merge their fixed award once for each pack.
void openPacks(Turn& turn, const JsonValue& item, int count) {
    JsonValue award;
    for (int i = 0; i < count; ++i) {
        if (item["type"].asInt() != RandomPack) {
            Module::mergeData(award, item["item_detail"]["award"]);
            continue;
        }
        const std::string id = turn.draw("pack", item["item_detail"]["weights"]);
        award.edit("item").set(id, award["item"][id].asInt() + 1);
    }
    turn.give(award);
    turn.tell("award", award);
}

void useItem(Turn& turn) {
    const JsonValue& item = itemRow(turn, turn.text(1));
    const JsonValue& detail = item["item_detail"];
    const int type = item["type"].asInt();
    const bool isPack = detail.has("award") || detail.has("weights");
    // Only packs can be opened several at a time; other items are used singly, whatever the second
    // argument says.
    const int count = isPack && !turn.argument(2).isNull() ? turn.count(2) : 1;
    // Payment and deed come before the branches, so none of the effects below has to take the item
    // itself.
    payItem(turn, turn.text(1), count);
    deeds::raise(turn, "item_used", count, turn.text(1));
    if (isPack) return openPacks(turn, item, count);
    if (type == PlayerRenameCard || type == GuildRenameCard) return rename(turn, type == GuildRenameCard);
    // The first matching row decides, and within a row restoring goes before raising. Restoring
    // also needs a nonzero "use", which raising doesn't ask for.
    for (const Drug& drug : Drugs) {
        if (detail.has(drug.restores) && item["use"].asInt() != 0)
            return restore(turn, drug, detail[drug.restores].asInt());
        if (detail.has(drug.raises)) return raiseMaximum(turn, drug, detail[drug.raises].asInt());
    }
    turn.refuse("这个道具不能在这里使用");
}

void sellItems(Turn& turn, const JsonValue& items) {
    // The whole list is taken before the first coin is given, so coins are paid only for items
    // that the bag really held.
    takeItems(turn, Turn::counts(items));
    for (const auto& [id, count] : items.members())
        turn.give("coin", itemRow(turn, id)["sell"].asInt64() * count.asInt());
}

// The argument maps a kind to its goods: items come as counts by id, equipment as a list of keys.
void sell(Turn& turn) {
    turn.require(turn.argument(1).isObject() && !turn.argument(1).empty(), "请选择要出售的物品");
    for (const auto& [kind, goods] : turn.argument(1).members()) {
        if (kind == "item")
            sellItems(turn, goods);
        else if (kind == "equip")
            sellPieces(turn, goods);
        else
            turn.refuse("不能出售");
    }
}

void expand(Turn& turn) {
    const std::string store = turn.text(1);
    // Serves as both the list of stores that can grow and the names of their limits. The name
    // comes from the command, so it must be found here before it is used as a path into the state.
    const JsonValue caps =
        JsonValue::object({{"bag", "all_005"}, {"samurai", "all_006"}, {"equip", "all_007"}});
    turn.require(caps.has(store), "数据不存在");
    turn.require(turn.state[store]["max_num"].asInt() < configOf(turn, caps[store].textView()).asInt(),
                 "背包扩展已到达上限");
    turn.pay("gold", configOf(turn, "all_001"));
    turn.add({store, "max_num"}, PlacesOfExpansion);
}

void compose(Turn& turn) {
    const std::string id = turn.text(1);
    const JsonValue& recipe = turn.row("json/compose.json", id);
    // The id alone decides what is made: one found in the equipment table gives a piece, any other
    // gives an item.
    const bool isEquipment = turn.table("json/equip.json").has(id);
    const JsonValue store = turn.state[isEquipment ? "equip" : "bag"];
    // The two stores spell their counters differently. Both counters are rewritten after commands,
    // by countPlaces and by keepBooks, so this compares the last stored count.
    turn.require(store[isEquipment ? "used_num" : "usedNum"].asInt() < store["max_num"].asInt(),
                 "包裹已满，请先整理");
    // A recipe keeps each of its prices in a column of its own, told from the other columns by the
    // prefix.
    for (const auto& [column, price] : recipe.members())
        if (column.starts_with("material_")) turn.pay(price);
    turn.give(isEquipment ? "equip" : "item", JsonValue::object({{id, 1}}));
    deeds::raise(turn, isEquipment ? "equip_made" : "item_made", 1, id);
    if (turn.number(2) == 1) finishGuide(turn, "m_equip");
}

// compose and payItem name the kind "item" and reach these two functions through it.
const Goods items("item", giveItems, takeItems);
const Routine places(Routine::AfterCommand, countPlaces);

const Commands commands = {
    {"Bag.use_item", useItem},
    {"Resource.sell", sell},
    {"Resource.expand", expand},
    {"Resource.merge", compose},
};

}  // namespace

const JsonValue& itemRow(const Turn& turn, std::string_view id) { return turn.row("json/item.json", id); }

void giveItem(Turn& turn, std::string_view id, int count) {
    giveItems(turn, JsonValue::object({{id, count}}));
}

void payItem(Turn& turn, std::string_view id, int count) {
    turn.pay("item", JsonValue::object({{id, count}}));
}

}  // namespace standin
