#pragma once

#include "Classes/ModuleBase/ForView.h"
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
    void fill(At cell, int index);
    ForView<JsonValue> closingWithIt();
    void onMenuTake(int index);
    void onMenuTakeAll();

    Ref<Node> m_pNodeList;
    Ref<Node> m_pNodeEmpty;
    Ref<UIMenuItemImage> m_pMenuItemClose;
    Ref<UIMenuItemImage> m_pMenuItemTakeAll;
    JsonValue m_taken;
};
