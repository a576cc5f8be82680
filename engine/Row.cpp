/*
 * Lays out the visible children of a node in one line and gives the node the size they fill. The
 * first pass adds up that size, the second places the children, since aligning them and counting
 * from the top need it finished. This runs on entering, in a timer and again right before drawing.
 */
#include "engine/Row.h"

#include <algorithm>

namespace {

bool takesRoom(const Node& node) { return node.isVisible() && node.size().width > 0; }

}  // namespace

Row::Row(Direction direction) : m_direction(direction) { setAnchor({0.5f, 0.5f}); }

void Row::arrange() {
    const bool isAcross = m_direction == Direction::Across;
    // Starts one gap short, as n children have only n - 1 gaps between them.
    float length = -m_gap, breadth = 0;
    for (const Ref<Node>& child : children()) {
        // Comes before takesRoom(): a nested row that just got its first child still has width 0.
        if (auto* inner = dynamic_cast<Row*>(child.get())) inner->arrange();
        if (!takesRoom(*child)) continue;
        const Size box = child->boxSize();
        length += (isAcross ? box.width : box.height) + m_gap;
        breadth = std::max(breadth, isAcross ? box.height : box.width);
    }
    length = std::max(0.f, length);
    setSize(isAcross ? Size{length, breadth} : Size{breadth, length});

    float along = 0;
    for (const Ref<Node>& child : children()) {
        if (!takesRoom(*child)) continue;
        const Size box = child->boxSize();
        // Heights 30 and 20 with a gap of 10 make a column of 60: the first child starts at 60 - 0
        // - 30 = 30, the second at 60 - 40 - 20 = 0.
        const Vec2 corner = isAcross ? Vec2{along, (breadth - box.height) * m_align.y}
                                     : Vec2{(breadth - box.width) * m_align.x, length - along - box.height};
        child->setPlacedByAnchor(true);
        child->setPosition(corner + box.at(child->anchor()));
        along += (isAcross ? box.width : box.height) + m_gap;
    }
}

void Row::onEnter() {
    arrange();
    everyFrame("arrange", [this](double) { arrange(); });
}

void Row::visit(Canvas& canvas) const {
    // A text may have changed since this frame's timer ran, and must not be seen in its old place.
    if (isVisible()) const_cast<Row*>(this)->arrange();
    Node::visit(canvas);
}
