#pragma once

#include "Classes/Modules/Competition/Tower/FloorBadges.h"

// A floor in the tower's ranking or its channel: its lord, for how long, and what it pays.
class FloorRow : public Node {
public:
    static constexpr Size CellSize{1080, 124};

    static Ref<FloorRow> create() { return loadView<FloorRow>("tower_floor_cell"); }
    static Ref<FloorRow> createForChannel();
    static const ViewBindings<FloorRow> bindings;

    void onLoaded() { m_badges = FloorBadges::createOn(m_pNodeBadges, true); }
    // The player's own floor is marked; while they hold none, the one on which they stand.
    void show(int floor, const FloorLord& lord, int standsOn = 0);
    // For the channel; both are hidden at first.
    At button() const { return m_pMenuItemEnter.get(); }
    At lock() const { return m_pNodeLock.get(); }

private:
    Ref<Node> m_pNodeOwn, m_pNodeLord, m_pNodeFree, m_pNodeAward, m_pNodeBadges, m_pMenuItemEnter,
        m_pNodeLock, m_pNodeFacts;
    Ref<Label> m_pLabelFloor, m_pLabelHeld;
    Ref<FloorBadges> m_badges;
};
