/*
 * A payment dialog whose buttons only close it, with a centred row of the items that a purchase
 * brings.
 */
#include "Classes/Modules/Shop/PayMentVip/VWPaySelect.h"

#include "Classes/Widgets/Awards/VWElement.h"

const ViewBindings<VWPaySelect> VWPaySelect::bindings = {
    {"m_pMenuItemClose", &VWPaySelect::m_pMenuItemClose},
    {"m_pNodeItems", &VWPaySelect::m_pNodeItems},
    {"onMenuYL", &VWPaySelect::exit},
    {"onMenuZFB", &VWPaySelect::exit},
    {"onMenuClose", &VWPaySelect::exit},
};

void VWPaySelect::setDropSprites(const JsonValue& itemIds) {
    constexpr float Step = 128, Scale = 0.7f, HalfCell = 73;
    std::vector<Element> items;
    for (const JsonValue& id : itemIds.items())
        items.push_back({.type = Element::Item, .id = id.asText(), .count = 1});
    // Centres the row on the node: three items start at -201, -73 and 55, so their middles lie at
    // -128, 0 and 128.
    const float left = -Step * (static_cast<float>(items.size()) - 1) / 2 - HalfCell;
    addCells(m_pNodeItems, items, {.first = {left, -HalfCell}, .step = Step, .scale = Scale});
}
