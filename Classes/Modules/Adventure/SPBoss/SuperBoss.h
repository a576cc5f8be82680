#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Bounds.h"
#include "engine/core/JsonValue.h"

// One super boss as the server last told of it. One that the pool lacks reads as empty, and is Gone.
class SuperBoss {
public:
    enum Status { Untouched, OwnFought, Helped, Calling, Killed, Escaped, Gone };
    struct Attacker {
        std::string uid;
        Amount damage = 0;
        int times = 0, combo = 0;
    };
    // Each an award, or null where the player has not earned it.
    struct KillAward {
        JsonValue drop, constant, extra, terminate;
    };

    static SuperBoss of(const std::string& id);  // Empty: the player's own.
    static SuperBoss own() { return of(""); }

    std::string id;

    Status status() const;
    std::string owner() const { return m_record["uid"].toText(); }
    bool isOwn() const;
    bool isShared() const { return m_record["is_share"].asInt() == 1; }
    std::string monster() const;
    int level() const { return m_record["boss_lv"].asInt(); }
    std::int64_t hp() const { return m_record["boss_hp"].asInt64(); }
    std::int64_t hpMax() const { return m_record["boss_maxhp"].asInt64(); }
    int SPCost() const { return isOwn() ? 30 : 15; }

    long timeOfAppearance() const { return m_record["add_time"].asTime(); }
    long timeOfExpiring() const { return m_record["expired_time"].asTime(); }
    long timeOfDeath() const { return m_record["dead_time"].asTime(); }
    long timeOfSharing() const { return m_record["share_time"].asTime(); }
    long timeOfCombo() const { return m_record["combo_time"].asTime(); }  // When the running one ends.

    int combo() const;
    std::vector<Attacker> attackers() const;  // The heaviest hitter first.
    Amount SPGain() const;                    // The player's points from it.
    JsonValue awardOfExtra() const;           // If it fell now; see chess::quickTier().
    KillAward killAward() const;
    bool hasBPAward() const;

private:
    int comboDivisor() const;
    const JsonValue& ownAttack() const;

    JsonValue m_record, m_type;
};
