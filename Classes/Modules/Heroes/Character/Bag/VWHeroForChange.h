#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// In which lineups a hero stands, each with the way to where it can be taken out.
class VWHeroForChange : public VWidget {
public:
    static Ref<VWHeroForChange> createFromCCB(const std::string& key);

    VWHeroForChange() : VWidget(modalDialog(-130)) {}
    static const ViewBindings<VWHeroForChange> bindings;

private:
    void showTeams(const std::string& key);
    static void openLineup(int team);
    void onMenuNormal() { openLineup(m_firstNormalTeam); }
    void onMenuArena();
    void onMenuGuild();
    void onMenuTower();

    Ref<UIMenuItemImage> m_pMenuItemNormal, m_pMenuItemArena, m_pMenuItemGuild, m_pMenuItemTower;
    Ref<Label> m_pLabelFighting, m_pLabelNormalNum;
    int m_firstNormalTeam = -1;
};
