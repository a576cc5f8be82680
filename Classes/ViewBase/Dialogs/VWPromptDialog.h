#pragma once

#include <functional>
#include <string>

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// Tells something with a title, above everything on the page; it goes at once, after `confirmed`.
// No page leads here.
class VWPromptDialog : public VWidget {
public:
    static Ref<VWPromptDialog> createFromCCB(const std::string& title, const std::string& body,
                                             const std::string& ok = {});

    void setConfirmCallback(std::function<void()> confirmed) { m_confirmed = std::move(confirmed); }
    void show();

    VWPromptDialog();
    static const ViewBindings<VWPromptDialog> bindings;

private:
    void onMenuOK();

    Ref<Label> m_pLabelTitle;
    Ref<Label> m_pLabelBody;
    Ref<Node> m_pNodeOK;
    Ref<UIMenuItemImage> m_pMenuItemOK;
    std::function<void()> m_confirmed;
};
