#pragma once

#include <filesystem>
#include <functional>
#include <string_view>
#include <vector>

struct Point {
    float x = 0, y = 0;
};

struct Color {
    float r = 0, g = 0, b = 0, a = 1;
};

// A name of the palette or #rrggbb; throws on anything else.
Color colorOf(std::string_view name);
// Here, because it is asked for every pixel.
inline Color mix(Color a, Color b, float part) {
    auto between = [part](float from, float to) { return from + (to - from) * part; };
    return {between(a.r, b.r), between(a.g, b.g), between(a.b, b.b), between(a.a, b.a)};
}
Color faded(Color color, float alpha);

// One colour, or a gradient between two heights.
struct Paint {
    Paint(Color color) : top(color), bottom(color) {}
    Paint(Color topColor, Color bottomColor, float fromY, float toY)
        : top(topColor), bottom(bottomColor), y0(fromY), y1(toY) {}

    Color top, bottom;
    float y0 = 0, y1 = 1;
};

// Signed distance to an outline, negative inside. y grows downwards.
using Shape = std::function<float(Point)>;

Shape disc(Point center, float radius);
Shape oval(Point center, float radiusX, float radiusY);
Shape box(Point center, float width, float height, float radius = 0);
Shape line(Point from, Point to, float radius);
Shape polygon(std::vector<Point> corners, float radius = 0);
Shape operator|(Shape a, Shape b);
Shape operator&(Shape a, Shape b);
Shape operator-(Shape a, Shape b);
// The shape scaled, then turned clockwise, then moved.
Shape placed(Shape shape, Point at, float scale, float degrees = 0);

enum class Typeface { Plain, Brush };

struct Writing {
    Point at;  // middle of the line, or its left end
    float size = 32;
    float width = 0;  // a longer text gets smaller; 0: no limit
    Paint paint = Color{1, 1, 1};
    Color edge = {0, 0, 0, 0};
    float edgeWidth = 0;
    bool fromLeft = false;
    Typeface typeface = Typeface::Plain;
};

// A picture being painted: shapes and texts with smooth edges, one over the other.
class Canvas {
public:
    Canvas(int width, int height);

    // A softness above 1 blurs the edge over that many pixels: shadows and glows.
    void fill(const Shape& shape, const Paint& paint, float softness = 1);
    // Inside the outline.
    void stroke(const Shape& shape, float lineWidth, const Paint& paint);
    void glow(Point center, float radius, Color color);
    void write(std::string_view text, Writing writing);
    // One pixel, which must lie on the canvas.
    void blend(int x, int y, Color color, float coverage);
    void draw(const Canvas& other, int left, int top);
    // Takes away what lies outside.
    void clip(const Shape& shape);
    void savePng(const std::filesystem::path& path) const;

    // Premultiplied. It must lie on the canvas.
    Color& pixel(int x, int y) { return m_pixels[size_t(y) * m_width + x]; }
    const Color& pixel(int x, int y) const { return m_pixels[size_t(y) * m_width + x]; }
    int width() const { return m_width; }
    int height() const { return m_height; }
    Point center() const { return {m_width / 2.f, m_height / 2.f}; }

private:
    int m_width, m_height;
    std::vector<Color> m_pixels;  // premultiplied
};

// How far the pen moves for this text at this size.
float widthOf(std::string_view text, float size, Typeface typeface = Typeface::Plain);
