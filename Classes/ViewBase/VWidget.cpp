/*
 * Takes a widget from being added, through its entry animation, to its removal and the handing
 * over of its result. addTo() settles the depth, lays the shade and adds the widget; the first
 * onEnter() settles the touch priority and starts the animation. exit() starts the way out, which
 * ends in removal, and onGone() then runs what tellWhenLeft() stored. m_exited and m_hadShade keep
 * the exit and the shade from happening twice.
 */
#include "Classes/ViewBase/VWidget.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ViewBase/Pieces/DialogShade.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/At.h"
#include "engine/Director.h"
#include "engine/input/Touch.h"
#include "engine/time/Actions.h"
#include "libs/UI/UITool.h"

namespace {
constexpr double ShadeFade = 0.2, ScaleTime = 0.2, FadeTime = 0.1, MoveTime = 0.2;
constexpr Vec2 OffStage{1280, 0};
constexpr int LeavingPriority = -10000;  // Before everybody else.

// What opens later lies in front: it will take the touches of all dialogs that are open.
int depthBefore(const Node& parent, int z) {
    for (const Ref<Node>& handler : Touches::handlers()) {
        if (!dynamic_cast<VWidget*>(handler.get()) || !handler->swallowsTouches()) continue;
        // Climbs to the direct child of `parent` that holds the handler. It ends at null for a
        // dialog that lives elsewhere, whose depth says nothing here.
        const Node* part = handler;
        while (part && part->parent() != &parent) part = part->parent();
        if (part) z = std::max(z, part->z());
    }
    return z;
}
}  // namespace

VWidget::VWidget(const Manner& manner) : m_manner(manner) {
    setTouchPriority(manner.priority);
    setSwallowsTouches(manner.swallow);
    setTouchEnabled(true);
}

void VWidget::layShade(Node& parent, int z) {
    // m_hadShade stays set after the shade has gone, so the call in onEnter() adds nothing to what
    // addTo() has laid.
    if (!m_manner.modal || m_hadShade) return;
    m_hadShade = true;
    const Ref<DialogShade> shade = make<DialogShade>(0);
    parent.addChild(shade, z);
    shade->run(act::sequence(
        {m_delay > 0 ? act::wait(m_delay) : nullptr, act::fadeTo(ShadeFade, m_manner.shadeOpacity)}));
    m_shade = shade;
}

void VWidget::addTo(Node* parent, const JsonValue& parameters, VWidgetParam placement) {
    if (!parent) return;
    setValue(parameters);
    setPosition(placement.position);
    // Must be set before the shade is laid and the widget added, since the shade, the sound and
    // the animation all read it.
    m_delay = placement.delay;
    if (m_manner.swallow) placement.zOrder = depthBefore(*parent, placement.zOrder);
    // The shade gets the same depth as the widget, so it has to be added first to lie beneath it.
    layShade(*parent, placement.zOrder);
    parent->addChild(this, placement.zOrder, placement.tag);
}

void VWidget::show(const JsonValue& parameters, VWidgetParam placement) {
    addTo(Director::instance().runningScene(), parameters, placement);
}

void VWidget::onEnter() {
    View::onEnter();
    if (!isFirstEntry()) return;
    if (m_manner.isHeard) MSound::playSound("dialogue.mp3", m_delay);
    if (m_manner.swallow) Director::instance().touches().overtake();
    // A dialog that it covers must not go on taking the touches, whatever the priorities of the two.
    const auto* covered = m_manner.swallow ? dynamic_cast<VWidget*>(viewInFront()) : nullptr;
    // With -128 here and a level of -9000 below, this widget takes -9000. One that is leaving is
    // passed over, as exit() has given it LeavingPriority for its last moments.
    if (covered && !covered->m_exited) setTouchPriority(std::min(touchPriority(), covered->touchLevel()));
    appear();
    // For a widget that was added without addTo(). It is already in its parent, so the shade needs
    // a lower depth to lie under it.
    if (parent()) layShade(*parent(), z() - 1);
}

void VWidget::appear() {
    if (m_manner.show == Animation::Scale) {
        setPlacedByAnchor(true);
        setAnchor({0.5f, 0.5f});
        // Replaces the position given to addTo(): a widget that scales stands in the middle of the
        // screen.
        setPosition(SCREEN_CENTER());
        setScale(0);
        run(act::sequence({m_delay > 0 ? act::wait(m_delay) : nullptr, act::scaleTo(ScaleTime, 1)}));
    } else if (m_manner.show == Animation::Fade) {
        UITool::setOpacityWith(this, 0);
        UITool::fadeInWith(this, FadeTime, m_delay);
    } else if (m_manner.show == Animation::Slide) {
        const Vec2 place = position();
        // Starts one stage width to the left: a place at x 0 begins at -1280.
        setPosition(place - OffStage);
        run(act::sequence({m_delay > 0 ? act::wait(m_delay) : nullptr, act::moveTo(MoveTime, place)}));
    }
}

void VWidget::onGone(Node* parent) {
    // After exit() the shade is already fading and removes itself. Here it is taken along when the
    // widget goes without exit().
    if (m_shade && !m_exited) m_shade->removeFromParent();
    View::onGone(parent);
    // Emptied before the call, so a callback that leads back here does not run twice.
    if (const auto tell = std::exchange(m_tell, nullptr)) tell();
}

void VWidget::silence(Node& node) {
    UITool::walk(node, [](Node& each) {
        if (auto* widget = dynamic_cast<VWidget*>(&each)) widget->m_tell = nullptr;
    });
}

void VWidget::liftShade() { at(m_shade).run(act::sequence({act::fadeTo(ShadeFade, 0), act::remove()})); }

void VWidget::exit() {
    if (m_exited) return;
    m_exited = true;
    setTouchPriority(LeavingPriority);
    liftShade();
    if (m_manner.hide == Animation::Scale) {
        run(act::sequence({act::scaleTo(ScaleTime, 0), act::wait(0.1), act::remove()}));
    } else if (m_manner.hide == Animation::Fade) {
        UITool::fadeOutWith(this, FadeTime);
        // The shade needs 0.2 seconds and so outlasts a fading widget by 0.1.
        run(act::sequence({act::wait(FadeTime), act::remove()}));
    } else if (m_manner.hide == Animation::Slide) {
        run(act::sequence({act::moveBy(MoveTime, OffStage * -1), act::remove()}));
    } else {
        // Waits a frame even without an animation, so the widget is not removed while the caller
        // of exit() is still at work in it.
        nextFrame("exit", [this] { removeFromParent(); });
    }
}
