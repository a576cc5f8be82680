#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// The rules that a lord may set on their floor. One is set on the lineup page, and cancelled here. Floor 0,
// which is none, has only the way to the lineup.
class VWTowerRuleSet : public VWidget {
public:
    static Ref<VWTowerRuleSet> createFromCCB(int floor);
    VWTowerRuleSet() : VWidget(modalDialog()) {}
    static const ViewBindings<VWTowerRuleSet> bindings;

private:
    void setTowerRule();
    void fill(At row, const std::string& rule);
    void onMenuSetRule(const std::string& rule);
    void cancelRule();
    void onMenuFormation();
    void onMenuTips() { at(m_pNodeTips).visible(m_pNodeTips && !m_pNodeTips->isVisible()); }

    Ref<Node> m_pNodeTable, m_pNodeEmpty, m_pNodeCurrent, m_pNodeRule, m_pNodeNoRule, m_pNodeTips;
    Ref<UITable> m_table;
    int m_floor = 0;
};
