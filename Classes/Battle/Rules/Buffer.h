#pragma once

#include <string>

#include "engine/core/JsonValue.h"

namespace rules {

// A unit's place in Battle::units().
using UnitIndex = int;
constexpr UnitIndex nobody = -1;

// An effect on a unit: timed, or a gift attribute, which has no rounds and stays for the wave.
struct Buffer {
    static Buffer createBuffer(std::string_view name, const JsonValue& record);

    // Effects that share a tag share their art's place on the unit.
    int getBufTag() const;
    bool operator==(const Buffer&) const = default;

    std::string name;
    std::string effectType;  // Its row in the table of buff art: "frozen", "burn", or the name.
    int value = 0;
    int round = 0;  // Rounds left after this one.
    bool isHelpful = false;
    UnitIndex giver = nobody;  // Of a zombie.
};

// Adds to a stat while its owner's health is low.
struct PassvieBuffer {
    static PassvieBuffer createBuf(std::string_view name, const JsonValue& record);

    int getValue(double hpPercent) const;

    std::string name;
    int value = 0;
    int passiveType = 0;
    int passiveValue = 0;
};

}  // namespace rules
