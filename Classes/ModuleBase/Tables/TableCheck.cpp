#include "Classes/ModuleBase/Tables/TableCheck.h"

#include <cmath>
#include <map>

#include "engine/core/JsonValue.h"

namespace {

// All that was ever found at one place of a row. The items of a list share one place, with the empty name.
struct KindsOfPlace {
    int bits = 0;
    std::map<std::string_view, KindsOfPlace> below;

    // Null has no bit, and so fits everywhere.
    static int bitOf(const JsonValue& value) {
        // Spreadsheets write 5.0 for 5, which reads as 0 where whole numbers are wanted.
        const bool isLikeWhole = value.isDouble() && std::trunc(value.asDouble()) == value.asDouble();
        return value.isBool() | (value.isNumber() && !isLikeWhole) << 1 | value.isText() << 2 |
               value.isList() << 3 | value.isObject() << 4 | isLikeWhole << 5;
    }

    void learn(const JsonValue& value) {
        bits |= value.isDouble() ? bitOf(0) | bitOf(0.) : bitOf(value);
        for (const JsonValue& item : value.items()) below[""].learn(item);
        for (const auto& [name, member] : value.members()) below[name].learn(member);
    }

    // `path` ends at the value that doesn't fit.
    bool fits(const JsonValue& value, std::string& path) const {
        if (bits != 0 && (bitOf(value) & ~bits)) return false;
        for (const JsonValue& item : value.items())
            if (!fitsBelow("", item, path)) return false;
        for (const auto& [name, member] : value.members())
            if (!fitsBelow(name, member, path)) return false;
        return true;
    }

    bool fitsBelow(std::string_view name, const JsonValue& value, std::string& path) const {
        const auto place = below.find(name);
        if (place == below.end() || place->second.fits(value, path)) return true;
        if (!name.empty()) path.insert(0, "/" + std::string(name));
        return false;
    }
};

void forEachRow(const JsonValue& table, auto visit) {
    for (int number = 0; const JsonValue& row : table.items()) visit(std::to_string(number++), row);
    for (const auto& [id, row] : table.members()) visit(id, row);
}

}  // namespace

std::string flawOfTable(const JsonValue& table, const JsonValue& shipped) {
    KindsOfPlace rows;
    forEachRow(shipped, [&](std::string_view, const JsonValue& row) { rows.learn(row); });
    std::string flaw;
    forEachRow(table, [&](std::string_view id, const JsonValue& row) {
        if (std::string path; flaw.empty() && !rows.fits(row, path))
            flaw = std::string(id) + path + " is of a wrong kind";
    });
    return flaw;
}
