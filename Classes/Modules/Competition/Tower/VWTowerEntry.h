#pragma once

#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/Pieces/SlidingBoard.h"

// The hub of all competitions, over the city: doors to the arena, the tower, its summons and the rankings.
class VWTowerEntry : public SlidingBoard {
public:
    static Ref<VWTowerEntry> createFromCCB() { return loadView<VWTowerEntry>("tower_entry"); }
    VWTowerEntry() : SlidingBoard(-129) {}
    static const ViewBindings<VWTowerEntry> bindings;

    void onEnter() override;

private:
    void onSlidIn() override;
    void onMenuDrift();
    void onMenuSP();
    void onMenuSPExchange();
    void onMenuChess();
    void onMenuRule();

    Ref<Node> m_pMenuItemDrift, m_pMenuItemSP, m_pMenuItemSPExchange, m_pNodeGreeting;
    Guide m_guide;
};
