#pragma once

#include <functional>
#include <vector>

#include "Classes/Models/Element.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

class UIMenuItemImage;

// Asks the player to hand in things, each shown with what is owned and needed. The answer comes once, when
// the dialog has left.
class VWSubmitItem : public VWidget {
public:
    static Ref<VWSubmitItem> createFromCCB(std::function<void(bool handedIn)> answer,
                                           std::vector<Element> elements);

    void onEnter() override;

    VWSubmitItem();
    static const ViewBindings<VWSubmitItem> bindings;

private:
    void onMenuDeliver();
    void onMenuCancel() { exit(); }

    Ref<Node> m_pNodeTable;
    Ref<UIMenuItemImage> m_pMenuItemCancel;
    Ref<UIMenuItemImage> m_pMenuItemDeliver;
    std::vector<Element> m_elements;
    bool m_confirmed = false;
};
