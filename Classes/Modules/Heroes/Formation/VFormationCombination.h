#pragma once

#include "Classes/Modules/Heroes/Formation/CombinationLists.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/VScene.h"
#include "Classes/Widgets/Bars/VWMenu.h"

// Every combination skill, and which of them a lineup has earned. Its parameter is the team, as a bare
// number.
class VFormationCombination : public VScene {
public:
    static Ref<VFormationCombination> createFromCCB() {
        return loadView<VFormationCombination>("formation_combination.ccbi");
    }
    static const ViewBindings<VFormationCombination> bindings;

    void onEnter() override;

private:
    void showTab(int tab);
    Ref<UITable> makeTable(int tab);
    void fill(At cell, int tab, int row) const;
    void teach();
    void onMenuBack();

    Ref<Sprite> m_pSpriteBg;
    Ref<Label> m_pLabelTitle;
    Ref<Node> m_pNodeTab, m_pNodeTable;
    Ref<VWMenu> m_pWMenu;
    CombinationLists m_lists;
    std::array<Ref<UITable>, CombinationLists::TabCount> m_tables;  // Each is made when it is first shown.
    Guide m_guide;
};
