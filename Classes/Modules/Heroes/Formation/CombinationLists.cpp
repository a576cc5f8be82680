/*
 * Sorts the game's combinations into tabs by what they ask for, after putting the earned one, if
 * there is one, at the head of its tab.
 */
#include "Classes/Modules/Heroes/Formation/CombinationLists.h"

CombinationLists::CombinationLists(const Combinations& all, const CombinationHero& byHeroes,
                                   const CombinationCareer& byCareers) {
    const auto tabOf = [](const Entry& entry) {
        return entry.heroes.empty()                          ? OfCareers
               : entry.heroes.size() == Combinations::Places ? OfThreeHeroes
                                                             : OfHeroes;
    };
    // An earned combination of heroes hides one of careers.
    const Entry earned = byHeroes.skill.empty() ? Entry{byCareers.skill, byCareers.careers, {}}
                                                : Entry{byHeroes.skill, {}, byHeroes.heroes};
    if (!earned.skill.empty()) {
        earnedTab = tabOf(earned);
        tabs[earnedTab].push_back(earned);
    }
    const auto add = [&](const Entry& entry) {
        // The earned entry is in its tab already and would otherwise appear twice.
        if (entry != earned) tabs[tabOf(entry)].push_back(entry);
    };
    for (const auto& [skill, careers] : all.ofCareers) add({skill, careers, {}});
    for (const auto& [skill, heroes] : all.ofHeroes) add({skill, {}, heroes});
}
