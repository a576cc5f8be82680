/*
 * Runs the menu button with its mark, and the way back to the city. A look each second sets the
 * button and the mark from the gate and from MMenu. A shut button still takes taps, so that the
 * handlers can tell the reason.
 */
#include "Classes/Widgets/Bars/VWMenu.h"

#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/Modules/Town/Menu/MMenu.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/time/Actions.h"
#include "libs/UI/UITutorial.h"

const ViewBindings<VWMenu> VWMenu::bindings = {
    {"m_pButtonMenu", &VWMenu::m_pButtonMenu}, {"m_pMenuItemCity", &VWMenu::m_pMenuItemCity},
    {"m_pSpriteNew", &VWMenu::m_pSpriteNew},   {"onButtonMenu", &VWMenu::onButtonMenu},
    {"onMenuCity", &VWMenu::onMenuCity},
};

void VWMenu::onLoaded() {
    const auto beat = act::sequence({act::scaleTo(0.1, 1.1f), act::scaleTo(0.1, 1)});
    // One round lasts 3.4 seconds: 1 of rest, two beats of 0.2 each, and 2 more of rest.
    m_pSpriteNew->run(act::forever(act::sequence({act::wait(1), act::repeat(2, beat), act::wait(2)})));
    everySecond(*this, [this] { revalidate(); });
}

void VWMenu::setEnable(bool enabled) {
    at(m_pButtonMenu).enabled(enabled);
    // The mark depends on the button being enabled, and shouldn't lag behind until the next look.
    revalidate();
}

void VWMenu::shutCity(const std::string& reason) {
    m_whyShut = reason;
    at(m_pMenuItemCity).ready(reason.empty());
}

void VWMenu::close() {
    if (m_page) m_page->exit();
}

void VWMenu::revalidate() {
    const bool isOpen = Gates::Menu.isOpen();
    at(m_pButtonMenu).ready(isOpen);
    m_pSpriteNew->setVisible(isOpen && m_pButtonMenu->isEnabled() && MMenu::hasNew());
}

void VWMenu::onButtonMenu() {
    if (!Gates::Menu.isOpen()) return toast(Gates::Menu.prompt());
    // A page without a parent has been closed though something may still hold it, so a new one is
    // opened.
    if (!m_page || !m_page->parent()) m_page = MMenu::showPage();
}

void VWMenu::onMenuCity() {
    if (!m_whyShut.empty()) return toast(m_whyShut);
    // Before goHome(), while the page being left still stands.
    if (m_onCity) m_onCity();
    UITutorial::instance()->destroy(0.2);
    goHome();
}
