/*
 * Keeps a content's position and two scroll axes in step. When the program changes a size or
 * position, measure() derives the axes from the content; when a drag or glide changes the axes,
 * place() derives the content's position from them. Timed scrolls go through moveTo(), which may
 * first wait on a named timer.
 */
#include "libs/UI/scrolling/UIScroll.h"

#include <limits>

#include "engine/Director.h"

namespace {
constexpr double FlickSpeed = 600 + 0.01;  // Of the finger, by a clock that rounds.
constexpr double FlickWay = 30;
constexpr double FlickSeconds = 0.2;
constexpr const char* Waiting = "waiting";  // For a move that no touch may disturb.
}  // namespace

UIScroll::UIScroll()
    : ScrollPane({}, {.resistance = 1, .reach = 0, .fastestThrow = std::numeric_limits<double>::infinity()}) {
    setPlacedByAnchor(true);
    setTouchPriority(0);
    UIScroll::setSize(Director::DesignSize);
}

void UIScroll::setSize(Size size) {
    ScrollPane::setSize(size);
    measure();
}

void UIScroll::setContainerSize(Size size) {
    content().setSize(size);
    measure();
}

void UIScroll::setContainerPosition(Vec2 place) {
    content().setPosition(place);
    measure();
}

Vec2 UIScroll::hidden() const {
    // Negative where the content is smaller than the window.
    return {content().size().width - size().width, content().size().height - size().height};
}

// The axes count from the left and from the top. A content smaller than the window has one place: to the
// right and at the top.
void UIScroll::measure() {
    const Vec2 more = hidden();
    // A content 300 wide in a window of 400 gives -100 for both ends, so it rests at x 100,
    // against the right edge. At 1000 wide the ends are 0 and 600.
    m_x.setEnds(more.x < 0 ? more.x : 0, more.x);
    m_y.setEnds(0, more.y);
    m_x.setPosition(-content().position().x);
    // With 600 hidden, a content at y -600 shows its top and gives 0; at y 0 it shows its foot and
    // gives 600.
    m_y.setPosition(content().position().y + more.y);
}

void UIScroll::place() {
    content().setPosition(-static_cast<float>(m_x.position()),
                          static_cast<float>(m_y.position()) - hidden().y);
}

void UIScroll::drag(Vec2 way, double now) { ScrollPane::drag({way.x * m_factor.x, way.y * m_factor.y}, now); }

void UIScroll::letGo() {
    const auto flick = [](ScrollAxis& axis, double factor) {
        // drag() has scaled the way, so the limit is scaled too: with a factor of 0.5 a finger at
        // 800 gives 400, which passes the limit of about 300 and adds a glide of 15.
        if (std::abs(axis.speed()) <= FlickSpeed * factor) return;
        axis.moveTo(axis.within(axis.position() + std::copysign(FlickWay * factor, axis.speed())),
                    FlickSeconds);
    };
    if (m_scrollsX) flick(m_x, m_factor.x);
    if (m_scrollsY) flick(m_y, m_factor.y);
    go();
}

float UIScroll::getScrollProgressX() const {
    return m_x.last() > 0 ? static_cast<float>(m_x.position() / m_x.last()) : 0;
}

float UIScroll::getScrollProgressY() const {
    return m_y.last() > 0 ? static_cast<float>(m_y.position() / m_y.last()) : 0;
}

void UIScroll::setScrollProgressX(float progress) {
    if (m_scrollsX)
        setContainerPosition({-hidden().x * std::clamp(progress, 0.f, 1.f), content().position().y});
}

void UIScroll::setScrollProgressY(float progress) {
    // Counted from the top: with 600 hidden, 0.25 gives y -450, which measure() reads back as 150.
    if (m_scrollsY)
        setContainerPosition({content().position().x, hidden().y * (std::clamp(progress, 0.f, 1.f) - 1)});
}

bool UIScroll::isBusy() const {
    // The delay counts as busy too, so a touch can't slip in before the glide begins.
    return isForced() || Director::instance().scheduler().hasTimer(*this, Waiting);
}

bool UIScroll::touchBegan(Touch& touch) { return !isBusy() && ScrollPane::touchBegan(touch); }

void UIScroll::scrollToProgressX(float progress, double seconds, double delay) {
    if (!isBusy()) moveTo(m_x, hidden().x * std::clamp(progress, 0.f, 1.f), {seconds, delay, true});
}

void UIScroll::scrollToProgressY(float progress, double seconds, double delay) {
    if (!isBusy()) moveTo(m_y, hidden().y * std::clamp(progress, 0.f, 1.f), {seconds, delay, true});
}

void UIScroll::scrollToPositionX(float x, double seconds, double delay) {
    moveTo(m_x, m_x.within(x - size().width / 2), {seconds, delay, false});
}

void UIScroll::scrollToPositionY(float y, double seconds, double delay) {
    const double fromTop = content().size().height - y;
    // In a content 1000 high and a window of 400, y 900 lies 100 from the top; centring would need
    // -100, so the top end is taken.
    moveTo(m_y, m_y.within(fromTop - size().height / 2), {seconds, delay, false});
}

void UIScroll::moveTo(ScrollAxis& axis, double target, Move move) {
    const auto start = [this, &axis, target, move] {
        axis.moveTo(target, move.seconds);
        // A follow move that starts during a forced one must not lift its force.
        go(move.alone || isForced());
    };
    // Waiting is the name that isBusy() looks for. The follow moves have a name for each axis, so
    // x and y can wait side by side.
    if (move.delay > 0)
        once(move.delay, move.alone ? Waiting : &axis == &m_x ? "follow x" : "follow y", start);
    else
        start();
}
