#pragma once

#include "Classes/Battle/Scene/BattleEvent.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// The battle rests for as long as this is open. It offers to go on, to leave, and to skip a drift boss; a
// touch beside its buttons goes on.
class BattlePauseDialog : public VWidget {
public:
    static Ref<BattlePauseDialog> createDialog() {
        return loadView<BattlePauseDialog>("battle_pause_dialog.ccbi");
    }
    static const ViewBindings<BattlePauseDialog> bindings;

    BattlePauseDialog() : VWidget(modalDialog(-130)) {}

    void onLoaded();

    void onEnter() override;
    void touchEnded(Touch&) override { onResumeBattle(); }
    void touchCancelled(Touch&) override {}

private:
    void onResumeBattle() { close({BattleEvent::Resume}); }
    void onExitBattle() { close({BattleEvent::Exit}); }
    void onSkipBattle() { close({BattleEvent::Skip, BattleEvent::Resume}); }
    void close(std::initializer_list<BattleNews<>> wishes);

    Ref<UIMenuItemImage> m_resumeMenu, m_exitMenu, m_skipMenu;
};
