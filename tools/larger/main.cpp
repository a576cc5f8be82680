#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <string>

#include "engine/core/Files.h"
#include "engine/core/JsonValue.h"

// larger FOLDER: rewrites the tables of a folder as an older and richer world would have them: more kinds in
// each award, large amounts, names and descriptions of twice the length.

namespace {

// Talks, formats, timetables, and what is looked up by its name.
constexpr const char* Kept[] = {
    "language", "hint",       "guide",         "guide_newbie", "guide_help", "error", "serif",
    "serif2",   "serif_new",  "drift_serif",   "random_name",  "timetable",  "entry", "fights",
    "stem",     "farmsource", "monster_group", "monster_list", "compose",    "forge", "gem"};
constexpr const char* Kinds[] = {"gold",   "coin",           "friendship", "farmpoint",   "guild_point",
                                 "exp",    "fetter",         "money",      "light",       "bp",
                                 "energy", "item",           "card",       "equip",       "spirit",
                                 "title",  "piaoliu_energy", "prestige",   "arena_score", "clan_exp"};
constexpr const char* Prices[] = {"corritor_item", "parameters", "cost", "cost2", "price"};

bool isAmong(std::string_view name, const auto& names) {
    return std::ranges::find(names, name) != std::end(names);
}

bool isAward(const JsonValue& value) {
    if (!value.isObject() || value.empty()) return false;
    for (const auto& [kind, amount] : value.members())
        if (!isAmong(kind, Kinds)) return false;
    return true;
}

JsonValue largerAward(const JsonValue& award) {
    JsonValue larger = JsonValue::parse(
        R"({"gold": 1200, "coin": 8000000, "friendship": 15000, "guild_point": 99999, "farmpoint": 123456})");
    for (const auto& [kind, amount] : award.members())
        larger.set(kind, kind == "coin" || kind == "exp" ? JsonValue(amount.asInt64() * 400) : amount);
    for (const char* item : {"item_1001", "item_1002"})
        if (!larger["item"].has(item)) larger.edit("item").set(item, 12);
    return larger;
}

// Neither a path, a time nor a text that is filled in.
bool isPlainText(const std::string& text) {
    return !text.empty() && static_cast<unsigned char>(text[0]) >= 0xe3 &&
           text.find_first_of("%<:;/") == text.npos;
}

JsonValue larger(const JsonValue& value, std::string_view name) {
    if (isAward(value)) return isAmong(name, Prices) ? value : largerAward(value);
    if (value.isText()) {
        const std::string text = value.asText();
        const bool grows = name.ends_with("desc") || name.ends_with("name");
        return grows && isPlainText(text) ? JsonValue(text + text) : value;
    }
    if (!value.isObject() && !value.isList()) return value;
    JsonValue copy = value.isList() ? JsonValue::list() : JsonValue::object({});
    for (const JsonValue& item : value.items()) copy.append(larger(item, name));
    for (const auto& [key, member] : value.members()) copy.set(key, larger(member, key));
    return copy;
}

}  // namespace

int main(int count, char** words) {
    if (count != 2) return std::fputs("larger FOLDER\n", stderr), 2;
    for (const auto& entry : std::filesystem::directory_iterator(words[1])) {
        const std::filesystem::path& path = entry.path();
        if (path.extension() != ".json" || isAmong(path.stem().string(), Kept)) continue;
        const JsonValue table = JsonValue::parse(Files::read(path.string()).value_or(""));
        // It may be a link to a table that others read.
        std::filesystem::remove(path);
        if (!Files::writeSafely(path.string(), larger(table, "").write())) return 1;
    }
}
