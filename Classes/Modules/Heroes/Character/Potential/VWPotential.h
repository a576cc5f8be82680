#pragma once

#include "Classes/ModuleBase/WayBack.h"
#include "Classes/Modules/Heroes/Character/Potential/PotentialBars.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// A hero's potential at a glance, over its page, with the way to where it is trained.
class VWPotential : public VWidget, public PotentialBars {
public:
    static Ref<VWPotential> createFromCCB(std::string_view key, const WayBack& heroPage);

    VWPotential() : VWidget(modalDialog()) {}
    void onEnter() override;
    static const ViewBindings<VWPotential> bindings;

private:
    void onMenuGoPotential();

    Ref<Node> m_pNodeTutorial;  // The bars.
    Ref<Label> m_Potential_Num;
    Ref<UIMenuItemImage> m_pMenuItemGoPotential;
    Guide m_guide;
    std::string m_heroKey;
    WayBack m_heroPage;
};
