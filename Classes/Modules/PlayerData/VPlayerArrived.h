#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

// Says who is in the game, and lets them leave it.
class VPlayerArrived : public VScene {
public:
    static Ref<VPlayerArrived> create() { return loadView<VPlayerArrived>("player_arrived.ccbi"); }
    static const ViewBindings<VPlayerArrived> bindings;

    void onEnter() override;

private:
    void refresh();
    void onMenuLogout();

    Ref<Label> m_pLabelName;
    Ref<Label> m_pLabelServer;
    Ref<Label> m_pLabelLevel;
    Ref<Label> m_pLabelGold;
};
