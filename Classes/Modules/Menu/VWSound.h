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
    void onMenuOK();
    void onMenuRaiders();
    void onShareFB();
    void onShareTW();
    void onSendBug();
    void onLoginOut();

    Ref<UIMenuItemImage> m_pMenuItemBGM, m_pMenuItemEffect;
    Ref<UIMenuItemImage> m_pMenuItemNoon, m_pMenuItemNight, m_pMenuItemWar;
    Ref<UIMenuItemImage> m_pMenuItemOK;
    bool m_hasMusic = false;
    bool m_hasEffects = false;
};
