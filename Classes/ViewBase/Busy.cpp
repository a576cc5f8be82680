#include "Classes/ViewBase/Busy.h"

#include "Classes/ModuleBase/Session.h"
#include "engine/Actions.h"
#include "engine/Director.h"
#include "engine/Sprite.h"

namespace {

struct Overlays : Module {
    Ref<Connecting> connecting = make<Connecting>();
    Ref<Loading> loading = make<Loading>();
};

}  // namespace

BusyOverlay::BusyOverlay(int priority) : m_animation(Sprite::create("ui/common/loading.png")) {
    setSize(Director::DesignSize);
    m_animation->setPosition(size().middle());
    m_animation->run(act::forever(act::rotateBy(0.5, 360)));
    addChild(m_animation);
    setTouchPriority(priority);
    setSwallowsTouches(true);
    setTouchEnabled(true);
}

Connecting* Connecting::instance() { return Session::manager<Overlays>()->connecting; }
Loading* Loading::instance() { return Session::manager<Overlays>()->loading; }

void Connecting::show(bool visible) {
    Connecting& overlay = *instance();
    if (overlay.isVisible() == visible) return;
    overlay.setVisible(visible);
    overlay.animation().setVisible(false);
    overlay.stopTimer("patience");
    if (visible) overlay.once(1, "patience", [] { instance()->animation().setVisible(true); });
}

void Loading::show(bool visible, bool animated) {
    Loading& overlay = *instance();
    if (overlay.isVisible() == visible) return;
    overlay.setVisible(visible);
    overlay.animation().setVisible(animated);
}
