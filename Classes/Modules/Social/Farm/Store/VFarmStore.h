#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

class VWidget;

// The farm's shop: each offer can be bought once, until the list is renewed.
class VFarmStore : public VScene {
public:
    static Ref<VFarmStore> createFromCCB() { return loadView<VFarmStore>("farm_store.ccbi"); }
    static const ViewBindings<VFarmStore> bindings;

    void onEnter() override;
    std::string music() const override { return "farm.mp3"; }

private:
    void revalidate();
    void showPurse(double seconds);
    void fill(At cell, int index);
    void offer(int index);
    void onMenuBack();

    Ref<Node> m_pSpriteGround, m_pNodeTable;
    Ref<Label> m_pLabelCoin, m_pLabelFarmPoint, m_pLabelCountdown;
    Ref<UITable> m_table;
    Weak<VWidget> m_exchange;
    long m_renewsAt = 0;  // Of the list that is shown.
};
