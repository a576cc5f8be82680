#pragma once

#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/ViewBase/Pieces/SlidingBoard.h"
#include "Classes/Widgets/Heroes/VWHeroTitle.h"

class Tabs;

// The featured heroes of each summon side by side, over the city, and of the chosen one its values at their
// highest, its skills, its talents and its story.
class VPreviewDetail : public SlidingBoard {
public:
    static Ref<VPreviewDetail> createFromCCB(int index);  // In the featured list that is set.
    static Ref<VPreviewDetail> createForTower();          // One list serves all of its summons.

    void onEnter() override;

    static const ViewBindings<VPreviewDetail> bindings;

private:
    enum Topic { Skills, Talents, Story };

    void addTabs();
    void onMenuSel(MEgg::EggType kind);
    void showList();
    void fillCell(At cell, int index);
    void onMenuHeroSelect(int index);
    void refreshShow();
    void onButtonSelect(int topic);
    void onMenuBack();
    void onButtonLeft() { scroll(1); }
    void onButtonRight() { scroll(-1); }
    void scroll(int columns);

    Ref<VWHeroTitle> m_pTitle;
    Ref<VWHeroValues> m_pValues;
    Ref<Node> m_listNode, m_pNodeKinds, m_pNodeTopics, m_pNodeEntries;
    Ref<Node> m_pNodeTip1, m_pNodeTip2, m_pNodeTip3, m_pNodeTowerTip;
    Ref<Label> m_Hero_desc;

    Ref<UITable> m_table;
    Ref<Tabs> m_topics;
    MEgg::Place m_place = MEgg::Place::Hall;
    MEgg::Ids m_heroes;
    int m_index = 0;
};
