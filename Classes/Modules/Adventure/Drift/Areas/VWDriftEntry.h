#pragma once

#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/Pieces/SlidingBoard.h"

// On the ship: the ways to drift, to the special areas and to the dice board, with the stores and rules of
// the last two while these are open. During the lesson of drift only its own button answers.
class VWDriftEntry : public SlidingBoard {
public:
    static Ref<VWDriftEntry> createFromCCB() { return loadView<VWDriftEntry>("drift_entry.ccbi"); }
    static const ViewBindings<VWDriftEntry> bindings;
    VWDriftEntry() : SlidingBoard(-129) {}

    void onEnter() override;
    void exit() override;

private:
    void revalidate();
    bool isFree() const;
    void enterDrift(bool special);
    void onMenuDrift() { enterDrift(false); }
    void onMenuSP();
    void onMenuSPExchange();
    void onMenuChess();
    void onMenuChessExchange();
    void onMenuRule();
    void onMenuRuleChess();
    void onMenuClose();

    Ref<Node> m_pNodeSP, m_pNodeChess, m_pNodeGreeting;
    Ref<Sprite> m_pSpriteKeeper, m_pSpriteLight;
    Ref<UIMenuItemImage> m_pMenuItemDrift, m_pMenuItemSP, m_pMenuItemRule, m_pMenuItemSPExchange,
        m_pMenuItemChessExchange;
    Ref<Label> m_pLabelRemain;
    Guide m_guide;
};
