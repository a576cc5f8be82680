/*
 * Connects touches and the frame timer to two axes. A touch stops them and then drags them;
 * lifting it leads to letGo() or tapped(), and go() starts the timer that advances the axes until
 * both rest and settled() is called. After each step place() lets the subclass move the content.
 */
#include "libs/UI/scrolling/ScrollPane.h"

#include "engine/Director.h"

namespace {
constexpr const char* Glide = "glide";
double now() { return Director::instance().scheduler().now(); }
}  // namespace

ScrollPane::ScrollPane(Size size, ScrollAxis::Rules rules)
    : m_x(rules), m_y(rules), m_window(make<ClipRect>()), m_content(make<Node>()) {
    m_window->addChild(m_content);
    addChild(m_window);
    ScrollPane::setSize(size);
    setTouchPriority(-128);
    setTouchEnabled(true);
}

void ScrollPane::addTo(Node* holder, Vec2 corner) {
    setPlacedByAnchor(true);
    setAnchor({0, 0});
    setPosition(corner);
    if (holder) holder->addChild(this);
}

void ScrollPane::setSize(Size size) {
    Layer::setSize(size);
    m_window->setSize(size);
}

void ScrollPane::onEnter() {
    Layer::onEnter();
    // Whoever was taken away while moving has lost its timers.
    if (m_x.isMoving() || m_y.isMoving())
        go(m_forced);
    else
        m_forced = false;
}

void ScrollPane::onExit() {
    Layer::onExit();
    // A finger still down counts as lifted here. A drag lets go, so that the axes are in motion
    // and onEnter() can resume them.
    if (std::exchange(m_finger, std::nullopt) && std::exchange(m_dragged, false)) letGo();
}

void ScrollPane::stopScrolling() {
    stopTimer(Glide);
    m_forced = false;
    m_x.stop();
    m_y.stop();
}

void ScrollPane::go(bool byProgram) {
    m_forced = byProgram;
    // Without its finger the touch still going on is ignored by touchMoved() and touchEnded(), and
    // can't disturb the move.
    if (byProgram) m_finger.reset(), m_dragged = false;
    everyFrame(Glide, [this](double seconds) { advance(seconds); });
}

void ScrollPane::advance(double seconds) {
    // What place() or settled() sets off in a subclass may drop the last other reference to this
    // pane.
    const Ref<Node> keep(this);
    m_x.advance(seconds);
    m_y.advance(seconds);
    place();
    if (m_x.isMoving() || m_y.isMoving()) return;
    // Timer and m_forced are cleared before settled(), so that a new go() from there is not
    // undone.
    stopTimer(Glide);
    settled(std::exchange(m_forced, false));
}

bool ScrollPane::touchBegan(Touch& touch) {
    if (m_forced || !isVisibleInTree() || !isInside(touch)) return false;
    // Has to be read before stopScrolling() ends the motion. A finger that lands during another's
    // drag counts as catching it too.
    m_caught = m_dragged || m_x.isMoving() || m_y.isMoving();
    m_dragged = false;
    m_finger = touch.finger();  // Of several fingers the latest one leads.
    stopScrolling();
    m_x.hold(now());
    m_y.hold(now());
    return true;
}

void ScrollPane::touchMoved(Touch& touch) {
    if (touch.finger() != m_finger || !isVisibleInTree()) return;
    if (!m_dragged && touch.place().distance(touch.start()) <= m_slack) {
        // A drag of nothing keeps the axes' clock running, so the time spent within the slack
        // doesn't flatten the speed of the drag that follows.
        m_x.drag(0, now());
        m_y.drag(0, now());
        return;
    }
    m_dragged = true;
    const Ref<Node> keep(this);
    drag(fromWorld(touch.place()) - fromWorld(touch.previous()), now());
    place();
    dragged();
}

void ScrollPane::touchEnded(Touch& touch) {
    if (touch.finger() != m_finger) return;
    // Cleared first: in letGo() and tapped() isHeld() is already false.
    m_finger.reset();
    m_x.letGo(now(), touch.seconds());
    m_y.letGo(now(), touch.seconds());
    const Ref<Node> keep(this);
    if (std::exchange(m_dragged, false))
        letGo();
    else
        tapped(touch);
}

void ScrollPane::drag(Vec2 way, double time) {
    // With m_sense at -1 a finger going 10 to the left adds 10 to the position, which brings in
    // later content from the right.
    if (m_scrollsX) m_x.drag(way.x * m_sense, time);
    if (m_scrollsY) m_y.drag(way.y, time);
}

void ScrollPane::letGo() {
    if (m_scrollsX) m_x.coast();
    if (m_scrollsY) m_y.coast();
    go();
}

void ScrollPane::tapped(Touch&) {
    if (m_caught) letGo();
}
