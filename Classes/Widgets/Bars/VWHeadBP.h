#pragma once

#include "Classes/Widgets/Bars/VWPointMeter.h"

// The player's points for guild battles, the guild's common pool of them, and the button to the guard with
// the time until it begins or ends. Nothing of it is seen below the guild's gate.
class VWHeadBP : public VWPointMeter {
public:
    static Ref<VWHeadBP> createFromCCB() { return loadView<VWHeadBP>("head_bp.ccbi"); }
    static const ViewBindings<VWHeadBP> bindings;
    VWHeadBP() : VWPointMeter(Pool::BP, "战力上限恢复至%1%:") {}

    // A page that counts the points itself switches the updates off and says what to show.
    void setAutoUpdate(bool updates) { m_updatesItself = updates; }
    void updateBP(int points);  // Below 0: the player's.
    void updateBPPool();
    void setBPShow(bool shown) { at(m_pLabelPoints).parent().visible(shown); }
    void setBPPoolShow(bool shown) { at(m_pLabelBPPool).parent().visible(shown); }

    static std::string textOfCountdown(long seconds);

    void onLoaded();

private:
    void revalidate() override;
    void showEvent();
    void onMenuGuard();

    Ref<UIMenuItemImage> m_pMenuItemGuard;
    Ref<Label> m_pLabelTimer;
    Ref<Bar> m_pSpriteBPPool;
    Ref<Label> m_pLabelBPPool;
    Ref<Node> m_pSpriteTouchPublic;
    Ref<Node> m_pNodeInfoPublic;
    JsonValue m_event;     // The guard's or the war's time status.
    long m_countsTo = -1;  // The server's time at which the event begins or ends.
    bool m_updatesItself = true;
};
