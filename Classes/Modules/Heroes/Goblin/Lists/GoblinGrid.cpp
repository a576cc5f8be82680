/*
 * Fills a grid with the player's spirits under the current filter and order. list() alone changes
 * m_keys, and fill() and the derived pages look a cell up there by its index, so the keys and the
 * cells stay in step.
 */
#include "Classes/Modules/Heroes/Goblin/Lists/GoblinGrid.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Widgets/Spirits/VWGoblin.h"

ChoiceGrid::Form GoblinGrid::formOf(const Names& names) {
    return {.title = names.title,
            .ground = "spirits",
            .emptyPicture = "spirits",
            .emptyText = "没有这样的妖器，炼成的妖器会来到这里",
            .cellFile = names.cellFile,
            .filter = {.key = names.filterKey, .names = namesOf(MGoblin::FilterCount, MGoblin::nameOfFilter)},
            .order = {.key = names.orderKey, .names = namesOf(MGoblin::OrderCount, MGoblin::nameOfOrder)},
            .music = Music::Spirits};
}

int GoblinGrid::list() {
    m_keys = MGoblin::myGoblins(filter(), order());
    // Counted before the empty key goes in front: with 5 spirits the label says 5 while the grid
    // gets 6 cells.
    showCount(MLanguage::getString("持有: ") + std::to_string(m_keys.size()));
    if (offersTakingOff()) m_keys.insert(m_keys.begin(), "");
    return static_cast<int>(m_keys.size());
}

void GoblinGrid::fill(At cell, int index) {
    enum { Card, TakeOff };
    const std::string& key = m_keys[index];
    // The empty key shows the take-off face instead of the card, and the card is then left as it
    // was.
    auto* card = cell.onlyChild(key.empty() ? TakeOff : Card).child(Card).as<VWGoblin>();
    if (card && !key.empty()) card->setGoblin(key);
}
