#pragma once

#include "Classes/Modules/Town/Notification/Award/MAward.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// The awards that wait in the inbox. It closes as soon as any were taken.
class VWAward : public VWidget {
public:
    // `closed` hears what was taken; null when nothing was.
    static Ref<VWAward> createFromCCB(ForView<JsonValue> closed);
    static const ViewBindings<VWAward> bindings;
    VWAward()
        : VWidget({.swallow = true, .show = Animation::Scale, .hide = Animation::Fade, .modal = true}) {}

    void onLoaded();

private:
    void fill(At cell, const MAward::Line& line);
    ForView<JsonValue> closingWithIt();
    void onMenuTake(const MAward::Line& line);
    void onMenuTakeAll();

    Ref<Node> m_pNodeList;
    Ref<Node> m_pNodeEmpty;
    Ref<UIMenuItemImage> m_pMenuItemClose;
    Ref<UIMenuItemImage> m_pMenuItemTakeAll;
    std::vector<MAward::Line> m_lines;
    JsonValue m_taken;
};
