/*
 * Turns a touch on a card into a drag. touchBegan() claims the finger and starts a short timer;
 * the timer or a long enough move calls carryTo(), which makes the copy once and then just moves
 * it. Release, cancellation and leaving the scene all end in letGo(), but a release alone reports
 * a drop, and only if something was carried.
 */
#include "Classes/Battle/Panels/Heroes/PortraitDrag.h"

#include "Classes/Battle/Field/BattleManager.h"
#include "engine/Director.h"
#include "engine/input/Touch.h"
#include "libs/UI/UIMenu.h"

PortraitDrag::PortraitDrag(Sprite& portrait, std::function<void(Vec2)> dropped)
    : m_portrait(portrait), m_dropped(std::move(dropped)) {
    keepRealTime();  // How long a hold is doesn't depend on the battle's speed.
    setTouchPriority(1);
    setTouchEnabled(true);
}

void PortraitDrag::onExit() {
    letGo();
    Node::onExit();
}

bool PortraitDrag::touchBegan(Touch& touch) {
    const BattleManager& battle = theBattle();
    const bool isResting =
        battle.getStatus() == FightStatus::Waiting && battle.kind().ending == BattleKind::Ending::Waves;
    // A second finger is refused while one is held, as there is a single copy to carry.
    if (m_isHeld || !isResting || !isVisibleInTree() || !isInside(touch)) return false;
    // The touch is kept, not its place, so the copy appears where the finger is after the 0.25
    // seconds.
    once(0.25, "lift", [this, finger = Ref<Touch>(&touch)] { carryTo(finger->place()); });
    return m_isHeld = true;
}

void PortraitDrag::touchMoved(Touch& touch) {
    if (m_carried || touch.place().distance(touch.start()) > UIMenu::DragDistance) carryTo(touch.place());
}

void PortraitDrag::touchEnded(Touch& touch) {
    // Read before letGo(), which clears it. The copy is gone and the portrait restored before the
    // listener changes the team.
    const bool wasCarried = m_carried;
    letGo();
    if (wasCarried) m_dropped(touch.place());
}

void PortraitDrag::carryTo(Vec2 finger) {
    constexpr int UnderToasts = -1;
    Node& overlay = *Director::instance().overlay();
    if (!m_carried) {
        m_carried = make<Sprite>(m_portrait.picture());
        m_carried->setScale(m_portrait.scaleX() * 1.2f);
        overlay.addChild(m_carried, UnderToasts);
        m_portrait.setOpacity(90);
    }
    m_carried->setPosition(overlay.fromWorld(finger));
}

// May be called at any time, also with nothing held. Without stopTimer() a quick tap would still
// lift a copy after the finger had gone.
void PortraitDrag::letGo() {
    m_isHeld = false;
    stopTimer("lift");
    m_portrait.setOpacity(255);
    if (m_carried) std::exchange(m_carried, nullptr)->removeFromParent();
}
