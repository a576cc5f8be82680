#pragma once

#include "Classes/Modules/Heroes/Character/Detail/VHeroSheet.h"
#include "Classes/Modules/Heroes/Character/Potential/PotentialBars.h"
#include "Classes/ViewBase/VWidget.h"

// A hero from the rankings, whoever owns it, with what it wears; only to look at.
class VHeroBest : public VHeroSheet {
public:
    static Ref<VHeroBest> createFromCCB(const JsonValue& info, const std::string& key);
    static const ViewBindings<VHeroBest> bindings;

private:
    void showEquipment(const JsonValue& pieces);
    void showSpirit(const JsonValue& spirit);
    void onMenuSkill();
    void onMenuPotential();

    Ref<Node> m_Hero_EquipBack, m_pNodeGoblin, m_pMenuItemPotential;
    JsonValue m_hero;  // Its record.
};

// That hero's potential.
class VWPotentialHeroBest : public VWidget, public PotentialBars {
public:
    static Ref<VWPotentialHeroBest> createFromCCB(const JsonValue& hero);
    VWPotentialHeroBest() : VWidget(modalDialog()) {}
    static const ViewBindings<VWPotentialHeroBest> bindings;
};
