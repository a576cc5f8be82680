/*
 * Works out lent equipment and lineup changes from plain values, without touching any stored
 * state.
 */
#include "Classes/Modules/Competition/TrialArena/TrialRules.h"

#include <algorithm>

namespace trialRules {

std::array<int, 3> equipmentOf(int career) {
    constexpr std::array<int, 3> ByCareer[] = {
        {}, {12500, 4500, 5400}, {8000, 6400, 2800}, {8000, 6400, 2800}, {8200, 6000, 3000}};
    // Careers outside 1 to 4 fall back to entry 0, all zeros.
    return ByCareer[career > 0 && career < std::ssize(ByCareer) ? career : 0];
}

Lineup placed(Lineup lineup, int slot, const std::string& hero) {
    auto& heroes = lineup.heroes;
    const auto isSlot = [&](int index) { return index >= 0 && index < std::ssize(heroes); };
    if (!isSlot(slot)) return lineup;
    // Putting A into slot 1 of A, B gives B, A. A hero new to the lineup simply replaces B.
    if (const auto old = std::ranges::find(heroes, hero); !hero.empty() && old != heroes.end())
        *old = heroes[slot];
    heroes[slot] = hero;
    const auto first = std::ranges::find_if_not(heroes, &std::string::empty);
    // Without any hero the leader stays as it was.
    if (first != heroes.end() && (!isSlot(lineup.leader) || heroes[lineup.leader].empty()))
        lineup.leader = static_cast<int>(first - heroes.begin());
    return lineup;
}

}  // namespace trialRules
