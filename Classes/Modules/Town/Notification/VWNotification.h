#pragma once

#include <optional>

#include "Classes/Modules/Town/Notification/MNotification.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// The list of the inbox. A tap deletes a system message; any other row closes the list and is told.
class VWNotification : public VWidget {
public:
    using Choice = std::optional<InboxRow>;

    static Ref<VWNotification> createFromCCB(ForView<Choice> closed);
    static const ViewBindings<VWNotification> bindings;
    VWNotification() : VWidget(heard(modalDialog())) {}

    void onLoaded();
    void onEnter() override;

private:
    void reload();
    void fill(At cell, const InboxRow& row);
    void onMenuSelect(const InboxRow& row);
    void closeWith(const InboxRow& row);

    Ref<Node> m_pNodeList;
    Ref<Node> m_pNodeEmpty;
    Ref<UIMenuItemImage> m_pMenuItemClose;
    Ref<UITable> m_table;
    std::vector<InboxRow> m_rows;
    Choice m_choice;
};
