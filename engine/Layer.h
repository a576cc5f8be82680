#pragma once

#include <array>
#include <vector>

#include "engine/Node.h"
#include "engine/draw/Canvas.h"

// As large as the design area unless given a size. Its middle is its anchor, yet it stands by its lower
// left corner until told to use the anchor.
class Layer : public Node {
public:
    Layer();
};

// A rectangle of one colour.
class ColorLayer : public Layer {
public:
    explicit ColorLayer(Color color = {0, 0, 0}, int opacity = 255);
    ColorLayer(Color color, int opacity, Size size);

    void setBlend(Blend blend) { m_blend = blend; }
    void draw(Canvas& canvas) const override;

private:
    Blend m_blend;
};

// From one colour to another along a direction (0, -1: from the top down).
class GradientLayer : public Layer {
public:
    struct End {
        Color color;
        int opacity = 255;
    };
    GradientLayer(End from, End to, Vec2 direction = {0, -1});

    void draw(Canvas& canvas) const override;

private:
    End m_from, m_to;
    Vec2 m_direction;
};

// Filled shapes drawn by code, each convex, in this node's space.
class Shape : public Node {
public:
    void clear() { m_pieces.clear(); }
    void addRect(Rect box, Color color, int opacity = 255);
    void addPolygon(std::vector<Vec2> convex, Color color, int opacity = 255);

    void draw(Canvas& canvas) const override;

private:
    struct Piece {
        std::vector<Vec2> corners;
        Color color;
        int opacity;
    };
    std::vector<Piece> m_pieces;
};
