#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// The rules of a feature: a page of text to scroll.
class VWRule : public VWidget {
public:
    // On the parent, or else over the running page.
    static void showRule(int index, Node* parent = nullptr);
    static Ref<VWRule> createFromCCB(int index);

    void onEnter() override;

    VWRule();
    static const ViewBindings<VWRule> bindings;

private:
    void showPage(int index);

    Ref<Node> m_pNodeRule;
    Ref<Node> m_pNodeTitle;
    Ref<UIMenuItemImage> m_pMenuItemClose;
};
