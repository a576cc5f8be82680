#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

// Where arena score is spent: four goods that are always there, and six that rotate and sell once each.
class VArenaChange : public VScene {
public:
    static Ref<VArenaChange> createFromCCB() { return loadView<VArenaChange>("bettle_arena_jfdh"); }
    static const ViewBindings<VArenaChange> bindings;

    void onEnter() override;

private:
    void ask();
    void loadShopData();
    bool isShelfDue() const;
    void onMenuRefresh();
    void onMenuBack();

    Ref<Label> m_Player_Score, m_pRefreshTime;
    Ref<Node> m_pNodeEmpty, m_pNodeLeft, m_pNodeRight, m_pPrice;
    bool m_knowsShop = false;
};
