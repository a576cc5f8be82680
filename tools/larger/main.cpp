/*
 * Replaces each JSON table of a folder with a changed one. main takes every table through
 * largerTable or othersTable; both first change the number of rows, guided by Listings, and then
 * walk the values recursively, where a member's name and shape decide what becomes of it.
 * Functions that add or drop rows read from a copy of them while they edit the original, or they
 * would copy their own additions. The input is overwritten, so a second run starts from the result
 * of the first.
 */
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <set>
#include <string>
#include <vector>

#include "engine/core/Files.h"
#include "engine/core/JsonValue.h"

// larger FOLDER: rewrites the tables of a folder as an older and richer world would have them: more kinds in
// each award, large amounts, names and descriptions of twice the length, lists of five times the rows.
// larger FOLDER other: as another operator would have them: a single row in most lists, amounts of ten
// digits, a per cent sign in each text, prices in a currency that nobody counts, and no column that isn't a
// must.

namespace {

// Talks, formats, timetables, and what is looked up by its name.
constexpr const char* Kept[] = {"language",      "hint",    "guide",  "guide_newbie", "guide_help",
                                "error",         "serif",   "serif2", "serif_new",    "drift_serif",
                                "random_name",   "entry",   "fights", "stem",         "farmsource",
                                "monster_group", "compose", "forge",  "gem"};
// An object counts as an award only if each of its keys is in this list. A kind that is missing
// here makes the whole object ordinary data.
constexpr const char* Kinds[] = {"gold",   "coin",           "friendship", "farmpoint",   "guild_point",
                                 "exp",    "fetter",         "money",      "light",       "bp",
                                 "energy", "item",           "card",       "equip",       "spirit",
                                 "title",  "piaoliu_energy", "prestige",   "arena_score", "clan_exp"};
constexpr const char* FixedEvents[] = {"lucky_table", "money_tree"};  // A wheel and a tree: a place for each.
// Under these names an object shaped like an award is something to pay, so larger leaves it as it
// is.
constexpr const char* Prices[] = {"corritor_item", "parameters", "cost", "cost2", "price"};

// Lists that players scroll through, and the kinds that tabs are named after.
struct Listing {
    std::string_view table;
    // Empty if the table itself holds the rows.
    std::string_view rows = {};  // Where in the table; * stands for each of its members.
    bool isOfGoods = false;      // A row is named after the item that it sells.
};
constexpr Listing Listings[] = {{"announcement"},
                                {"arena_ranking"},
                                {"arena_shop", "common", true},
                                {"board", "board"},
                                {"chess_shop", "*"},
                                {"explore"},
                                {"farm_goods", "shop", true},
                                {"food"},
                                {"gold_shop_android"},
                                {"guanka_activity_scene"},
                                {"guanka_activity_stages"},
                                {"guild_shop"},
                                {"guild_task"},
                                {"invite"},
                                {"piaoliu"},
                                {"piaoliu_area"},
                                {"piaoliu_task"},
                                {"present"},
                                {"shop", "*", true},
                                {"spboss"},
                                {"spboss_lv_award"},
                                {"spboss_lv_award", "*"},
                                {"spboss_rank_award"},
                                {"spboss_shop", "*"},
                                {"summons", "fetter_shop"},
                                {"summons", "tower_shop"},
                                {"task"},
                                {"timetable"},
                                {"title"},
                                {"tower"},
                                {"trial"},
                                {"vip"}};
// Four copies beside the original make five times the rows.
constexpr int Copies = 4;
constexpr const char* Names[] = {"id", "lv", "dungeon"};  // Where a row repeats its own.
// What tells rows apart beside their names, or names a row of another listing.
constexpr const char* Numbered[] = {"id",       "order",     "sort",      "sequence", "ranking",
                                    "start_lv", "end_lv",    "startrank", "endrank",  "money",
                                    "vip_lv",   "gold_cost", "drift_id",  "scene_id"};

bool isAmong(std::string_view name, const auto& names) {
    return std::ranges::find(names, name) != std::end(names);
}

// Goes by the keys alone: {"gold": 5, "coin": 10} is an award, while an empty object or a single
// foreign key makes it none.
bool isAward(const JsonValue& value) {
    if (!value.isObject() || value.empty()) return false;
    for (const auto& [kind, amount] : value.members())
        if (!isAmong(kind, Kinds)) return false;
    return true;
}

// Starts from a fixed set of kinds, which the award's own entries then override. A kind that it
// had before keeps its amount, but for coin and exp, which are multiplied by 400: {"coin": 500}
// ends with 200000 coin, not with 8000000.
JsonValue largerAward(const JsonValue& award) {
    JsonValue larger = JsonValue::parse(
        R"({"gold": 1200, "coin": 8000000, "friendship": 15000, "guild_point": 99999, "farmpoint": 123456})");
    for (const auto& [kind, amount] : award.members())
        larger.set(kind, kind == "coin" || kind == "exp" ? JsonValue(amount.asInt64() * 400) : amount);
    // This comes after the award's own members, because setting its item member replaces the whole
    // object and would drop these two.
    for (const char* item : {"item_1001", "item_1002"})
        if (!larger["item"].has(item)) larger.edit("item").set(item, 12);
    return larger;
}

// What players read; a path, a time or a key begins otherwise.
bool isProse(std::string_view name, std::string_view text) {
    constexpr const char* Endings[] = {"desc",     "des",  "descrition", "name",  "title",
                                       "title_sc", "word", "word1",      "word2", "speech"};
    // Doubling such a text would double its placeholder too, while the code that fills it in
    // passes a value for one.
    const bool isFilledOnce = text.find("%d") != text.npos || text.find("%s") != text.npos;
    // In UTF-8 a first byte of 0xe3 or more begins a character from U+3000 on, which includes the
    // common Chinese ones; ASCII lies far below. Without the cast, a signed char would be negative
    // here and the comparison would fail for each such text.
    return std::ranges::any_of(Endings, [=](const char* ending) { return name.ends_with(ending); }) &&
           !isFilledOnce && !text.empty() && static_cast<unsigned char>(text[0]) >= 0xe3;
}

// The name is that of the member being looked at, and the items of a list inherit the list's name,
// so texts in a list called desc are prose too. Awards are tested before other objects; as plain
// objects they would merely be walked, and no kinds would be added.
JsonValue larger(const JsonValue& value, std::string_view name) {
    if (isAward(value)) return isAmong(name, Prices) ? value : largerAward(value);
    if (value.isText())
        return isProse(name, value.textView()) ? JsonValue(value.asText() + value.asText()) : value;
    if (!value.isObject() && !value.isList()) return value;
    // Returned whole, with its awards and texts unchanged, since the walk goes no deeper.
    if (isAmong(value["tid"].textView(), FixedEvents)) return value;
    JsonValue copy = value.isList() ? JsonValue::list() : JsonValue::object({});
    for (const JsonValue& item : value.items()) copy.append(larger(item, name));
    for (const auto& [key, member] : value.members()) copy.set(key, larger(member, key));
    return copy;
}

// With this added to each number in it: "2,3" becomes "52,53".
std::string raised(std::string_view text, std::int64_t by) {
    std::string made;
    while (!text.empty()) {
        // If only digits are left, the search finds nothing and min takes the whole rest. A count
        // of 0 means that the text begins with another character, which is copied as it stands;
        // the max below then still removes one character, or the loop wouldn't end.
        const std::size_t digits = std::min(text.find_first_not_of("0123456789"), text.size());
        made += digits > 0 ? std::to_string(JsonValue(text.substr(0, digits)).toAmount() + by)
                           : std::string(text.substr(0, 1));
        text.remove_prefix(std::max<std::size_t>(digits, 1));
    }
    return made;
}

// Reads an amount from each position on and keeps the largest. A start within a number gives only
// its tail, as 3 from 53, which can't exceed the number itself, so the text needn't be split
// first. The result is never below 0.
std::int64_t highestIn(std::string_view text) {
    std::int64_t highest = 0;
    for (; !text.empty(); text.remove_prefix(1)) highest = std::max(highest, JsonValue(text).toAmount());
    return highest;
}

// Brackets are raised as a whole.
std::string_view columnOf(std::string_view member) { return member == "start_lv" ? "end_lv" : member; }

// Goes through members and items alike, so callers needn't know whether the rows have keys or form
// a list. Without rows it gives 0.
std::int64_t highestIn(const JsonValue& rows, std::string_view column) {
    std::int64_t highest = 0;
    for (const auto& [key, row] : rows.members())
        highest = std::max(highest, highestIn(row[column].toText()));
    for (const JsonValue& row : rows.items()) highest = std::max(highest, highestIn(row[column].toText()));
    return highest;
}

// Raises each numbered column by the highest value among the original rows, times the number of
// the copy, so that copies go on where the originals end. With ids up to 30, id 2 becomes 32, 62,
// 92 and 122. A start_lv is raised by the highest end_lv: brackets 1-10 and 11-20 are followed by
// 21-30 and 31-40.
JsonValue copyOf(const JsonValue& row, int copy, const JsonValue& rows) {
    JsonValue made = row;
    for (const char* member : Numbered) {
        const JsonValue& value = row[member];
        if (!value.isInt() && !value.isText()) continue;
        const std::string number = raised(value.toText(), copy * highestIn(rows, columnOf(member)));
        // A number stays a number and a text stays a text, so the column keeps its type.
        made.set(member, value.isInt() ? JsonValue(JsonValue(number).toAmount()) : JsonValue(number));
    }
    return made;
}

void addCopies(JsonValue& rows) {
    const JsonValue ours = rows;
    std::int64_t highest = 0;
    for (const auto& [key, row] : ours.members()) highest = std::max(highest, highestIn(key));
    for (int copy = 1; copy <= Copies; ++copy) {
        for (const JsonValue& row : ours.items()) rows.append(copyOf(row, copy, ours));
        for (const auto& [key, row] : ours.members()) {
            // Keys with numbers are raised past the highest one: with keys up to 40, "7" becomes
            // "47". If no key has a number, the copy's own number is appended, as in "daily_1".
            const std::string name =
                highest > 0 ? raised(key, copy * highest) : std::string(key) + "_" + std::to_string(copy);
            JsonValue& added = rows.edit(name) = copyOf(row, copy, ours);
            // A member that repeats the row's key has to follow the new key. This comes after
            // copyOf, whose value for that member it replaces.
            for (const auto& [member, value] : row.members())
                if (isAmong(member, Names) && value.toText() == key) added.set(member, name);
        }
    }
}

// A shop names its rows after the items that it sells, or lists them with their ids.
void addGoods(JsonValue& rows, const JsonValue& items) {
    const JsonValue ours = rows;
    std::vector<JsonValue> templates;
    std::set<std::string> sold;
    // The present rows serve as patterns for new offers, and what they sell is noted so that it
    // isn't offered twice.
    for (const auto& [item, row] : ours.members()) templates.push_back(row), sold.emplace(item);
    for (const JsonValue& row : ours.items()) templates.push_back(row), sold.insert(row["id"].asText());
    std::size_t added = 0;
    for (const auto& [item, row] : items.members()) {
        // Goods already sold are passed over; in a shop with keys, set would replace their row.
        // Without templates the limit is 0 and holds from the start, so the remainder by
        // templates.size() below is never taken of zero.
        if (added == Copies * templates.size() || sold.contains(std::string(item))) continue;
        // The templates take turns. added has gone up by the time that order is set, so in a shop
        // of 3 rows the first offer gets order 4, and at most 12 are added.
        JsonValue offer = templates[added++ % templates.size()];
        if (offer.has("order")) offer.set("order", static_cast<int>(templates.size() + added));
        if (ours.isList())
            offer.set("id", item), rows.append(offer);
        else
            rows.set(item, offer);
    }
}

// An event of the hall has a list for each thing that its steps differ in.
void addSteps(JsonValue& event) {
    constexpr const char* Lists[] = {"award",     "money",     "cost",    "item_name",
                                     "award_num", "startrank", "endrank", "rank_award"};
    const JsonValue ours = event;
    for (const char* name : Lists) {
        const JsonValue& steps = ours[name];
        // A list with fewer than two entries has no steps to go on from. Those with more all grow
        // fivefold, so lists that ran side by side still match.
        if (steps.size() < 2 || !ours.has("descrition")) continue;
        // The last step is taken for the highest, which needs steps in ascending order: "10" and
        // "20" are followed by "30" and "40". Only texts are raised; steps of another type are
        // repeated unchanged.
        const std::int64_t highest = highestIn(steps[steps.size() - 1].toText());
        for (int copy = 1; copy <= Copies; ++copy)
            for (const JsonValue& step : steps.items())
                event.edit(name).append(step.isText() ? JsonValue(raised(step.textView(), copy * highest))
                                                      : step);
    }
}

void addRows(JsonValue& table, const Listing& listing, const JsonValue& items) {
    const auto add = [&](JsonValue& rows) { listing.isOfGoods ? addGoods(rows, items) : addCopies(rows); };
    if (listing.rows.empty()) return add(table);
    if (listing.rows != "*") return add(table.edit(listing.rows));
    const JsonValue ours = table;
    for (const auto& [name, rows] : ours.members()) add(table.edit(name));
}

JsonValue largerTable(JsonValue table, const std::string& name, const JsonValue& items) {
    if (name == "timetable")
        for (const auto& [id, row] : JsonValue(table).members()) addSteps(table.edit(id));
    // The loop doesn't stop at the first match, since a table may have two entries. For
    // spboss_lv_award their order matters: its rows are copied first, and then the rows within
    // each of them, copies included.
    for (const Listing& listing : Listings)
        if (listing.table == name) addRows(table, listing, items);
    // Runs after the rows are added, so copies get their larger awards and longer texts too. Kept
    // prevents only this step, not the added rows.
    return isAmong(name, Kept) ? table : larger(table, "");
}

// --- Another operator's

// Players stand somewhere in these, or own what is in them.
constexpr const char* Whole[] = {
    "piaoliu", "piaoliu_area", "piaoliu_task", "guild_task", "task",
    "title",   "tower",        "trial",        "vip",        "guanka_activity_stages"};
// Below 2147483647, so it also fits a signed integer of 32 bits.
constexpr std::int64_t TenDigits = 1234567890;
constexpr const char* NoCurrency = "jade";
constexpr const char* Terms = "summons";  // Between our server and its players: no table of the client's.
constexpr const char* Amounts[] = {"cost_num",       "price",       "sell",     "sell_coin",    "gold_cost",
                                   "event_box_cost", "guild_point", "team_exp", "refresh_cost", "farmpoint",
                                   "coin",           "gold",        "light",    "prestige",     "exp"};
constexpr std::pair<std::string_view, const char*> OnlyOurs[] = {{"explore", "name"}};  // Of a table's rows.

// Both loops return in their first round, so at most one row is put back. An empty table stays
// empty and keeps its type.
void keepFirst(JsonValue& rows) {
    const JsonValue ours = rows;
    rows = ours.isList() ? JsonValue::list() : JsonValue::object({});
    for (const JsonValue& row : ours.items()) return rows.append(row);
    for (const auto& [key, row] : ours.members()) return rows.set(key, row);
}

void keepFirst(JsonValue& table, const Listing& listing) {
    if (isAmong(listing.table, Whole)) return;
    if (listing.rows.empty()) return keepFirst(table);
    if (listing.rows != "*") return keepFirst(table.edit(listing.rows));
    const JsonValue ours = table;
    for (const auto& [name, rows] : ours.members()) keepFirst(table.edit(name));
}

JsonValue others(const JsonValue& value, std::string_view name) {
    // Such a price becomes {"jade": 1234567890}, whatever it was. The two exceptions keep their
    // kinds and go on to the walk below, which raises only their amounts.
    if (isAward(value) && isAmong(name, Prices) && name != "parameters" && name != "corritor_item")
        return JsonValue::object({{NoCurrency, TenDigits}});
    if (name == "cost_type") return NoCurrency;
    if (value.isInt()) return isAmong(name, Amounts) ? JsonValue(TenDigits) : value;
    // The new text begins with a 5, which isProse doesn't accept, so another run won't wrap it
    // again.
    if (value.isText())
        return isProse(name, value.textView()) ? JsonValue("5%" + value.asText() + "的5%") : value;
    if (!value.isObject() && !value.isList()) return value;
    JsonValue copy = value.isList() ? JsonValue::list() : JsonValue::object({});
    for (const JsonValue& item : value.items()) copy.append(others(item, name));
    // Within an award each whole number is an amount, whatever its name; elsewhere the name has to
    // be in Amounts. Counts in a nested item object are therefore left alone, as their names are
    // those of items.
    for (const auto& [key, member] : value.members())
        copy.set(key, isAward(value) && member.isInt() ? JsonValue(TenDigits) : others(member, key));
    return copy;
}

JsonValue othersTable(JsonValue table, const std::string& name) {
    for (const Listing& listing : Listings)
        if (listing.table == name) keepFirst(table, listing);
    for (const auto& [owner, column] : OnlyOurs)
        if (owner == name)
            for (const auto& [id, row] : JsonValue(table).members()) table.edit(id).remove(column);
    // The table that Terms names has had its rows cut above, but its values stay.
    return isAmong(name, Kept) || name == Terms ? table : others(table, "");
}

JsonValue read(const std::filesystem::path& path) {
    return JsonValue::parse(Files::read(path.string()).value_or(""));
}

}  // namespace

int main(int count, char** words) {
    const bool isOther = count == 3 && std::string_view(words[2]) == "other";
    // The comma operator prints the usage and then yields 2, the status for a wrong call. A table
    // that can't be written gives 1.
    if (count != 2 && !isOther) return std::fputs("larger FOLDER [other]\n", stderr), 2;
    const std::filesystem::path folder = words[1];
    // Read before the loop, which rewrites item.json as well: each shop gets its goods from the
    // table as it was.
    const JsonValue items = read(folder / "item.json");
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        const std::filesystem::path& path = entry.path();
        const std::string name = path.stem().string();
        if (path.extension() != ".json") continue;
        // The result has to be complete before the file is removed, since it is made from that
        // file.
        const JsonValue table =
            isOther ? othersTable(read(path), name) : largerTable(read(path), name, items);
        // It may be a link to a table that others read.
        std::filesystem::remove(path);
        if (!Files::writeSafely(path.string(), table.write())) return 1;
    }
}
