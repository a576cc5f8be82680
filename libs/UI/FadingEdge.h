#pragma once

#include "engine/Layer.h"

// Lies along a border and covers what is cut there: clear at its inner side, and as opaque as said at the
// outer one.
inline Ref<Node> fadingEdge(const Rect& box, Vec2 inwards, Color color, int opacity = 255) {
    const auto edge =
        make<GradientLayer>(GradientLayer::End{color, opacity}, GradientLayer::End{color, 0}, inwards);
    edge->setPosition(box.origin());
    edge->setSize(box.size());
    return edge;
}
