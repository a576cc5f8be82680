/*
 * Writes doubles with two decimals, so 1.5 becomes 1.50, and names fighters by team and position.
 */
#include "Classes/Battle/Rules/LineWriter.h"

#include "engine/core/Text.h"

namespace rules {

std::string LineWriter::textOf(double number) { return formatPrintf("%.2f", {number}); }

std::string LineWriter::textOf(const Unit& unit) {
    return "队伍 " + textOf(unit.team) + " 武将 " + textOf(unit.pos);
}

std::string LineWriter::textOf(const Spirit& spirit) {
    return "队伍 " + textOf(spirit.team) + " 妖器 " + textOf(spirit.pos);
}

}  // namespace rules
