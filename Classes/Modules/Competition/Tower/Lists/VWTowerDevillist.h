#pragma once

#include "Classes/Modules/Competition/Tower/FloorList.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// The tower's ranking: the lords of its top floors, and of those around the player.
class VWTowerDevillist : public VWidget {
public:
    static Ref<VWTowerDevillist> createFromCCB() { return loadView<VWTowerDevillist>("tower_devillist"); }
    VWTowerDevillist() : VWidget(modalDialog()) {}
    static const ViewBindings<VWTowerDevillist> bindings;

    void onEnter() override;

private:
    void showTab(int tab);

    Ref<Node> m_pNodeTabs, m_pNodeTable, m_pNodeEmpty;
    Ref<UITable> m_table;
    std::array<FloorList, 2> m_lists;  // By tab.
    int m_tab = 0;
    bool m_isListed = false;
};
