/*
 * Fills one row with a floor, its lord, the time held, the award and the badges. show sets each of
 * these parts from its arguments, so the same row can serve another floor later. The channel's
 * variant is the same row with its facts moved and its lord narrowed.
 */
#include "Classes/Modules/Competition/Tower/Lists/FloorRow.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/Durations.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Competition/Duels/Rival.h"
#include "Classes/Modules/Competition/Tower/MTower.h"
#include "Classes/Widgets/Players/PlayerRow.h"

namespace {

// At least one hour is named.
std::string heldSince(long since) {
    // A start that lies ahead of the server's clock counts as zero. The hours are what remains
    // after whole days, with a floor of one: 26 hours read as 1 day 2 hours, exactly 24 as 1 day 1
    // hour, and 20 minutes as 1 hour.
    const long seconds = std::max(ServerClock::durationAfter(since), 0L), days = seconds / durations::day;
    return MLanguage::getString("已驻守") +
           (days > 0 ? std::to_string(days) + MLanguage::getString("天") : "") +
           std::to_string(std::max(seconds % durations::day / durations::hour, 1L)) +
           MLanguage::getString("小时");
}

}  // namespace

const ViewBindings<FloorRow> FloorRow::bindings = {
    {"m_pNodeOwn", &FloorRow::m_pNodeOwn},       {"m_pNodeLord", &FloorRow::m_pNodeLord},
    {"m_pNodeFree", &FloorRow::m_pNodeFree},     {"m_pNodeAward", &FloorRow::m_pNodeAward},
    {"m_pNodeBadges", &FloorRow::m_pNodeBadges}, {"m_pMenuItemEnter", &FloorRow::m_pMenuItemEnter},
    {"m_pNodeLock", &FloorRow::m_pNodeLock},     {"m_pLabelFloor", &FloorRow::m_pLabelFloor},
    {"m_pLabelHeld", &FloorRow::m_pLabelHeld},   {"m_pNodeFacts", &FloorRow::m_pNodeFacts},
};

Ref<FloorRow> FloorRow::createForChannel() {
    const Ref<FloorRow> row = create();
    if (!row) return row;
    at(row->m_pNodeFacts).place({});
    row->m_pNodeLord->setSize({360, row->m_pNodeLord->size().height});
    return row;
}

void FloorRow::show(int floor, const FloorLord& lord, int standsOn) {
    const bool hasLord = !lord.uid.empty();
    const int held = MTower::get_occupy_floor();
    // A held floor wins over the one stood on: with floor 8 held and standsOn 5, only row 8 is
    // marked.
    at(m_pNodeOwn).visible(floor == (held > 0 ? held : standsOn));
    at(m_pLabelFloor).text(nameOfFloor(floor));
    at(m_pNodeFree).visible(!hasLord);
    showPlayer(at(m_pNodeLord).visible(hasLord), PlayerLine::of(lord.uid, guildNameOfPlayer(lord.uid)));
    at(m_pLabelHeld).visible(hasLord).text(heldSince(lord.since));
    showTowerAward(at(m_pNodeAward), MTower::get_lord_award_by_floor(floor));
    // The badges are absent if their view failed to load; the rest of the row still shows.
    if (m_badges) m_badges->show(floor, lord);
}
