#pragma once

#include <array>
#include <string>

// What client and server both know of the trial arena's lineup.
namespace trialRules {

constexpr int GuardTrial = 99;  // Any other "type" of json/trial.json is a kind of super boss.

// Hit points, attack and defense of the equipment that every hero of this career is lent.
std::array<int, 3> equipmentOf(int career);

struct Lineup {
    std::array<std::string, 5> heroes;  // Their types; empty: nobody.
    int leader = 0;                     // A slot.
    bool operator==(const Lineup&) const = default;
};
// A hero who stands elsewhere changes places with the one in the slot; the empty id clears it. A leader's
// slot that ends up empty hands the lead to the first hero.
Lineup placed(Lineup lineup, int slot, const std::string& hero);

}  // namespace trialRules
