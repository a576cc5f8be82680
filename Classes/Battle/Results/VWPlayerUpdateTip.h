#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// What a new level has brought: up to four lines slide in at the upper left, and a tap on one explains it.
// Touches beside its panel pass on.
class VWPlayerUpdateTip : public VWidget {
public:
    static Ref<VWPlayerUpdateTip> createFromCCB() {
        return loadView<VWPlayerUpdateTip>("InfoUpdateTips.ccbi");
    }
    static const ViewBindings<VWPlayerUpdateTip> bindings;
    VWPlayerUpdateTip() : VWidget({.swallow = true, .priority = -1}) {}

    void onLoaded();
    bool touchBegan(Touch& touch) override { return m_pNodePannel->isInside(touch); }
    bool stopsTouchAt(Vec2 inWorld) const override { return m_pNodePannel->isInside(inWorld); }

private:
    Ref<Node> m_pNodePannel;
};
