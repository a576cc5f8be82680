#pragma once

#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/ViewBase/Pieces/SlidingBoard.h"

// The event in which each summon scores: the steps with their awards to claim, the ranking, and what each
// rank will bring. Once the event is over only the last two are left.
class VWEggEvent : public SlidingBoard {
public:
    static Ref<VWEggEvent> createFromCCB(ForView<> closed);
    VWEggEvent() : SlidingBoard(-131) {}

    void onEnter() override;

    static const ViewBindings<VWEggEvent> bindings;

private:
    ForView<MEgg::Event> shower();
    void showEvent(const MEgg::Event& event);
    void showTabs();
    void showList();
    void onMenuSel(int tab);
    void onMenuGain(int stepIndex);
    void onMenuClose();

    Ref<Node> m_pNodeList, m_pNodeEmpty, m_pMenuBase;
    Ref<Label> m_pLabelRank, m_pLabelScore, m_pLabelEventTime;
    MEgg::Event m_event;
    ForView<> m_closed;
};
