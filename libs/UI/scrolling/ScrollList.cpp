#include "libs/UI/scrolling/ScrollList.h"

#include "engine/time/Actions.h"
#include "libs/UI/FadingEdge.h"

namespace {

constexpr Color EdgeColor{34, 21, 23};  // As the hollows in which most lists lie: rows sink into it.
constexpr int EdgeOpacity = 215;
constexpr double BarEnd = 12;  // It keeps out of the ornaments in the corners around a list.

constexpr int RestingBar = 110;  // A list that ends exactly at a row shows by it that it goes on.

}  // namespace

void ScrollList::setEdgeWidth(float width) {
    m_edgeWidth = width;
    if (m_edges[0]) makeEdges();
}

void ScrollList::onEnter() {
    ScrollPane::onEnter();
    if (m_edges[0]) return;
    makeEdges();
    go(isForced());  // So that the bars fade.
}

void ScrollList::makeEdges() {
    const float w = Node::size().width, h = Node::size().height, thick = m_edgeWidth;
    const struct {
        Rect box;
        Vec2 inwards;
    } edges[] = {{{0, h - thick, w, thick}, {0, -1}},  // In the order of showEdges().
                 {{0, 0, w, thick}, {0, 1}},
                 {{0, 0, thick, h}, {1, 0}},
                 {{w - thick, 0, thick, h}, {-1, 0}}};
    for (std::size_t i = 0; i < m_edges.size(); ++i) {
        if (m_edges[i]) m_edges[i]->removeFromParent();
        m_edges[i] = fadingEdge(edges[i].box, edges[i].inwards, EdgeColor, EdgeOpacity);
        addChild(m_edges[i], 1);
    }
    showEdges();
}

void ScrollList::showEdges() {
    // A list that only goes up and down has no more at its sides, however many columns it leaves empty.
    const bool more[] = {m_y.position() > 0, m_y.position() < rest(m_y), m_scrollsX && m_x.position() > 0,
                         m_scrollsX && m_x.position() < rest(m_x)};
    for (std::size_t i = 0; i < m_edges.size(); ++i)
        if (m_edges[i]) m_edges[i]->setOpacity(more[i] ? 255 : 0);
}

double ScrollList::progress(const ScrollAxis& axis) const {
    return rest(axis) > 0 ? axis.position() / rest(axis) : 0;
}

void ScrollList::setScrollProgressX(double progress) {
    if (!m_scrollsX || !(progress >= 0 && progress <= 1)) return;
    m_x.setPosition(progress * rest(m_x));
    place();
}

void ScrollList::setScrollProgressY(double progress) {
    if (!m_scrollsY || !(progress >= 0 && progress <= 1)) return;
    m_y.setPosition(progress * rest(m_y));
    place();
}

void ScrollList::setBar(bool upright, Ref<NineSlice> sprite, float offset) {
    ScrollBar& bar = m_bars[upright];
    if (bar.sprite) bar.sprite->removeFromParent();
    bar = {sprite, offset};
    if (!sprite) return;
    sprite->setPlacedByAnchor(true);
    sprite->setAnchor({0, 1});
    addChild(sprite);
    placeBar(upright);
}

void ScrollList::placeBar(bool upright) {
    const auto& [sprite, offset] = m_bars[upright];
    if (!sprite) return;
    const ScrollAxis& axis = upright ? m_y : m_x;
    const Size size = Node::size();
    const double window = upright ? size.height : size.width, hidden = rest(axis), p = progress(axis);
    const double end = std::min(BarEnd, window / 8), track = window - 2 * end;
    sprite->setVisible(hidden > 0);
    if (hidden <= 0) return;
    // Pulled beyond an end the bar shrinks towards it.
    const double length = track * window / (window + hidden) / (p < 0 ? 1 - p : std::max(p, 1.0));
    const float from = static_cast<float>(end + (track - length) * std::clamp(p, 0.0, 1.0));
    if (upright) {
        sprite->setSize({sprite->size().width, static_cast<float>(length)});
        sprite->setPosition(size.width + offset, size.height - from);
    } else {
        sprite->setSize({static_cast<float>(length), sprite->size().height});
        sprite->setPosition(from, offset);
    }
}

void ScrollList::place() {
    placeBar(false);
    placeBar(true);
    showEdges();
}

void ScrollList::dragged() { showBars(); }

void ScrollList::showBars() {
    const bool scrolls[] = {m_scrollsX, m_scrollsY};
    for (int upright = 0; upright < 2; ++upright) {
        Node* bar = m_bars[upright].sprite;
        if (!bar || !scrolls[upright]) continue;
        bar->stopActions();
        bar->setOpacity(255);
    }
}

void ScrollList::settled(bool) {
    for (const auto& [bar, offset] : m_bars)
        if (bar && bar->opacity() == 255)
            bar->run(act::sequence({act::wait(0.5), act::fadeTo(0.5, RestingBar)}));
}
