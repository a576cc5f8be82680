/*
 * Handles pieces of equipment and the gems set in them, from strengthening and inlaying to
 * contracting and selling, along with the smithy that limits levels. A piece lives in
 * "equip"/"equip_list" under its own key; handlers change its level, value and holes, and
 * completed works out its stats from the tables. A filled hole names either a plain gem's item id
 * or the key of a contracted gem's record in "bag"/"jewel". That record's "on" names the piece in
 * return, so hole and "on" have to change together. Most handlers check a completed copy from
 * pieceOf and write through editPiece, and keepBooks refreshes the stored pieces after the
 * command.
 */
#include <algorithm>

#include "engine/core/Text.h"
#include "tools/server/Commands.h"
#include "tools/server/commands/Items/Items.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/world/Deeds.h"

namespace standin {

namespace {

constexpr int LevelsPerSmithy = 5, Treasure = 4, GemMaterial = 4, PaidRemoval = 1;
// The rates are percentages added to a contracted gem's stats. The blessing's chance is added to
// the ordinary one, making 35 in place of 10.
constexpr int LeastRate = 5, BestRate = 25, ChanceOfBest = 10, ChanceOfBlessing = 25;
constexpr int MostLevels = 999, MostAtOnce = 999;
constexpr const char* Stats[] = {"attack", "defense", "evasion", "hp", "lucky", "velocity"};

JsonValue& editPiece(Turn& turn, std::string_view key) { return turn.edit({"equip", "equip_list", key}); }

// A prepared piece needs no more than its "eid".
JsonValue completed(const Turn& turn, JsonValue piece) {
    const JsonValue& row = equipRow(turn, piece);
    // A missing or too low level becomes 1, and a level above MostLevels is held there.
    const int level = std::max(1, Turn::bounded(piece["level"], MostLevels));
    piece.set("level", level);
    piece.set("status", piece["status"].asText());
    piece.set("value", Turn::bounded(piece["value"]));
    for (const char* stat : Stats)
        piece.set(stat, row["prop_value"][stat].asInt() + row["prop_growth"][stat].asInt() * (level - 1));
    for (int number = 1; number <= row["hole"].asInt(); ++number) {
        // Holes are keyed by their number as text, starting at "1", and each one the row allows
        // gets an entry even when nothing is in it.
        const std::string hole = std::to_string(number), content = piece["hole"][hole].asText();
        piece.edit("hole").set(hole, content);
        const JsonValue& gem = turn.table("json/item.json")[gemIdOf(turn, content)]["item_detail"];
        // A plain gem has no record under its id and so works at its bare strength. For a
        // contracted one with a rate of 25, a stat of 15 becomes 15 * 125 / 100 = 18, the fraction
        // being dropped.
        const int rate = Turn::bounded(turn.state["bag"]["jewel"][content]["rate"], 100);
        for (const char* stat : Stats)
            piece.set(stat, piece[stat].asInt() + gem[stat].asInt() * (100 + rate) / 100);
    }
    return piece;
}

void keepBooks(Turn& turn) {
    for (const auto& [key, piece] : turn.state["equip"]["equip_list"].members()) {
        editPiece(turn, key) = completed(turn, piece);
        // Only adds marks, so an "eid" stays in the history after its last piece has gone.
        turn.edit({"equip", "history_list", piece["eid"].textView()}) = 1;
    }
    turn.edit({"equip", "used_num"}) = turn.state["equip"]["equip_list"].size();
}

void givePieces(Turn& turn, const JsonValue& pieces) {
    for (const auto& [id, amount] : pieces.members())
        for (int left = Turn::bounded(amount.isObject() ? amount["num"] : amount, MostAtOnce); left > 0;
             --left) {
            const JsonValue piece =
                completed(turn, JsonValue::object({{"eid", id}, {"level", amount["level"]}}));
            // Each piece needs a key of its own, since its level and holes change separately from
            // others with the same "eid"; serial 42 gives "e00042".
            editPiece(turn, formatPrintf("e%05d", {turn.newSerial()})) = piece;
        }
}

void takePieces(Turn& turn, const JsonValue& pieces) {
    for (const auto& [id, count] : pieces.members()) {
        // Candidates are gathered before removal starts, so the list isn't changed while it is
        // being walked. A piece with a status is in use and doesn't count.
        std::vector<std::pair<int, std::string>> free;
        for (const auto& [key, piece] : turn.state["equip"]["equip_list"].members())
            if (piece["eid"].textView() == id && piece["status"].textView().empty())
                free.emplace_back(piece["level"].asInt(), key);
        turn.require(std::ssize(free) >= count.asInt(), "装备不足");
        // Pairs sort by level and then by key, so the least developed pieces go first: of levels
        // 7, 1 and 3, taking two leaves the 7.
        std::ranges::sort(free);
        for (int i = 0; i < count.asInt(); ++i) removePiece(turn, free[i].second);
    }
}

// A failure costs a level, but never one that a smithy's step has secured.
void strengthen(Turn& turn) {
    const std::string key = turn.text(1);
    const JsonValue piece = pieceOf(turn, key);
    const int level = piece["level"].asInt(), type = equipRow(turn, piece)["type"].asInt();
    turn.require(type != Treasure, "家宝不可以强化");
    // A smithy of 3 lets a piece of level 14 try for 15, but refuses one that is already at 15.
    turn.require(level < LevelsPerSmithy * Turn::bounded(turn.state["player"]["smithy"]),
                 "铁砧等级不足，请先改进铁砧");
    // Forge rows are keyed by the piece's present level, and each column name ends in the quality.
    // Since piece and level are copies, later edits don't shift the lookup.
    const auto column = [&](const std::string& prefix) -> const JsonValue& {
        const std::string grade = equipRow(turn, piece)["quality"].toText();
        return turn.row("json/forge.json", std::to_string(level))[prefix + grade];
    };
    const JsonValue fee = column(type == 2 ? "armor_" : type == 3 ? "ornament_" : "weapon_");
    const bool isPerfect = turn.number(2) == 1, isGuided = turn.argument(3).asBool();
    turn.pay("coin", fee);
    // The sure way costs these items on top of the coin fee, and the roll below is then skipped.
    if (isPerfect) payItem(turn, "item_1016", column("levelup_need_num_").asInt());
    // The rate is in ten-thousandths: 3500 succeeds on rolls up to 3500, or 35 times in 100.
    const bool succeeds = isPerfect || turn.random("forge", 1, 10000) <= column("levelup_rate_").asInt();
    editPiece(turn, key).set("level",
                             succeeds ? level + 1 : level - (level > 1 && level % LevelsPerSmithy != 0));
    // Only fees of successful attempts enter the value, part of which sellPieces pays back.
    if (succeeds) Turn::addTo(editPiece(turn, key).edit("value"), fee.asInt64());
    if (succeeds) deeds::raise(turn, "equip_raised");
    turn.tell("forge", succeeds ? 1 : 0);
    if (isGuided) finishGuide(turn, "forge_new");
}

void raiseSmithy(Turn& turn) {
    turn.require(turn.text(1) == "smithy", "数据不存在");
    // The row of the present smithy holds the demand for the next one, and a demanded level of 0
    // marks the end of the ladder.
    const JsonValue& demand = turn.row("json/anvil.json", turn.state["player"]["smithy"].toText())["demand1"];
    turn.require(demand["level"].asInt() != 0, "已经扩建到上限");
    turn.require(levelOf(turn) >= demand["level"].asInt(), "角色等级不足");
    turn.pay("coin", demand["coin"]);
    turn.pay("item", demand["item"]);
    turn.add({"player", "smithy"}, 1);
}

// An id stands for a plain gem, or for the contracted one where there is no plain one.
std::string gemNamed(const Turn& turn, const std::string& name) {
    if (turn.state["bag"]["data"][name].asInt() > 0) return name;
    for (const auto& [key, gem] : turn.state["bag"]["jewel"].members())
        if (gem["id"].textView() == name && !gem.has("on")) return std::string(key);
    // A contracted gem's own key passes through unchanged, as does the id of a gem the player
    // lacks; takeGemFor deals with both.
    return name;
}

// A hole then holds a plain gem's id, and a contracted one's key.
void takeGemFor(Turn& turn, const std::string& named, const std::string& pieceKey) {
    // A plain gem leaves the bag here and lives on only as the text in the hole, whereas a
    // contracted one keeps its record.
    if (!turn.state["bag"]["jewel"].has(named)) return payItem(turn, named);
    turn.require(!turn.state["bag"]["jewel"][named].has("on"), "这颗宝石已经镶嵌");
    turn.edit({"bag", "jewel", named, "on"}) = pieceKey;
}

void inlay(Turn& turn) {
    const std::string key = turn.text(2);
    const JsonValue piece = pieceOf(turn, key);
    turn.require(turn.argument(1).isObject() && !turn.argument(1).empty(), "请选择宝石");
    for (const auto& [hole, name] : turn.argument(1).members()) {
        // Looked up anew for each hole, because the gem paid for the previous one is already gone.
        // With one plain and one contracted gem of the same id, the first hole gets the plain one
        // and the second the contracted one.
        const std::string gem = gemNamed(turn, name.asText()), id = gemIdOf(turn, gem);
        turn.require(piece["hole"][hole] == "", "这个孔不能镶嵌");
        turn.require(itemRow(turn, id)["inlay_position"].toInt() == equipRow(turn, piece)["type"].asInt(),
                     "宝石与装备的部位不符");
        takeGemFor(turn, gem, key);
        editPiece(turn, key).edit("hole").set(hole, gem);
    }
}

void takeOut(Turn& turn) {
    const std::string key = turn.text(1), hole = turn.text(2);
    // Content and id are both read before the hole is emptied. They are equal for a plain gem and
    // differ for a contracted one, which is how the steps below tell them apart.
    const std::string content = pieceOf(turn, key)["hole"][hole].asText(), id = gemIdOf(turn, content);
    turn.require(!id.empty(), "这个孔里没有宝石");
    const JsonValue& terms = turn.row("json/gem.json", itemRow(turn, id)["quality"].toText())["gem_getout"];
    const bool isPaid = turn.number(3) == PaidRemoval;
    if (isPaid) turn.pay("coin", terms["coin"]);
    // A paid removal always keeps the gem whole; a free one depends on the chance set for its
    // quality.
    const bool isWhole = isPaid || turn.chance(terms["safe_rate"].asInt());
    editPiece(turn, key).edit("hole").set(hole, "");
    // A plain gem has to be put back into the bag, while a contracted one is freed by dropping its
    // "on". When the gem breaks, the plain one is simply not returned and the contracted one loses
    // its record.
    if (content == id && isWhole) giveItem(turn, id);
    if (content != id && isWhole) turn.remove({"bag", "jewel", content, "on"});
    if (content != id && !isWhole) turn.remove({"bag", "jewel", content});
    turn.tell("take_success", isWhole);
}

// The key of the gem that the command names; a plain one gets its key here.
std::string gemToContract(Turn& turn) {
    enum { OfPlainGem = 1, OfContractedGem, OfInlaidGem };
    const int mode = turn.number(1);
    const std::string named = turn.text(2), hole = turn.text(4);
    const std::string content = mode == OfInlaidGem ? pieceOf(turn, named)["hole"][hole].asText() : named;
    // A gem that already has a record keeps its key whatever the mode, so contracting it again
    // only rolls a new rate.
    if (turn.state["bag"]["jewel"].has(content)) return content;
    turn.require(mode != OfContractedGem && !gemIdOf(turn, content).empty(), "没有这颗宝石");
    const std::string key = formatPrintf("jewel_%06d", {turn.newSerial()});
    turn.edit({"bag", "jewel", key, "id"}) = content;
    if (mode == OfInlaidGem) {
        // The inlaid gem stays where it is: its hole changes from the id to the new key, and "on"
        // points back to the piece. Nothing is taken from the bag, since the gem left it when it
        // was inlaid.
        turn.edit({"bag", "jewel", key, "on"}) = named;
        editPiece(turn, named).edit("hole").set(hole, key);
    } else {
        payItem(turn, content);
    }
    return key;
}

void contract(Turn& turn) {
    const std::string key = gemToContract(turn);
    const JsonValue& gem = itemRow(turn, gemIdOf(turn, key));
    turn.require(gem.has("inlay_position") && gem.has("contract"), "这颗宝石不能契约");
    turn.pay("jewel_energy", gem["contract"]["jewel_energy"]);
    const bool isBlessed = turn.number(3) == 1;
    if (isBlessed) payItem(turn, "item_1086");
    const bool isBest = turn.chance(ChanceOfBest + (isBlessed ? ChanceOfBlessing : 0));
    // The ordinary roll stops at 24, so the best rate comes only from the chance above. The new
    // rate replaces the old one and may be lower.
    const int rate = isBest ? BestRate : turn.random(LeastRate, BestRate - 1);
    turn.edit({"bag", "jewel", key, "rate"}) = rate;
    turn.tellWhole({"bag", "jewel", key});
}

// What goes beyond the maximum is lost.
void charge(Turn& turn) {
    // As in settledPool, the empty gift brings the pool up to date, so it must come before the
    // copy from which the room is measured.
    turn.give("jewel_energy", 0);
    const JsonValue pool = turn.state["player"]["jewel_energy"];
    const std::int64_t room = Turn::bounded(pool["max"]) - Turn::bounded(pool["num"]);
    turn.require(room > 0, "能量已达到最大值");
    turn.pay("item", Turn::counts(turn.argument(1)));
    std::int64_t energy = 0;
    for (const auto& [id, count] : turn.argument(1).members()) {
        turn.require(itemRow(turn, id)["type"].asInt() == GemMaterial, "这不是宝石材料");
        energy += itemRow(turn, id)["contract"]["jewel_energy"].asInt64() * count.asInt();
    }
    // With room for 30, two materials worth 20 each use up both and give 30.
    turn.give("jewel_energy", std::min(energy, room));
}

// The guides of strengthening and of forging each begin with a present.
void giveWhatGuidesNeed(Turn& turn) {
    // The command's name is checked before argument 1 is read as text, because other commands pass
    // an object there.
    if (turn.text(0) != "Guide.update_state") return;
    const std::string flag = turn.text(1);
    // A step that is already marked gets no second present. This runs before the command, while
    // the mark still shows the earlier state.
    if (turn.state["player"]["guide"]["pemoki_step"][flag].asInt() != 0) return;
    if (flag == "forge_award") turn.give(turn.row("json/guide.json", "guide_zolvane_009")["item"]);
    if (flag != "equip") return;
    // Gives exactly the material columns that compose will charge for this recipe.
    for (const auto& [column, price] : turn.row("json/compose.json", "equip_1101").members())
        if (column.starts_with("material_")) turn.give(price);
}

const Goods pieces("equip", givePieces, takePieces);
const Routine routines[] = {{Routine::BeforeCommand, giveWhatGuidesNeed}, {Routine::AfterCommand, keepBooks}};

const Commands commands = {
    {"Equip.forge", strengthen},           {"Equip.inlay_jewel", inlay},
    {"Equip.take_jewel", takeOut},         {"Player.upgrade_house", raiseSmithy},
    {"Resource.jewel_contract", contract}, {"Resource.explode_material", charge},
};

}  // namespace

const JsonValue& equipRow(const Turn& turn, const JsonValue& piece) {
    return turn.row("json/equip.json", piece["eid"].textView());
}

// Returns a completed copy, so changing it leaves the stored piece alone; writing goes through
// editPiece.
JsonValue pieceOf(const Turn& turn, const std::string& key) {
    turn.require(turn.state["equip"]["equip_list"].has(key), "没有这件装备");
    return completed(turn, turn.state["equip"]["equip_list"][key]);
}

// The piece gets no key and isn't stored, so it takes no place among the player's equipment.
JsonValue makePiece(const Turn& turn, const std::string& eid, int level) {
    return completed(turn, JsonValue::object({{"eid", eid}, {"level", level}}));
}

// An empty limit suits every hero; otherwise the occupation must be among the limit's entries.
bool suits(const JsonValue& row, const JsonValue& heroType) {
    return row["limit"].empty() || row["limit"].has(heroType["occupation"].toText());
}

void removePiece(Turn& turn, const std::string& key) {
    const JsonValue piece = pieceOf(turn, key);
    turn.require(piece["status"].textView().empty(), "装备正在使用中");
    // Contracted gems go with their piece, or their records would stay tied by "on" to a key that
    // no longer exists.
    for (const auto& [hole, content] : piece["hole"].members())
        turn.remove({"bag", "jewel", content.textView()});
    turn.remove({"equip", "equip_list", key});
}

// Takes whatever a hole can hold. An item id comes back as it is, and a record's key leads to the
// id stored there; callers take an empty result to mean that there is no gem.
std::string gemIdOf(const Turn& turn, const std::string& content) {
    if (turn.table("json/item.json").has(content)) return content;
    return turn.state["bag"]["jewel"][content]["id"].asText();
}

// Reads the stored holes directly, without the stats. Two gems with the same skill list it twice.
std::vector<std::string> gemSkillsOf(const Turn& turn, const std::string& key) {
    std::vector<std::string> skills;
    for (const auto& [hole, content] : turn.state["equip"]["equip_list"][key]["hole"].members()) {
        const JsonValue& gem = turn.table("json/item.json")[gemIdOf(turn, content.asText())]["item_detail"];
        if (gem.has("skill")) skills.push_back(gem["skill"].asText());
    }
    return skills;
}

void sellPieces(Turn& turn, const JsonValue& keys) {
    turn.require(keys.isList() && !keys.empty(), "请选择要出售的装备");
    for (const JsonValue& key : keys.items()) {
        const JsonValue piece = pieceOf(turn, key.asText());
        // Four fifths of the fees sunk into the piece come back, rounded up: a value of 101 gives
        // 408 / 5 = 81.
        std::int64_t price = equipRow(turn, piece)["sell"].asInt64() + (piece["value"].asInt64() * 4 + 4) / 5;
        for (const auto& [hole, gem] : piece["hole"].members())  // A contracted one brings nothing.
            price += turn.table("json/item.json")[gem.asText()]["sell"].asInt64();
        // Removal refuses a piece in use, so it comes before the coins. A key listed twice fails
        // at pieceOf the second time, as the piece is gone by then.
        removePiece(turn, key.asText());
        turn.give("coin", price);
    }
}

}  // namespace standin
