/*
 * Ties a press to a panel: its beginning lifts the panel from its home to the running scene, its
 * end fades the panel out and then puts it back. The panel's parent tells which of the two holds
 * it. A press that lasts half a second counts as reading, and from then on the buttons below are
 * kept out of it.
 */
#include "libs/UI/UITouchTips.h"

#include "engine/Director.h"
#include "engine/input/Menu.h"
#include "libs/UI/UITool.h"

namespace {

constexpr const char *TipsTimer = "tips", *ReadingTimer = "reading";
constexpr double Reading = 0.5;

// A button below hears of a tap, but not of a finger that has stayed to read.
void releaseButtonsBelow(const Node& tips) {
    Touches& touches = Director::instance().touches();
    for (const Weak<Node>& taker : touches.takersWith(tips))
        if (dynamic_cast<Menu*>(taker.get()) || dynamic_cast<MenuItem*>(taker.get()))
            touches.cancelFor(*taker);
}

}  // namespace

UITouchTips::UITouchTips(Ref<Node> picture, Ref<Node> panel, TipsManner manner)
    : UITouchableItem(picture), m_panel(panel), m_manner(std::move(manner)) {
    // A finger that goes on to scroll ends the press, and that hides the panel.
    ignoreDragging(false);
    setEvents({.began = [this](UITouchableItem&) { show(); },
               .tapped =
                   [this](UITouchableItem&) {
                       if (m_manner.tapped) m_manner.tapped();
                   },
               .ended = [this](UITouchableItem&) { hide(); }});
    if (!panel) return;
    if (!panel->parent()) addChild(panel);
    // Read only after addChild(), which gives a loose panel its home.
    m_home = panel->parent();
    m_place = panel->position();
    panel->setVisible(false);
    UITool::setOpacityWith(panel, 0);
}

void UITouchTips::onExit() {
    // Ends a press that is still held, and its hide() merely starts a fade; restore() then cuts
    // that short.
    UITouchableItem::onExit();
    restore();  // Or the panel would stay on the page alone.
}

void UITouchTips::show() {
    Node* page = Director::instance().runningScene();
    if (!m_panel || !m_home || !page || (m_manner.isWanted && !m_manner.isWanted())) return;
    // The panel may still be fading from the last press, with its return already set.
    m_panel->stopTimer(TipsTimer);
    if (m_panel->parent() == m_home) {
        const Vec2 place = page->fromWorld(m_home->toWorld(m_place));
        m_panel->setPosition(m_manner.place ? m_manner.place(place) : place);
        page->addChild(m_panel, m_manner.z);
    }
    m_panel->setVisible(true);
    UITool::stopAllActionsWith(m_panel);
    UITool::fadeInWith(m_panel, m_manner.fade);
    once(Reading, ReadingTimer, [this] {
        releaseButtonsBelow(*this);
        setBlockTouching(true);  // Nor does a second finger press them.
    });
}

void UITouchTips::hide() {
    // A finger lifted before the half second is up leaves the buttons below their tap.
    stopTimer(ReadingTimer);
    setBlockTouching(false);
    if (!m_panel || m_panel->parent() == m_home) return;
    UITool::stopAllActionsWith(m_panel);
    UITool::fadeOutWith(m_panel, m_manner.fade);
    m_panel->once(m_manner.fade, TipsTimer, [this] { restore(); });
}

void UITouchTips::restore() {
    if (!m_panel || m_panel->parent() == m_home) return;
    m_panel->stopTimer(TipsTimer);
    if (!m_home) return m_panel->removeFromParent();
    m_panel->setPosition(m_place);
    m_panel->setVisible(false);
    m_home->addChild(m_panel);
}
