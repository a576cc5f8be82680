#pragma once

#include "Classes/Battle/Scene/BattleEvent.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// The battle rests for as long as this is open. It offers to go on, to leave, and to skip a drift boss; a
// touch beside it goes on.
class BattlePauseDialog : public VWidget {
public:
    static Ref<BattlePauseDialog> createDialog() {
        return loadView<BattlePauseDialog>("battle_pause_dialog.ccbi");
    }
    static const ViewBindings<BattlePauseDialog> bindings;

    BattlePauseDialog() : VWidget(modalDialog(-130)) {}

    void onEnter() override;
    void touchEnded(Touch& touch) override;
    void touchCancelled(Touch&) override {}

private:
    void onResumeBattle() { close({BattleEvent::Resume}); }
    void onExitBattle() { close({BattleEvent::Exit}); }
    void onSkipBattle() { close({BattleEvent::Skip, BattleEvent::Resume}); }
    void close(std::initializer_list<BattleNews<>> wishes);

    Ref<Node> m_pNodeBox;
    Ref<UIMenuItemImage> m_skipMenu;
    Ref<Label> m_pLabelHint;
};
