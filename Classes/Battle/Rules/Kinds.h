#pragma once

// The values of these three are stored, compared and sent.
enum class Battle_Pattern {
    Campaign,
    DriftBoss,
    GuildDefend,
    Tutorial,
    Arena,
    SuperBoss,
    ChessRobber,
    ChessBoss,
    TowerBoss,
    TowerOwner,
    GuildStage,
    TrialFight,
    TrialDefend,
    TrialSuperBoss,
    GuildVersus,
};
enum class Battle_Result { Win = 1, Lose, Undecided };
enum class TeamType { Own = 1, Enemy };

constexpr TeamType getOtherTeam(TeamType team) {
    return team == TeamType::Own ? TeamType::Enemy : TeamType::Own;
}

namespace rules {

constexpr int friendPos = 6;

enum class Ultimates { Never, Ordered, OrderedOrAuto, Automatic };

// How one kind of battle differs from the others in the rules.
struct KindRules {
    Ultimates ultimates = Ultimates::Never;
    // Player against player: the enemies are heroes by key and gather energy, both team skills are
    // cast unasked, and no friend helps.
    bool isDuel = false;
    bool hasTeamSkills = false;
    // The damage done to the first enemy is the score. The enemies have no spirits.
    bool isDefend = false;
    bool showsBossRates = false;
};

const KindRules& rulesOf(Battle_Pattern kind);

}  // namespace rules
