/*
 * Looks up the rules of a battle kind in a constant table, with the pattern's value as the index.
 * The rows therefore have to follow the order of Battle_Pattern: a row out of place gives other
 * kinds the wrong rules without any error.
 */
#include "Classes/Battle/Rules/Kinds.h"

#include <iterator>

namespace rules {

// The result refers to static data, so Combat can keep the reference.
const KindRules& rulesOf(Battle_Pattern kind) {
    using enum Ultimates;
    static constexpr KindRules stage{.ultimates = OrderedOrAuto, .hasTeamSkills = true};
    static constexpr KindRules boss{.ultimates = Automatic};
    static constexpr KindRules superBoss{.ultimates = Automatic, .showsBossRates = true};
    static constexpr KindRules duel{.ultimates = Automatic, .isDuel = true, .hasTeamSkills = true};
    // All defaults: no ultimates, no team skills, no duel.
    static constexpr KindRules unknown;
    static constexpr KindRules kinds[] = {
        stage,  // Campaign
        boss,   // DriftBoss
        {.ultimates = OrderedOrAuto,
         .hasTeamSkills = true,
         .isDefend = true,
         .showsBossRates = true},                        // GuildDefend
        {.ultimates = Ordered, .hasTeamSkills = true},   // Tutorial
        duel,                                            // Arena
        superBoss,                                       // SuperBoss
        duel,                                            // ChessRobber
        boss,                                            // ChessBoss
        stage,                                           // TowerBoss
        duel,                                            // TowerOwner
        stage,                                           // GuildStage
        duel,                                            // TrialFight
        {.ultimates = OrderedOrAuto, .isDefend = true},  // TrialDefend
        superBoss,                                       // TrialSuperBoss
        duel,                                            // GuildVersus
    };
    // A negative value becomes a huge index, so the one comparison below catches values off either
    // end.
    const auto index = static_cast<std::size_t>(kind);
    return index < std::size(kinds) ? kinds[index] : unknown;
}

}  // namespace rules
