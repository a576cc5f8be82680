/*
 * A two-picture toggle that keeps no flag of its own: whether the "on" picture is visible is the
 * state. Touches and callers both go through setStatus(), which swaps the pictures and then tells
 * the listener.
 */
#include "Classes/Battle/Panels/SwitchButton.h"

#include "Classes/ModuleBase/MSound.h"

SwitchButton::SwitchButton(std::string_view offPicture, std::string_view onPicture,
                           std::function<void(bool)> changed)
    : m_off(Sprite::create(offPicture)), m_on(Sprite::create(onPicture)), m_changed(std::move(changed)) {
    // The "off" picture alone sets the size, and so the area that takes touches.
    setSize(m_off->size());
    setAnchor({0.5f, 0.5f});
    for (const Ref<Sprite>& face : {m_off, m_on}) {
        face->setPosition(size().middle());
        addChild(face);
    }
    m_on->setVisible(false);
    setTouchPriority(-1);
    setTouchEnabled(true);
}

void SwitchButton::setStatus(bool isOn) {
    m_on->setVisible(isOn);
    m_off->setVisible(!isOn);
    // Called even if the state stays the same, and after the swap, so getStatus() already gives
    // the new value. `changed` must not be empty, or std::function throws.
    m_changed(isOn);
}

void SwitchButton::setTouchEnable(bool enabled) {
    setTouchEnabled(enabled);
    for (const Ref<Sprite>& face : {m_off, m_on}) face->setShade(enabled ? Shade::Normal : Shade::Grey);
}

bool SwitchButton::touchBegan(Touch& touch) {
    if (!isVisibleInTree() || !isInside(touch)) return false;
    MSound::playSound("click.mp3");
    setStatus(!getStatus());
    return true;
}
