#pragma once

#include <string>
#include <vector>

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// The rules of a feature, painted on pages to scroll: whoever runs the game may replace them.
class VWRule : public VWidget {
public:
    struct Rules {
        std::string title;               // A picture's path, or else a text.
        std::vector<std::string> pages;  // Pictures' paths; they stand one below the other.
    };

    // On the parent, or else over the running page.
    static void showRule(int index, Node* parent = nullptr);
    static void showRule(const Rules& rules, Node* parent = nullptr);
    static Ref<VWRule> createFromCCB(int index);
    static Ref<VWRule> createFromCCB(const Rules& rules);

    VWRule();
    static const ViewBindings<VWRule> bindings;

private:
    void showTitle(const std::string& title);
    void showPages(const std::vector<std::string>& pages);

    Ref<Node> m_pNodeRule;
    Ref<Node> m_pNodeTitle;
    Ref<UIMenuItemImage> m_pMenuItemClose;
};
