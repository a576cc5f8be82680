#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

struct Feature;

// The bell that shows while something is in the inbox, and the way through its dialogs: the list, the awards,
// what was taken, and back while anything is left. Without "box" there is no bell: it begins with the list
// and leaves after the last dialog.
class VWNotificationBox : public VWidget {
public:
    static Ref<VWNotificationBox> createFromCCB() {
        return loadView<VWNotificationBox>("notification_box.ccbi");
    }
    static const ViewBindings<VWNotificationBox> bindings;

    void onEnter() override;

private:
    bool hasBell() const { return value()["box"].asBool(); }
    void refresh();
    void onMenuNotification();

    void showList();
    void showAwards();
    void showTaken(const JsonValue& award);
    void jumpTo(const Feature& feature);
    void showListOrFinish();
    void finish();

    Ref<Node> m_pNodeBell;
    Ref<UIMenuItemImage> m_pMenuItemNotification;
    Ref<Label> m_pLabelNotification;
};
