#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"
#include "libs/UI/scrolling/UISelector.h"

// A panel from the left with a wheel of names. A tap beside the panel takes the name on the line; the answer
// comes as soon as the panel begins to leave. Toolbox.h has the short way: select().
class VWSelector : public VWidget {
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
    Ref<Node> makeRow(int row);

    Ref<Node> m_pNodeSelector;
    Ref<Node> m_pNodeOK;
    Ref<UISelector> m_selector;
    Choice m_choice;
};
