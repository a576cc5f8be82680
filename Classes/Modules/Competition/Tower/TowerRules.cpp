/*
 * Judges a lineup by comparing sorted lists of strings, and works out the tower's amounts with
 * plain arithmetic. Nothing here keeps state: callers hand in the table rows, lineups and awards.
 */
#include "Classes/Modules/Competition/Tower/TowerRules.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/core/Bounds.h"
#include "engine/core/Text.h"

namespace towerRules {

bool keeps(const JsonValue& rule, std::span<const Entrant> lineup) {
    constexpr std::size_t FrontRow = 3, WholeLineup = 5;
    const int type = rule["type"].toInt();
    if (type < Careers || type > Heroes) return true;

    std::vector<std::string> wanted = split(rule["icon"].textView(), ","), held;
    if (type != Heroes)
        for (std::string& value : wanted) value = std::to_string(leadingInt(value));
    // The one grade asked for is repeated five times, so an empty place or a single other grade
    // fails.
    if (type == Grade) wanted.assign(WholeLineup, std::string(wanted.empty() ? "" : wanted.front()));
    for (const Entrant& hero :
         lineup.first(std::min(lineup.size(), type == Grade ? WholeLineup : FrontRow))) {
        const int trait = type == Careers ? hero.career : type == Natures ? hero.nature : hero.grade;
        if (!hero.id.empty()) held.push_back(type == Heroes ? hero.id : std::to_string(trait));
    }
    // Each value needs a hero of its own.
    std::ranges::sort(held);
    std::ranges::sort(wanted);
    // Both lists must be sorted alike for this. Wanted 1,2 passes against held 1,2,3, but 2,2
    // fails.
    return std::ranges::includes(held, wanted);
}

// Single precision decides where this is rounded up.
Amount guildBonus(int floor, Amount stayAward) {
    // Floor 15 with a stay award of 30 gives 0.05 * 30 = 1.5, so 2.
    return std::llround(
        std::ceil(static_cast<float>(floor - 10) / 100 * static_cast<float>(std::max<Amount>(stayAward, 1))));
}

// The cast drops the fraction: 3 gives 21.6, so 21.
Amount loot(Amount lordAward) { return static_cast<Amount>(static_cast<double>(lordAward) * 7.2); }

int fatigue(const JsonValue& floorRow, int defences) {
    return boundedProduct(floorRow["debuff"].toInt(), defences);
}

}  // namespace towerRules
