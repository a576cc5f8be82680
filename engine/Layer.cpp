/*
 * Draws plain, blended and freely shaped areas through the canvas, each in its node's own space.
 * The drawing methods keep no results: they read size, colour and opacity anew each time, so a
 * changed value shows at the next draw.
 */
#include "engine/Layer.h"

#include "engine/Director.h"

Layer::Layer() {
    setSize(Director::DesignSize);
    setAnchor({0.5f, 0.5f});
    setPlacedByAnchor(false);
}

ColorLayer::ColorLayer(Color color, int opacity) {
    setColor(color);
    setOpacity(opacity);
}

ColorLayer::ColorLayer(Color color, int opacity, Size size) : ColorLayer(color, opacity) { setSize(size); }

void ColorLayer::draw(Canvas& canvas) const {
    canvas.fill({0, 0, size().width, size().height}, color(), opacity(), m_blend);
}

GradientLayer::GradientLayer(End from, End to, Vec2 direction)
    : m_from(from), m_to(to), m_direction(direction) {}

void GradientLayer::draw(Canvas& canvas) const {
    // Dividing by this sum makes the far corners reach exactly 0 and 1. For {0, -1} it is 1, so y
    // = 1 gives -0.5 + 0.5 = 0, the colour of `from`, and y = 0 gives 1, that of `to`. A zero
    // direction paints `from` everywhere.
    const float span = std::abs(m_direction.x) + std::abs(m_direction.y);
    const auto corner = [&](float x, float y) {
        // How far this corner lies along the direction, from 0 to 1.
        const float t =
            span == 0 ? 0 : ((x - 0.5f) * m_direction.x + (y - 0.5f) * m_direction.y) / span + 0.5f;
        const auto mix = [t](int a, int b) { return static_cast<std::uint8_t>(a + (b - a) * t); };
        return Paint{
            .color = {mix(m_from.color.r, m_to.color.r), mix(m_from.color.g, m_to.color.g),
                      mix(m_from.color.b, m_to.color.b)},
            .opacity = static_cast<std::uint8_t>(mix(m_from.opacity, m_to.opacity) * opacity() / 255)};
    };
    canvas.gradient({0, 0, size().width, size().height},
                    {corner(0, 0), corner(1, 0), corner(0, 1), corner(1, 1)});
}

void Shape::addRect(Rect box, Color color, int opacity) {
    addPolygon({box.origin(), {box.right(), box.y}, {box.right(), box.top()}, {box.x, box.top()}}, color,
               opacity);
}

void Shape::addPolygon(std::vector<Vec2> convex, Color color, int opacity) {
    // Fewer than three corners enclose nothing and are dropped silently, so each stored piece has
    // an area to fill or at least three corners.
    if (convex.size() >= 3) m_pieces.push_back({std::move(convex), color, opacity});
}

void Shape::draw(Canvas& canvas) const {
    for (const Piece& piece : m_pieces)
        canvas.polygon(
            piece.corners,
            {.color = piece.color, .opacity = static_cast<std::uint8_t>(piece.opacity * opacity() / 255)});
}
