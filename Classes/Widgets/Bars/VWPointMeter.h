#pragma once

#include "Classes/Modules/Player/PlayerData/PointPool.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// A pool's points as a bar and as figures, anew each second. While it is held a panel says when they grow
// back and when a raised maximum ends. It stands on its middle.
class VWPointMeter : public VWidget {
public:
    static const ViewBindings<VWPointMeter> bindings;

    void onLoaded();

protected:
    // `endOfBonus` says to what the maximum returns: "…%1%:".
    VWPointMeter(Pool pool, const char* endOfBonus) : m_pool(pool), m_endOfBonus(endOfBonus) {}

    virtual void revalidate();
    void showPoints(int points, double glide);
    void showPanel();
    double glide() const { return isOnStage() ? 0.2 : 0; }

    // Each meter's scene file has its own names for these.
    Ref<Bar> m_pBar;
    Ref<Label> m_pLabelPoints;
    Ref<Node> m_pNodeTouch;

private:
    Pool m_pool;
    const char* m_endOfBonus;
    Ref<Node> m_pNodeInfo;
    Ref<NineSlice> m_pScale9SpriteBg;
    Ref<Label> m_pLabelNext, m_pLabelAll, m_pLabelInterval;  // Not of a pool that doesn't grow.
    Ref<Label> m_pLabelMax, m_pLabelMaxRemain;
    Size m_panelSize;
};

// Stamina, which stages cost.
class VWHeadAP : public VWPointMeter {
public:
    static Ref<VWHeadAP> createFromCCB() { return loadView<VWHeadAP>("head_ap.ccbi"); }
    static const ViewBindings<VWHeadAP> bindings;
    VWHeadAP() : VWPointMeter(Pool::AP, "体力上限恢复至%1%:") {}
};

// Energy for the drift.
class VWHeadDP : public VWPointMeter {
public:
    static Ref<VWHeadDP> createFromCCB() { return loadView<VWHeadDP>("head_dp.ccbi"); }
    static const ViewBindings<VWHeadDP> bindings;
    VWHeadDP() : VWPointMeter(Pool::DP, "精力上限恢复至%1%:") {}
};
