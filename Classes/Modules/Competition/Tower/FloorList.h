#pragma once

#include <string>

#include "engine/core/JsonValue.h"

// Who holds a floor of the tower.
struct FloorLord {
    std::string uid;  // Empty: the floor is free.
    long since = 0;
    std::string rule;
    int defences = 0;
};

// Floors with their lords, by number. As the rows of a list they count down from the highest, and one that is
// missing between them is free.
class FloorList {
public:
    FloorList() = default;
    explicit FloorList(JsonValue floors);

    int count() const { return m_floors.size(); }
    int floorOfRow(int row) const { return m_top - row; }
    FloorLord lordOf(int floor) const { return lordIn(m_floors, floor); }
    static FloorLord lordIn(const JsonValue& floors, int floor);

private:
    JsonValue m_floors;
    int m_top = 0;
};
