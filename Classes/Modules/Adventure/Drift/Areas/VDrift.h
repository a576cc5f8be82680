#pragma once

#include "Classes/Modules/Adventure/Drift/Areas/AreaPieces.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/VScene.h"
#include "Classes/Widgets/Adventure/Music.h"

class VWButton;
class VWDriftHead;

// The open areas side by side: the ordinary ones, or with "SP" the special ones and their event. "area" is
// chosen unless one is being explored, and blinks with "mark".
class VDrift : public VScene {
public:
    static Ref<VDrift> createFromCCB() { return loadView<VDrift>("drift.ccbi"); }
    static const ViewBindings<VDrift> bindings;
    VDrift();
    ~VDrift() override;

    void onEnter() override;

private:
    std::string music() const override { return Music::Drift; }
    bool isSpecial() const { return value()["SP"].asBool(); }
    void showEvent();
    void fill(At cell, int index);
    void select(int index);
    void showDrops(const std::vector<Element>& drops);
    void teach();
    void onMenuSelect(int index);
    void onMenuAccept();
    void onButtonLeft();
    void onButtonRight();
    void onMenuAward();
    void onMenuSPExchange();
    void onMenuBack();

    Ref<VWDriftHead> m_pWDriftHead;
    Ref<Node> m_pNodeTable, m_pNodeInfo, m_pNodeDrop, m_pNodeSPDrop, m_pNodeSPDate, m_pNodeSPInfo,
        m_pNodeSPDouble, m_pNodeChosen, m_pNodeMore;
    Ref<Sprite> m_pSpriteChoice;
    Ref<Label> m_pLabelTitle, m_pLabelName, m_pLabelDesc, m_pLabelSPDate;
    Ref<UIMenuItemImage> m_pMenuItemDrift, m_pMenuItemSPExchange, m_pButtonLeft, m_pButtonRight;
    Ref<UITable> m_table;
    Weak<VWButton> m_glow;
    std::vector<std::string> m_areas;
    int m_selected = -1;
    Guide m_guide;
};
