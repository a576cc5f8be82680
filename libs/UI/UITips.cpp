/*
 * Moves a panel between its home and the running scene, and fades it on the way. The panel's
 * parent is the state: while that is the home, hide() and restore() do nothing. set() has to come
 * first, as it notes the home and the place there.
 */
#include "libs/UI/UITips.h"

#include "engine/Director.h"
#include "libs/UI/UITool.h"

namespace {
constexpr const char* TipsTimer = "tips";
}

void UITips::set(Node* panel, Manner manner) {
    m_panel = panel;
    m_manner = std::move(manner);
    if (!panel) return;
    m_home = panel->parent();
    m_place = panel->position();
    panel->setVisible(false);
    UITool::setOpacityWith(panel, 0);
}

void UITips::show() {
    Node* page = Director::instance().runningScene();
    if (!m_panel || !m_home || !page) return;
    // An earlier hide() may still be fading; its timer would take the panel home in the middle of
    // this showing.
    m_panel->stopTimer(TipsTimer);
    if (m_panel->parent() == m_home) {
        const Vec2 place = page->fromWorld(m_home->toWorld(m_place));
        m_panel->setPosition(m_manner.place ? m_manner.place(place) : place);
        page->addChild(m_panel, m_manner.z);
    }
    m_panel->setVisible(true);
    UITool::stopAllActionsWith(m_panel);
    UITool::fadeInWith(m_panel, m_manner.fade);
}

void UITips::hide() {
    if (!m_panel || m_panel->parent() == m_home) return;
    UITool::stopAllActionsWith(m_panel);
    UITool::fadeOutWith(m_panel, m_manner.fade);
    m_panel->once(m_manner.fade, TipsTimer, [this] { restore(); });
}

void UITips::restore() {
    if (!m_panel || m_panel->parent() == m_home) return;
    m_panel->stopTimer(TipsTimer);
    // The home is gone, so the panel can only leave the page.
    if (!m_home) return m_panel->removeFromParent();
    m_panel->setPosition(m_place);
    m_panel->setVisible(false);
    m_home->addChild(m_panel);
}
