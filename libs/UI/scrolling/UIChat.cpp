/*
 * Stacks cells between two edges in the content's space: the top edge rises with push_front(), the
 * bottom one sinks with push_back(), and the scroll position counts down from the top edge.
 * Whatever changes an edge or an end's state calls measure() to renew the axis's ends; place()
 * then moves the content and shows just the cells in the window. A pull beyond an end asks for
 * more through askForMore().
 */
#include "libs/UI/scrolling/UIChat.h"

#include "engine/Sprite.h"
#include "engine/time/Actions.h"

namespace {
constexpr float Gap = 30;  // So far an end is pulled to ask for more; and as high is the mark of waiting.
}

UIChat::UIChat(Size size, More more) : ScrollList(size) {
    setPlacedByAnchor(true);
    enableScrollX(false);
    m_top.ask = std::move(more.top);
    m_bottom.ask = std::move(more.bottom);
    for (End* end : {&m_top, &m_bottom}) {
        end->spinner = Sprite::create("ui/common/loading.png");
        // Scaled to be as high as the gap; the 1 guards against dividing by an image without
        // height.
        end->spinner->setScale(Gap / std::max(1.f, end->spinner->size().height));
        end->spinner->setVisible(false);
        end->spinner->run(act::spin(0.5));
        content().addChild(end->spinner, 100);
    }
    measure();
    place();
}

void UIChat::push_front(Ref<Node> cell) {
    // The content grows upwards from where it stands: nothing in view moves.
    const float height = cell->boxSize().height;
    // With the edge going from 100 to 150 and the position from 20 to 70, the window's upper
    // border stays at 80. The first cell shifts nothing, or it would start out scrolled away.
    m_top.edge += height;
    if (!m_cells.empty()) m_y.shift(height);
    put(*cell, m_top.edge);
    m_cells.push_front(cell);
    measure();
    place();
}

void UIChat::push_back(Ref<Node> cell) {
    // A cell hangs from its top, so it takes the old bottom edge before that sinks by its height.
    put(*cell, m_bottom.edge);
    m_bottom.edge -= cell->boxSize().height;
    m_cells.push_back(cell);
    measure();
    place();
}

void UIChat::pop_front() {
    if (m_cells.empty()) return;
    const double height = m_cells.front()->boxSize().height;
    // A move under way aims at a position counted from the old top edge.
    stopScrolling();
    m_cells.front()->removeFromParent();
    m_cells.pop_front();
    m_top.edge -= height;
    // Edge and position fall by the same height, so the view stays, unless part of the removed
    // cell was above it by less than its height: then the list stands at its top.
    m_y.setPosition(std::max(0.0, m_y.position() - height));
    measure();
    place();
}

void UIChat::put(Node& cell, double top) {
    // Hidden until place() finds it in the window, so place() has to follow.
    cell.setVisible(false);
    cell.setPlacedByAnchor(true);
    cell.setAnchor({0, 1});
    cell.setPosition(0, static_cast<float>(top));
    content().addChild(&cell);
}

void UIChat::clean() {
    stopScrolling();
    for (const Ref<Node>& cell : std::exchange(m_cells, {})) cell->removeFromParent();
    for (End* end : {&m_top, &m_bottom}) {
        end->edge = 0;
        end->state = State::Idle;
        end->spinner->setVisible(false);
    }
    m_y.setPosition(0);
    measure();
    place();
}

double UIChat::rest(const ScrollAxis& axis) const {
    // Cells 700 high in a window of 460 leave 240; cells that fit give a negative number.
    return &axis == &m_y ? m_top.edge - m_bottom.edge - Node::size().height : 0;
}

// A refresh keeps a gap open at its end.
void UIChat::measure() {
    // While the top refreshes, the first end is -30 instead of 0, and a list pulled to -40 comes
    // back only as far as the spinner's gap.
    const auto gap = [](const End& end) { return end.state == State::Refreshing ? Gap : 0; };
    const double first = -gap(m_top), last = rest(m_y) + gap(m_bottom);
    m_y.setEnds(first, last > 0 ? last : first);  // What fits hangs at the top.
    const float middle = Node::size().width / 2;
    m_top.spinner->setPosition(middle, static_cast<float>(m_top.edge) + Gap / 2);
    m_bottom.spinner->setPosition(middle, static_cast<float>(m_bottom.edge) - Gap / 2);
}

void UIChat::place() {
    // Where the window's borders are in the content.
    const double upper = m_top.edge - m_y.position(), lower = upper - Node::size().height;
    content().setPosition(0, static_cast<float>(-lower));
    for (const Ref<Node>& cell : m_inSight) cell->setVisible(false);
    m_inSight.clear();
    // Skips the cells whose lower border is above the window. The binary search relies on m_cells
    // being ordered from the top down.
    auto cell =
        std::ranges::partition_point(m_cells, [=](const Ref<Node>& each) { return each->box().y > upper; });
    for (; cell != m_cells.end() && (*cell)->box().top() >= lower; ++cell)
        m_inSight.emplace_back(*cell)->setVisible(true);
    ScrollList::place();
}

bool UIChat::touchBegan(Touch& touch) {
    if (!ScrollList::touchBegan(touch)) return false;
    m_top.state = m_bottom.state = State::Armed;
    measure();
    return true;
}

void UIChat::dragged() {
    ScrollList::dragged();
    // Content that fits has a negative rest, so its lower pull is counted from 0. With the default
    // resistance of 5 the finger goes 150 beyond an end to pull it by 30.
    const double above = -m_y.position(), below = m_y.position() - std::max(0.0, rest(m_y));
    if (above > Gap) askForMore(m_top);
    if (below > Gap) askForMore(m_bottom);
}

void UIChat::askForMore(End& end) {
    if (end.state != State::Armed || !end.ask) return;
    end.state = State::Refreshing;  // Already while asking: the answer may come at once.
    // An ask() that already called finish() left the end Idle, and that stands whatever it
    // returned. A plain refusal arms the end again, so further pulling in the same drag asks once
    // more.
    if (!end.ask() && end.state == State::Refreshing) end.state = State::Armed;
    end.spinner->setVisible(end.state == State::Refreshing);
    measure();
}

void UIChat::letGo() {
    m_top.state = m_bottom.state = State::Idle;
    measure();
    ScrollList::letGo();
}

void UIChat::scrollTo(double position, bool animated) {
    stopScrolling();
    animated ? m_y.moveTo(position, 0.2) : m_y.setPosition(position);
    place();
    // An animated move refuses touches until it is done. A jump has nothing to move, but the
    // timer's next frame still reaches settled(), which fades the bars.
    go(animated);
}

void UIChat::refresh(End& end) {
    end.state = State::Refreshing;
    end.spinner->setVisible(true);
    measure();
    // The base's letGo(), for the one here would set the state back to Idle. Under a finger
    // nothing moves yet: its lifting starts the coasting.
    if (!isHeld() && !isForced()) ScrollList::letGo();
}

void UIChat::finish(End& end) {
    end.state = State::Idle;
    end.spinner->setVisible(false);
    measure();
    // With the gap gone from the ends, a list resting in it slides back to its content.
    if (!isHeld() && !isForced()) ScrollList::letGo();
}
