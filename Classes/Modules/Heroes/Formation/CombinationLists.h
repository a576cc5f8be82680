#pragma once

#include <array>

#include "Classes/Modules/Heroes/Skill/Combinations.h"

// All combinations of the game, sorted into the tabs of their page. The one that a lineup has earned stands
// first in its tab; one of heroes goes before one of careers.
struct CombinationLists {
    enum Tab : int { NoTab = -1, OfCareers, OfHeroes, OfThreeHeroes, TabCount };
    struct Entry {
        std::string skill;
        std::vector<int> careers;
        std::vector<std::string> heroes;
        bool operator==(const Entry&) const = default;
    };

    CombinationLists() = default;
    CombinationLists(const Combinations& all, const CombinationHero& byHeroes,
                     const CombinationCareer& byCareers);

    bool isEarned(int tab, int row) const { return tab == earnedTab && row == 0; }

    std::array<std::vector<Entry>, TabCount> tabs;
    Tab earnedTab = NoTab;
};
