/*
 * Declares the settings dialog that loadView builds from "sound.ccbi", with its handlers and
 * nodes. Music and effects share flip and keep their state in two bools of the dialog, while a
 * reminder goes by the name of its setting. Each of these five switches has an Off and an On node
 * and a menu item of its own.
 */
#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// The settings. Music and effects change when the player confirms; the reminders, which belong to the device,
// at once.
class VWSound : public VWidget {
public:
    static Ref<VWSound> createFromCCB() { return loadView<VWSound>("sound.ccbi"); }
    static const ViewBindings<VWSound> bindings;
    VWSound() : VWidget(modalDialog()) {}

    void onLoaded();

private:
    void showSwitches();
    // Takes the member itself by reference, so a tap changes the dialog's own bool and one method
    // can serve both music and effects.
    void flip(bool& choice);
    void flipReminder(const char* setting);

    void onMenuBGM() { flip(m_hasMusic); }
    void onMenuEffect() { flip(m_hasEffects); }
    void onMenuNoon();
    void onMenuNight();
    void onMenuWar();
    void onMenuOK();
    void onMenuRaiders();
    void onShareFB();
    void onShareTW();
    void onSendBug();
    void onLoginOut();

    Ref<Node> m_pNodeBGMOff, m_pNodeBGMOn, m_pNodeEffectOff, m_pNodeEffectOn;
    Ref<Node> m_pNodeNoonOff, m_pNodeNoonOn, m_pNodeNightOff, m_pNodeNightOn, m_pNodeWarOff, m_pNodeWarOn;
    Ref<UIMenuItemImage> m_pMenuItemBGM, m_pMenuItemEffect;
    Ref<UIMenuItemImage> m_pMenuItemNoon, m_pMenuItemNight, m_pMenuItemWar;
    Ref<UIMenuItemImage> m_pUIMenuItemRaiders, m_pSendBug, m_MenuShareFB, m_MenuShareTW, m_pLoginOutMenu;
    Ref<UIMenuItemImage> m_pMenuItemOK;
    bool m_hasMusic = false;
    bool m_hasEffects = false;
};
