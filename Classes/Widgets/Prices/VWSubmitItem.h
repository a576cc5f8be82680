#pragma once

#include <vector>

#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/ViewBase/Dialogs/VWQuestion.h"
#include "Classes/ViewBase/LoadView.h"

// Asks the player to hand in things, each shown with what is owned and needed.
class VWSubmitItem : public VWQuestion {
public:
    static Ref<VWSubmitItem> createFromCCB(Answer answer, std::vector<Element> elements);
    // Side by side around the holder's place, four in a row.
    static void listThings(Node* holder, std::vector<Element> elements);

    VWSubmitItem();
    static const ViewBindings<VWSubmitItem> bindings;

private:
    Ref<Node> m_pNodeTable;
    Ref<UIMenuItemImage> m_pMenuItemCancel;
    Ref<UIMenuItemImage> m_pMenuItemDeliver;
};
