#pragma once

#include <span>
#include <vector>

#include "Classes/Battle/Rules/Unit.h"

namespace rules {

// The units of one wave, placed from the fight reply. They stay where they are, dead or alive.
// The friend belongs to no team: nobody aims at it, and it keeps no side in the fight.
class Teams {
public:
    enum class Values { Live, AtLoad };

    Teams(const JsonValue& data, const KindRules& kind);

    std::vector<Unit>& all() { return m_units; }
    std::span<Unit> bothTeams() { return std::span(m_units).first(m_ownCount + m_enemyCount); }
    std::span<Unit> of(TeamType team);

    // Each is null when there is none. Only the first finds the friend.
    Unit* getTeamHero(TeamType team, int pos);
    Unit* getHero(TeamType team, int pos);
    Unit* getFriendHero() { return m_units.size() > bothTeams().size() ? &m_units.back() : nullptr; }
    Unit* getNormalTargetHero(const Unit& actor);

    int getDeadManCount(TeamType team);
    bool isAnyoneAlive(TeamType team) { return getFirstAlive(team); }
    int getEnemyLostHp();
    // Units, spirits and the friend by position, for the formula script.
    JsonValue getDocument(TeamType team, Values values);
    // The one value that changes among those at load too.
    void setHpMax(Unit& unit, int hpMax);

private:
    Unit& place(TeamType team, int pos, const JsonValue& record);
    Unit* getFirstAlive(TeamType team);
    Unit* getMinHpHero(TeamType team);

    std::vector<Unit> m_units;
    std::size_t m_ownCount = 0;
    std::size_t m_enemyCount = 0;
    // Kept, for the script's host is quick with what it has seen before.
    JsonValue m_ownAtLoad, m_enemyAtLoad;
};

// How the script names a fighter: a spirit's position stands behind a 1.
inline std::string documentKey(const Unit& unit) { return std::to_string(unit.pos); }
inline std::string documentKey(const Spirit& spirit) { return "1" + std::to_string(spirit.pos); }

}  // namespace rules
