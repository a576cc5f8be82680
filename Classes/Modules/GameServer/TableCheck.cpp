/*
 * Checks a table against the shipped one by the kinds of its values. The first walk gathers for
 * each column the kinds that occur in any shipped row; the second looks for a value outside them
 * and keeps the first it meets.
 */
#include "Classes/Modules/GameServer/TableCheck.h"

#include <map>

#include "engine/core/JsonValue.h"

namespace {

// A bit for each kind; null has none, and so fits everywhere.
int kindBitOf(const JsonValue& value) {
    // A number gives 2 and a text 4, so a column that holds both gathers 6.
    return value.isBool() | value.isNumber() << 1 | value.isText() << 2 | value.isList() << 3 | value.isObject() << 4;
}

// Each row, under the empty name, and each of its columns.
void walkTable(const JsonValue& table, auto visit) {
    const auto visitRow = [&](const JsonValue& row) {
        visit("", row);
        for (const auto& [column, value] : row.members()) visit(column, value);
    };
    for (const JsonValue& row : table.items()) visitRow(row);
    for (const auto& [id, row] : table.members()) visitRow(row);
}

}  // namespace

std::string flawOfTable(const JsonValue& table, const JsonValue& shipped) {
    std::map<std::string_view, int> kinds;
    walkTable(shipped, [&](std::string_view column, const JsonValue& value) { kinds[column] |= kindBitOf(value); });

    std::string flaw;
    walkTable(table, [&](std::string_view column, const JsonValue& value) {
        const auto known = kinds.find(column);
        // Columns that the shipped table lacks, or knows only as null, pass. A text where only
        // numbers are known gives 4 & ~2 = 4, a flaw.
        if (!flaw.empty() || known == kinds.end() || known->second == 0 || !(kindBitOf(value) & ~known->second)) return;
        flaw = (column.empty() ? "a row" : "the column " + std::string(column)) + " is of another kind";
    });
    return flaw;
}
