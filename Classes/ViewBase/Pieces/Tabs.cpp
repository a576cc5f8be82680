/*
 * Builds one button for each name, tagged with its index, and lights the current one by its
 * picture. A tap goes through press(), which asks allows(), lights the tab and then calls
 * chosen(), where current() is already the new one. Construction doesn't call chosen().
 */
#include "Classes/ViewBase/Pieces/Tabs.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "engine/At.h"
#include "engine/scene/SceneFile.h"
#include "libs/UI/UIMenu.h"
#include "libs/UI/scrolling/UIScroll.h"

Tabs::Tabs(Form form) : m_form(std::move(form)) {
    const Ref<UIMenu> menu = UIMenu::create();
    menu->setPosition(0, 0);
    m_menu = menu;
    // Five tabs at steps of 176 need 880 and scroll in a room of 800; a column, whose step.x is 0,
    // never does.
    const bool scrolls = m_form.room > 0 && m_form.step.x * std::ssize(m_form.names) > m_form.room;
    addChild(scrolls ? scrolling(menu) : menu, 0, 0);
    for (int tab = 0; tab < std::ssize(m_form.names); ++tab) {
        const Ref<Node> button = SceneFile::load("tab");
        menu->addChild(button, 0, tab);
        at(button).place(m_form.step * tab).pressed(m_form.sound, [this, tab] { press(tab); });
        at(button, 0).text(MLanguage::getString(m_form.names[tab]));
    }
    select(m_form.current);
}

Ref<Node> Tabs::scrolling(Ref<Node> menu) const {
    const Size room{m_form.room, 76}, tab{m_form.step.x, room.height};
    const Ref<UIScroll> strip = UIScroll::create();
    strip->setSize(room);
    strip->setContainerSize({tab.width * static_cast<float>(m_form.names.size()), room.height});
    strip->setAnchor({0, 0});
    // The strip starts half a tab to the lower left and the menu half a tab inside it, which keeps
    // the first tab at this node's place.
    strip->setPosition(-tab.width / 2, -tab.height / 2);
    strip->addNode(menu);
    menu->setPosition(tab.width / 2, tab.height / 2);
    return strip;
}

void Tabs::select(int tab) {
    m_form.current = tab;
    for (int each = 0; each < std::ssize(m_form.names); ++each)
        at(buttonAt(each)).picture(each == tab ? "ui/kit/tab_on.png" : "ui/kit/tab.png");
}

void Tabs::press(int tab) {
    if (tab == current() || (m_form.allows && !m_form.allows(tab))) return;
    select(tab);
    if (m_form.chosen) m_form.chosen(tab);
}
