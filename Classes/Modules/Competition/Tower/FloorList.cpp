/*
 * Keeps floors as JSON keyed by their number and notes the highest, from which the rows count
 * down.
 */
#include "Classes/Modules/Competition/Tower/FloorList.h"

#include <algorithm>

#include "engine/core/Text.h"

FloorList::FloorList(JsonValue floors) : m_floors(std::move(floors)) {
    // Compared as numbers: "9" and "10" give 10, where text order would give 9.
    for (const auto& [floor, lord] : m_floors.members()) m_top = std::max(m_top, leadingInt(floor));
}

FloorLord FloorList::lordIn(const JsonValue& floors, int floor) {
    const JsonValue& lord = floors[std::to_string(floor)];
    return {lord["_id"].toText(), lord["occupy_time"].asTime(), lord["occupy_rule"].toText(),
            lord["def_times"].asInt()};
}
