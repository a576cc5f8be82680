#pragma once

#include <string>

#include "tools/server/fights/Fighters.h"
#include "tools/server/fights/Referee.h"
#include "tools/server/fights/Terms.h"

namespace standin {

// The four ways to fight. A room's command checks and charges, chooses the foe, and calls one of them.
// `terms` is a row as those of json/fights.json, from there or made by the room.

// --- Against another lineup of heroes (Duels.cpp). Nobody steers, so the first reply holds the outcome.
// Pays the terms' "price"; gives and tells their "award", or tells the defeat.
Verdict duel(Turn& turn, Battle_Pattern kind, const JsonValue& terms, const JsonValue& corps,
             const JsonValue& rival);

// --- Against a boss that keeps its wounds, and comes back whole once it is beaten (Raids.cpp). Nobody
// steers.
struct Raid {
    Battle_Pattern kind;
    JsonValue terms;
    std::string boss;  // Its name under "boss_wounds" in `kept`.
    JsonValue corps;
    std::string assistant;
};
struct RaidOutcome {
    JsonValue bossInfo() const { return JsonValue::object({{"hp", hp}, {"hp_max", hpMax}}); }
    int hp = 0, hpMax = 0;
    bool isWon = false;
};
// Tells the battle, but not how it ended.
RaidOutcome raid(Turn& turn, const Raid& raid);
// Also pays the price, and gives and tells the award or the defeat.
RaidOutcome raidAndTell(Turn& turn, const Raid& raid);

// --- One boss after another, each stronger than the last (Guards.cpp). A boss keeps its wounds, and the
// heroes theirs until they lose. The damage is the score.
struct Guard {
    Battle_Pattern kind;
    // Its member of `kept`: "wave" while one runs, the "corps" and "wounds" that the last one left, the
    // bosses "beaten", and all the "damage".
    const char* name;

    // `corps` enters unless the last wave has left one.
    void callBoss(Turn& turn, const JsonValue& terms, const JsonValue& corps) const;
    Verdict check(Turn& turn, const JsonValue& ultimates) const;
    bool hasLost(const Turn& turn) const;
};

// --- Waves that the player steers and the server checks one by one (Waves.cpp): the terms' "groups".
// Pays the price.
void beginWaves(Turn& turn, Battle_Pattern kind, const JsonValue& terms, const JsonValue& corps,
                const std::string& assistant);
// The ultimates stand first in the command. `lineup` is for the next wave: the player may have exchanged
// heroes since this one ended. True when the last wave is won, and the award given.
bool checkWaves(Turn& turn, Battle_Pattern kind, const JsonValue& lineup, int result);

}  // namespace standin
