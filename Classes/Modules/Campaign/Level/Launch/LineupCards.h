#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/At.h"
#include "engine/time/Action.h"

// A lineup as the page before a battle shows it, whether it is made of the player's heroes or is the trial
// arena's.
struct ShownLineup {
    struct Hero {
        std::string id;  // Empty: nobody stands there.
        int level = 0;
    };
    std::array<Hero, 5> heroes;  // By slot.
    int leader = -1;
    int strength = 0;
    bool hasCombination = false;
    std::string leaderSkill;

    static ShownLineup of(int team);               // Also of MFormation::TrialTeam.
    std::vector<std::string> frontHeroes() const;  // Their types.
};

// The row of its five cards, which fly in and out, and the leader's mark over one of the first three.
namespace LineupCards {

void fill(At card, const ShownLineup::Hero& hero);
void flyIn(Node& row, Node& marks, const ShownLineup& lineup, double delay);
void flyOut(Node& row, Node& marks);
// As everything on that page moves.
Ref<Action> slideTo(Vec2 place, double delay);

}  // namespace LineupCards
