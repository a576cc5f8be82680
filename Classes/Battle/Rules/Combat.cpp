/*
 * Sets up what the rules of one wave work on, then gathers the events that they tell. Each event
 * carries the unit's state at the moment of telling, so the order of tell calls is the order of
 * the story.
 */
#include "Classes/Battle/Rules/Combat.h"

#include "Classes/Battle/Rules/Battle.h"

namespace rules {

// Members are built in the order of their declaration in the class: teams reads kind, so kind has
// to stay declared before it.
Combat::Combat(const WaveSetup& setup)
    : pattern(setup.kind),
      kind(rulesOf(setup.kind)),
      teams(setup.data, kind),
      random(setup.data["rand_list"]),
      log(setup.recordBattle),
      roundLog(setup.recordBattleRound),
      m_nameOfId(setup.nameOfId) {}

Event& Combat::tell(Event::Kind what, const Unit& unit) {
    Event& event = m_events.emplace_back();
    event.kind = what;
    event.unit = unit.index;
    event.after = unit.state();
    return event;
}

void Combat::printInfo(const std::vector<Unit*>& units) const {
    // The writer would drop the lines by itself, but the name lookups would still run.
    if (!roundLog.isOn()) return;
    for (const Unit* unit : units) {
        roundLog("Team = ", unit->team, "\tTeamPos = ", unit->pos,
                 "\tname = ", m_nameOfId ? m_nameOfId(unit->sid) : unit->sid, "\thp = ", unit->hp,
                 "\tenery = ", unit->energy, "\tattack = ", unit->stats[Attack],
                 "\ndefense = ", unit->stats[Defense], "\tmEvasion = ", unit->stats[Evasion],
                 "\tmLucky = ", unit->stats[Lucky], "\tmVelocity = ", unit->stats[Velocity],
                 "\tmStyle = ", unit->style, "\tmOccupation = ", unit->occupation);
        for (const Buffer& buffer : unit->buffers)
            roundLog(" BUFF 名称 = ", buffer.name, " \t持续回合 = ", buffer.round, "\t 数值 = ", buffer.value,
                     "\n");
    }
}

}  // namespace rules
