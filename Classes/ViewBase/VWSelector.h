#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"
#include "libs/UI/UISelector.h"

// A panel from the left with a wheel of names. A tap beside the panel takes the name on the line; the answer
// comes as soon as the panel begins to leave. Toolbox.h has the short way: select().
class VWSelector : public VWidget, public UISelectorDelegate {
public:
    struct Choice {
        std::vector<std::string> names;
        int current = 0;
        std::function<Ref<Node>(int row)> picture;  // Beside the name; may be null.
        std::function<void(int row)> chosen;
    };

    static Ref<VWSelector> createFromCCB(Choice choice);

    void select(int row);

    void onEnter() override;
    void exit() override;
    bool touchBegan(Touch&) override { return isVisible(); }
    void touchEnded(Touch& touch) override;

    VWSelector();
    static const ViewBindings<VWSelector> bindings;

private:
    int UISelector_numberOfCells(UISelector*) override { return static_cast<int>(m_choice.names.size()); }
    float UISelector_heigthOfCell(UISelector*) override;
    Ref<UISelectorCell> UISelector_cellForRow(UISelector*, int row) override;
    void UISelector_selectingProgress(UISelector*, UISelectorCell* cell, float progress, bool) override;
    void UISelector_didSelectCellAtRow(UISelector*, int row) override { m_choice.current = row; }

    Ref<Node> m_pNodeSelector;
    Ref<Node> m_pNodeOK;
    Ref<UISelector> m_selector;
    Choice m_choice;
};
