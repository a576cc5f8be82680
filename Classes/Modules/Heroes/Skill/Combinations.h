#pragma once

#include <string>
#include <vector>

#include "engine/core/JsonValue.h"

// A skill that some heroes earn by standing together in the first three places. None: `skill` is empty.
struct CombinationHero {
    std::string skill;
    std::vector<std::string> heroes;  // Type ids.
};

// The same for heroes of these careers.
struct CombinationCareer {
    std::string skill;
    std::vector<int> careers;
};

// All that the skill table offers of both.
struct Combinations {
    static constexpr std::size_t Places = 3;

    explicit Combinations(const JsonValue& skills = {});

    // Of several the one that needs the most heroes.
    CombinationHero earnedBy(const std::vector<std::string>& heroIds) const;
    CombinationCareer earnedBy(const std::vector<int>& careers) const;

    std::vector<CombinationHero> ofHeroes;  // Those of three heroes last.
    std::vector<CombinationCareer> ofCareers;
};
