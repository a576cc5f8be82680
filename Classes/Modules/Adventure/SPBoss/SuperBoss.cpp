/*
 * Works out the state, combo and awards of one super boss from its record in the pool and the row
 * of its type. of() binds both, and the rest is computed anew at each call. Status and combo also
 * depend on the server clock, so they can change while the record stays the same. The kill awards
 * build on the status and on the player's own entry among the attackers.
 */
#include "Classes/Modules/Adventure/SPBoss/SuperBoss.h"

#include <algorithm>

#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Adventure/Chess/ChessRules.h"
#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "engine/core/Bounds.h"

namespace {

// Rounds up, so a part merely begun counts: with parts of 2500, 5000 gives 2 and 5001 gives 3. A
// part of 0 or less gives 0 instead of a division by zero.
Amount partsBegun(Amount amount, int part) { return part > 0 ? amount / part + (amount % part > 0) : 0; }

}  // namespace

SuperBoss SuperBoss::of(const std::string& id) {
    SuperBoss boss;
    boss.id = id.empty() ? MSPBoss::idOfBoss() : id;
    boss.m_record = MSPBoss::recordOfBoss(boss.id);
    // The type is found through the record, which therefore has to be set first.
    boss.m_type = MSPBoss::bossTypes()[boss.m_record["boss_type"].toText()];
    return boss;
}

SuperBoss::Status SuperBoss::status() const {
    const bool isKilled = m_record["status"].asInt() == 1,
               hasEscaped = ServerClock::nowTime() >= timeOfExpiring();
    const bool isReported = MSPBoss::isReported(id);
    // An own boss is gone once it is no longer reported. Another's is gone if it is not shared, or
    // if it is over and the player has no report of it.
    if (isOwn() ? !isReported : !isShared() || (!isReported && (isKilled || hasEscaped))) return Gone;
    // Killed is tested before escaped, since a dead boss passes its time of expiring too.
    if (isKilled) return Killed;
    if (hasEscaped) return Escaped;
    if (m_record["user"].empty()) return Untouched;
    if (isOwn()) return OwnFought;
    return ownAttack().isNull() ? Calling : Helped;
}

bool SuperBoss::isOwn() const { return !m_record.isNull() && owner() == MPlayerData::UID(); }

std::string SuperBoss::monster() const { return MMonster::bossOfSPInGroup(m_type["monster"].textView()); }

int SuperBoss::comboDivisor() const {
    constexpr int Usual = 2500;
    return m_type["combo_divisor"].asInt() > 0 ? m_type["combo_divisor"].asInt() : Usual;
}

// The result refers into the record held here, so it must not outlive this object.
const JsonValue& SuperBoss::ownAttack() const {
    for (const JsonValue& attack : m_record["user"].items())
        if (attack["uid"].toText() == MPlayerData::UID()) return attack;
    return Module::JSON_NULL;
}

int SuperBoss::combo() const {
    // The stored count may outlast its run, so the time decides first.
    if (ServerClock::nowTime() >= timeOfCombo()) return 0;
    return bounded(partsBegun(m_record["combo"].asAmount(), comboDivisor()));
}

// What is left over of one attacker's damage counts towards the next one's hits, and the last gets one more.
std::vector<SuperBoss::Attacker> SuperBoss::attackers() const {
    std::vector<Attacker> all;
    for (const JsonValue& attack : m_record["user"].items())
        all.push_back({attack["uid"].toText(), attack["fight_hp"].asAmount(), attack["fight_num"].asInt()});
    // The carrying below depends on the order, so sorting comes first; equal damage keeps the
    // record's order.
    std::ranges::stable_sort(all, std::greater(), &Attacker::damage);
    Amount carried = 0;
    for (Attacker& attacker : all) {
        // With a divisor of 2500, damages of 6000 and 3000 give 2 with 1000 carried, then 4000 /
        // 2500 = 1, which the last step raises to 2.
        attacker.combo = bounded((carried + attacker.damage) / comboDivisor());
        carried = (carried + attacker.damage) % comboDivisor();
    }
    if (!all.empty()) ++all.back().combo;
    return all;
}

Amount SuperBoss::SPGain() const {
    return partsBegun(ownAttack()["fight_hp"].asAmount(), m_type["attack_cov"].asInt());
}

JsonValue SuperBoss::awardOfExtra() const {
    return chess::quickTier(m_type["quick_award"], "money",
                            bounded(ServerClock::durationAfter(timeOfAppearance())));
}

SuperBoss::KillAward SuperBoss::killAward() const {
    // Until the boss is killed all four awards stay null, so hasBPAward() is false as well.
    if (status() != Killed) return {};
    KillAward award{.drop = m_record["award"]};
    if (isOwn()) award.constant = MSPBoss::awardOfLevel(level(), m_record["boss_type"].toText());
    // Here a limit that is met to the second counts.
    const JsonValue tier =
        chess::quickTier(m_type["quick_award"], "money", bounded(timeOfDeath() - timeOfAppearance() - 1));
    if (tier["remain"].asInt() > 0) award.extra = JsonValue::object({{"money", tier["award"]}});
    if (ownAttack()["last_fight"].asInt() == 1) award.terminate = m_type["last_award"];
    return award;
}

bool SuperBoss::hasBPAward() const {
    const KillAward award = killAward();
    // The extra award is not asked, as killAward() puts nothing but "money" into it.
    return award.drop.has("bp") || award.constant.has("bp") || award.terminate.has("bp");
}
