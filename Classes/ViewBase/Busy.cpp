/*
 * Blocks touches while the game waits, with one overlay for pending answers and one for page
 * changes. Both are held by a single session module, and show() acts on that shared pair. Each
 * show() returns early when the visibility stays as it is, so the steps after that run on a change
 * only.
 */
#include "Classes/ViewBase/Busy.h"

#include "Classes/ModuleBase/Session.h"
#include "engine/Director.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"

namespace {

struct Overlays : Module {
    Ref<Connecting> connecting = make<Connecting>();
    Ref<Loading> loading = make<Loading>();
};

}  // namespace

BusyOverlay::BusyOverlay(int priority) : m_animation(make<Node>()) {
    setSize(Director::DesignSize);
    addChild(m_animation);
    if (const auto turning = CCHierarchiesSprite::create("download/animates/common/", "loding_1")) {
        turning->setPosition(size().middle());
        m_animation->addChild(turning);
        m_turning = turning;
    }
    setTouchPriority(priority);
    setSwallowsTouches(true);
    setTouchEnabled(true);
}

// A new login takes it off the stage, which ends all that ran on it.
void BusyOverlay::onEnter() {
    Node::onEnter();
    // Without the animation the overlay still takes touches, but has no picture to play.
    if (m_turning) m_turning->play("run", {.loops = true});
}

Connecting* Connecting::instance() { return Session::manager<Overlays>()->connecting; }
Loading* Loading::instance() { return Session::manager<Overlays>()->loading; }

void Connecting::show(bool isAsked, Whom whom) {
    Connecting& overlay = *instance();
    // One bit per party, not a count. Server and UserCenter together give 1 | 2 = 3; when the
    // server has answered, 3 & ~1 = 2 keeps the overlay up. Two requests to the same party end
    // with its first answer.
    overlay.m_asked = isAsked ? overlay.m_asked | whom : overlay.m_asked & ~whom;
    const bool visible = overlay.m_asked != 0;
    if (overlay.isVisible() == visible) return;
    overlay.setVisible(visible);
    if (visible) Director::instance().touches().overtake();
    overlay.animation().setVisible(false);
    // Stopped on hiding too, or a timer left from an earlier wait could show the picture too soon
    // in the next.
    overlay.stopTimer("patience");
    if (visible) overlay.once(1, "patience", [] { instance()->animation().setVisible(true); });
}

void Loading::show(bool visible, bool animated) {
    Loading& overlay = *instance();
    // A different `animated` alone changes nothing while the overlay is already up.
    if (overlay.isVisible() == visible) return;
    overlay.setVisible(visible);
    if (visible) Director::instance().touches().overtake();
    overlay.animation().setVisible(animated);
}
