/*
 * Reads from the skill table which lineups earn a skill, and finds the one that a given lineup
 * earns. The constructor fills and orders both lists; the lookups leave them alone and return a
 * copy, or an empty combination if nothing fits.
 */
#include "Classes/Modules/Heroes/Skill/Combinations.h"

#include <algorithm>

#include "engine/core/Text.h"

Combinations::Combinations(const JsonValue& skills) {
    for (const auto& [id, skill] : skills.members()) {
        for (const std::string& group : split(skill["skill_condition1"].textView(), ";"))
            ofHeroes.push_back({std::string(id), split(group, ",")});
        for (const std::string& group : split(skill["skill_condition2"].textView(), ";")) {
            CombinationCareer& combination = ofCareers.emplace_back(CombinationCareer{std::string(id), {}});
            for (const std::string& career : split(group, ","))
                combination.careers.push_back(leadingInt(career));
        }
    }
    std::ranges::stable_partition(ofHeroes, [](const auto& one) { return one.heroes.size() != Places; });
}

CombinationHero Combinations::earnedBy(const std::vector<std::string>& heroIds) const {
    CombinationHero best;
    const auto isThere = [&](const std::string& id) { return std::ranges::count(heroIds, id) > 0; };
    // Only a larger combination replaces the best so far, so of two equally large ones the earlier
    // in the list wins.
    for (const CombinationHero& combination : ofHeroes)
        if (combination.heroes.size() > best.heroes.size() &&
            std::ranges::all_of(combination.heroes, isThere))
            best = combination;
    return best;
}

CombinationCareer Combinations::earnedBy(const std::vector<int>& careers) const {
    // Order doesn't matter but repeats do: {1, 1, 2} fits {1, 2, 1}, not {1, 2, 2}.
    for (const CombinationCareer& combination : ofCareers)
        if (std::ranges::is_permutation(combination.careers, careers)) return combination;
    return {};
}
