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
    // Whoever closes it, a lesson that begins under it say: the battle goes on.
    void exit() override;
    void touchEnded(Touch&) override { exit(); }
    void touchCancelled(Touch&) override {}

private:
    void onExitBattle() { closeWith(BattleEvent::Exit); }
    void onSkipBattle() { closeWith(BattleEvent::Skip); }
    void closeWith(const BattleNews<>& wish);

    Ref<UIMenuItemImage> m_resumeMenu, m_exitMenu, m_skipMenu;
};
