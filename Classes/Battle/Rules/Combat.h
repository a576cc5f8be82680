#pragma once

#include "Classes/Battle/Rules/LineWriter.h"
#include "Classes/Battle/Rules/RandomList.h"
#include "Classes/Battle/Rules/Teams.h"

namespace rules {

struct WaveSetup;

// What the rules of one wave work on: the teams, the random list, the logs, and the events that are not
// yet part of a step. The rules themselves are plain functions beside it.
class Combat {
public:
    explicit Combat(const WaveSetup& setup);

    // Notes the unit's state too, so tell after the change. The event is to be filled in at once.
    Event& tell(Event::Kind what, const Unit& unit);
    void showTip(const Unit& unit, std::string_view text) { tell(Event::Kind::Tip, unit).text = text; }
    // Its light flares up once.
    void showAtWork(const Unit& unit, std::string_view effect, std::string_view text) {
        Event& event = tell(Event::Kind::EffectAtWork, unit);
        event.buff.name = effect;
        event.text = text;
    }
    Events takeEvents() { return std::exchange(m_events, {}); }
    // Every unit's values and buffs, for the round log.
    void printInfo(const std::vector<Unit*>& units) const;

    const Battle_Pattern pattern;
    const KindRules& kind;
    Teams teams;
    RandomList random;
    const LineWriter log;
    const LineWriter roundLog;
    std::vector<Unit*> fallen;  // Died in this blow or skill; not announced yet.

private:
    std::function<std::string(const std::string&)> m_nameOfId;
    Events m_events;
};

}  // namespace rules
