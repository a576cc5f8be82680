#pragma once

#include <vector>

#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// The chances of one kind of summon, grade by grade, and whom it can give.
class VWProbability : public VWidget {
public:
    static Ref<VWProbability> createFromCCB(const MEgg::Rates& rates);
    VWProbability() : VWidget(modalDialog(-129)) {}

    static const ViewBindings<VWProbability> bindings;

private:
    // A grade's heading, or some of its heroes.
    struct Line {
        int grade = 0;
        MEgg::Ids heroes;
    };

    void showRates(const MEgg::Rates& rates);
    void fillLine(At cell, const Line& line) const;
    void onMenuPay();

    Ref<Node> m_pNodeList;
    MEgg::Rates m_rates;
    std::vector<Line> m_lines;
};
