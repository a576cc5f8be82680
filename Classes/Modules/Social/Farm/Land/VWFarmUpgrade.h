/*
 * Declares a dialog loaded from farm_upgrade.ccbi that keeps one gathering area of the farm as its
 * current choice.
 */
#pragma once

#include "Classes/Modules/Social/Farm/MFarm.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

class UISelector;

// The three areas on a carousel, and what the next level of the chosen one needs.
class VWFarmUpgrade : public VWidget {
public:
    static Ref<VWFarmUpgrade> createFromCCB() { return loadView<VWFarmUpgrade>("farm_upgrade.ccbi"); }
    static const ViewBindings<VWFarmUpgrade> bindings;

    VWFarmUpgrade();
    ~VWFarmUpgrade() override;
    void onEnter() override;

private:
    void showArea();
    void onMenuUp();
    void onMenuDown();
    void onMenuUpgrade();

    // Mountain is also the first entry of MFarm::Areas, so the view starts at the head of the
    // order in which areas are offered.
    MFarm::Area m_area = MFarm::Mountain;
    Ref<UISelector> m_selector;
    Ref<Node> m_pNodeSelector, m_pSpriteUp, m_pSpriteDown, m_pMenuItemUpgrade, m_pLabelTopLevel;
    Ref<Label> m_pLabelDesc, m_pLabelYield, m_pLabelLevel, m_pLabelRequest, m_pLabelFarmPoint, m_pLabelLimit;
};
