/*
 * Paints pictures in memory and writes them as PNG. A Shape gives a point's distance from an
 * outline, negative inside, so shapes combine by minimum and maximum, and edges are smoothed by
 * that distance. Canvas blends shapes, glows and FreeType glyphs into pixels whose colours are
 * already multiplied by their alpha; draw and clip rely on this, and savePng divides it out again.
 */
#include "Canvas.h"

#include <ft2build.h>
#include <zlib.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <cstdlib>
#include <fstream>
#include <stdexcept>
#include <string>
#include <utility>

namespace {

// Plain data, since the constants of other files ask for colours before main begins.
constexpr std::pair<std::string_view, unsigned> palette[] = {
    {"ink", 0x0d1424},     {"night", 0x1a2745},   {"blue", 0x2f5a96},     {"sky", 0x6fa3d8},
    {"gold", 0xdfb25c},    {"pale", 0xf8e7b8},    {"paper", 0xf3e9d2},    {"jade", 0x3f9a7c},
    {"red", 0xb5473c},     {"rose", 0xe59aa8},    {"violet", 0x7a58a8},   {"grey", 0x77839a},
    {"white", 0xfffdf6},   {"black", 0x000000},   {"skin", 0xf7d9bd},     {"brown", 0x6b4630},
    {"orange", 0xdb8540},  {"lacquer", 0x3d2528}, {"cinnabar", 0xa82e26}, {"amber", 0xf5a623},
    {"peacock", 0x22808c}, {"soot", 0x170d10},
};

// FreeType objects belong to one thread.
class Font {
public:
    explicit Font(const char* file) {
        if (FT_Init_FreeType(&m_library) || FT_New_Face(m_library, file, 0, &m_face))
            throw std::runtime_error(std::string("Cannot open the font ") + file);
        FT_Stroker_New(m_library, &m_stroker);
    }
    // The library goes last, since the stroker and the face were made from it.
    ~Font() {
        FT_Stroker_Done(m_stroker);
        FT_Done_Face(m_face);
        FT_Done_FreeType(m_library);
    }
    // A copy would release the same handles a second time.
    Font(const Font&) = delete;

    // Returns how far the pen moves.
    float load(char32_t character, float size) {
        // FreeType counts in 1/64 of a point, and at 72 dots per inch a point is a pixel: size 20
        // is passed as 1280.
        FT_Set_Char_Size(m_face, 0, FT_F26Dot6(size * 64), 72, 72);
        const FT_UInt index = FT_Get_Char_Index(m_face, character);
        // Index 0 stands for a character that the font doesn't have; without this test its
        // replacement box would be painted. Bitmaps are refused because the stroker needs
        // outlines.
        if (index == 0 || FT_Load_Glyph(m_face, index, FT_LOAD_NO_BITMAP | FT_LOAD_NO_HINTING))
            throw std::runtime_error("The font lacks character " + std::to_string(unsigned(character)));
        // This advance is a 16.16 fixed-point number, not rounded to whole pixels, so widths grow
        // in proportion to the size. write relies on that when it shrinks a text.
        return m_face->glyph->linearHoriAdvance / 65536.f;
    }

    // Captions need a stronger weight than the fonts have, but for a character so full that its strokes would
    // run together; an edge grows by its width on top.
    FT_BitmapGlyph glyph(char32_t character, float size, float edge, Point offset) {
        // load leaves its result in the face's only slot, which the next load overwrites;
        // FT_Get_Glyph takes a copy out of it.
        load(character, size);
        FT_Glyph glyph;
        FT_Get_Glyph(m_face->glyph, &glyph);
        const float weight = character == U'霸' ? 0.007f : 0.018f;
        // The radius is in 1/64 of a pixel. At size 50 a common character without an edge grows by
        // 50 * 0.018 = 0.9 pixels on each side.
        FT_Stroker_Set(m_stroker, FT_Fixed((size * weight + edge) * 64), FT_STROKER_LINECAP_ROUND,
                       FT_STROKER_LINEJOIN_ROUND, 0);
        // Only the outer border is kept, which gives a fuller glyph instead of a hollow outline.
        // The last argument frees the glyph that is replaced.
        FT_Glyph_StrokeBorder(&glyph, m_stroker, false, true);
        // FreeType's y axis points up and the canvas's down, hence the minus. Fractions of a pixel
        // go into the rendering, so letters needn't start at whole pixels.
        FT_Vector origin{FT_Pos(offset.x * 64), FT_Pos(-offset.y * 64)};
        FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &origin, true);
        // The caller owns this glyph and has to release it with FT_Done_Glyph.
        return reinterpret_cast<FT_BitmapGlyph>(glyph);
    }

private:
    FT_Library m_library = nullptr;
    FT_Face m_face = nullptr;
    FT_Stroker m_stroker = nullptr;
};

Font& font(Typeface typeface) {
    // Both fonts are opened at a thread's first call and kept until it ends, so no two threads
    // share one.
    static thread_local Font plain(FONT_FILE), brush(BRUSH_FONT_FILE);
    return typeface == Typeface::Brush ? brush : plain;
}

std::u32string charactersOf(std::string_view text) {
    std::u32string result;
    // A first byte gives the bits left after its length mark, and each byte that follows adds six:
    // e5 85 89 goes 0x5, 0x145, 0x5149. The byte must be unsigned, or those from 0x80 on would
    // pass for ASCII. A following byte with nothing before it is dropped.
    for (unsigned char byte : text) {
        if (byte < 0x80)
            result += byte;
        else if (byte >= 0xc0)
            result += byte & (byte >= 0xf0 ? 0x07 : byte >= 0xe0 ? 0x0f : 0x1f);
        else if (!result.empty())
            result.back() = result.back() << 6 | (byte & 0x3f);
    }
    return result;
}

Color colorAt(const Paint& paint, float y) {
    return mix(paint.top, paint.bottom, std::clamp((y - paint.y0) / (paint.y1 - paint.y0), 0.f, 1.f));
}

// From the point to the straight piece between the other two.
float squaredDistance(Point p, Point a, Point b) {
    const float dx = b.x - a.x, dy = b.y - a.y, px = p.x - a.x, py = p.y - a.y;
    // How far along the piece the nearest point lies, from 0 at a to 1 at b. The lower limit of
    // the divisor covers a piece without length, where a equals b.
    const float part = std::clamp((px * dx + py * dy) / std::max(1e-12f, dx * dx + dy * dy), 0.f, 1.f);
    return (px - dx * part) * (px - dx * part) + (py - dy * part) * (py - dy * part);
}

std::string bigEndian(uint32_t number) {
    return {char(number >> 24), char(number >> 16), char(number >> 8), char(number)};
}

// The body begins with the four letters of its kind.
std::string pngChunk(const std::string& body) {
    // The length leaves out the four letters of the kind, while the checksum includes them.
    return bigEndian(body.size() - 4) + body +
           bigEndian(crc32(0, reinterpret_cast<const Bytef*>(body.data()), body.size()));
}

}  // namespace

Color colorOf(std::string_view name) {
    unsigned rgb = 0;
    const auto known = std::ranges::find(palette, name, &std::pair<std::string_view, unsigned>::first);
    if (known != std::end(palette))
        rgb = known->second;
    else if (name.size() == 7 && name[0] == '#')
        rgb = std::stoul(std::string(name.substr(1)), nullptr, 16);
    else
        throw std::runtime_error("Unknown colour " + std::string(name));
    return {(rgb >> 16) / 255.f, (rgb >> 8 & 255) / 255.f, (rgb & 255) / 255.f};
}

Color faded(Color color, float alpha) {
    color.a *= alpha;
    return color;
}

Shape disc(Point c, float radius) {
    return [=](Point p) { return std::hypot(p.x - c.x, p.y - c.y) - radius; };
}

Shape oval(Point c, float rx, float ry) {
    return [=](Point p) {
        const float x = (p.x - c.x) / rx, y = (p.y - c.y) / ry;
        // length is 1 on the outline but isn't in pixels; dividing by slope corrects that near the
        // edge. With radii 20 and 10, a point 25 to the right gives 1.25 * 0.25 / 0.0625 = 5, as
        // it should. In the centre slope is 0, so the shorter radius is returned instead.
        const float length = std::hypot(x, y), slope = std::hypot(x / rx, y / ry);
        return slope > 0 ? length * (length - 1) / slope : -std::min(rx, ry);
    };
}

Shape box(Point c, float width, float height, float radius) {
    return [=](Point p) {
        // Measures from a box smaller by radius on each side; taking radius off the distance grows
        // it back with round corners. The radius mustn't exceed half the shorter side.
        const float x = std::abs(p.x - c.x) - width / 2 + radius,
                    y = std::abs(p.y - c.y) - height / 2 + radius;
        return std::hypot(std::max(x, 0.f), std::max(y, 0.f)) + std::min(std::max(x, y), 0.f) - radius;
    };
}

Shape line(Point a, Point b, float radius) {
    return [=](Point p) { return std::sqrt(squaredDistance(p, a, b)) - radius; };
}

Shape polygon(std::vector<Point> corners, float radius) {
    return [corners = std::move(corners), radius](Point p) {
        float nearest = 1e9f;
        bool inside = false;
        // j is the corner before i and starts at the last one, which closes the outline.
        for (size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++) {
            const Point a = corners[i], b = corners[j];
            nearest = std::min(nearest, squaredDistance(p, a, b));
            // Counts the edges to the right of the point: an odd number means inside. Comparing
            // with > on both ends counts a shared corner once and skips level edges, whose
            // division would be by zero.
            if ((a.y > p.y) != (b.y > p.y) && p.x < a.x + (b.x - a.x) * (p.y - a.y) / (b.y - a.y))
                inside = !inside;
        }
        return (inside ? -1 : 1) * std::sqrt(nearest) - radius;
    };
}

// A point in either shape is negative here. Away from the edge, combined values may differ from
// the true distance, which matters only for wide lines and soft edges.
Shape operator|(Shape a, Shape b) {
    return [a = std::move(a), b = std::move(b)](Point p) { return std::min(a(p), b(p)); };
}

Shape operator&(Shape a, Shape b) {
    return [a = std::move(a), b = std::move(b)](Point p) { return std::max(a(p), b(p)); };
}

// The minus turns b inside out, so this is what a shares with all that is outside b.
Shape operator-(Shape a, Shape b) {
    return [a = std::move(a), b = std::move(b)](Point p) { return std::max(a(p), -b(p)); };
}

Shape placed(Shape shape, Point at, float scale, float degrees) {
    const float c = std::cos(degrees * float(M_PI) / 180), s = std::sin(degrees * float(M_PI) / 180);
    return [=, shape = std::move(shape)](Point p) {
        // Moves the point back into the shape's own coordinates instead of moving the shape. The
        // answer is multiplied by scale to be in pixels again: for a unit disc at scale 13, a
        // point 26 away gives (2 - 1) * 13 = 13.
        const float x = (p.x - at.x) / scale, y = (p.y - at.y) / scale;
        return shape({x * c + y * s, y * c - x * s}) * scale;
    };
}

Canvas::Canvas(int width, int height)
    : m_width(width), m_height(height), m_pixels(size_t(width) * height, Color{0, 0, 0, 0}) {}

// Takes a colour not yet multiplied by its alpha, and does so here. x and y aren't checked, so
// callers have to stay within the canvas.
void Canvas::blend(int x, int y, Color color, float coverage) {
    Color& under = m_pixels[size_t(y) * m_width + x];
    const float alpha = color.a * coverage, rest = 1 - alpha;
    under = {color.r * alpha + under.r * rest, color.g * alpha + under.g * rest,
             color.b * alpha + under.b * rest, alpha + under.a * rest};
}

void Canvas::fill(const Shape& shape, const Paint& paint, float softness) {
    for (int y = 0; y < m_height; ++y) {
        const Color color = colorAt(paint, y + 0.5f);
        for (int x = 0; x < m_width; ++x) {
            // Sampled in the pixel's middle. Coverage is one half on the outline and runs from 0
            // to 1 over a band as wide as softness, which has to be above 0.
            const float coverage = std::clamp(0.5f - shape({x + 0.5f, y + 0.5f}) / softness, 0.f, 1.f);
            // Smooth at both ends of a wide edge; a narrow one stays exact.
            if (coverage > 0)
                blend(x, y, color, softness > 1 ? coverage * coverage * (3 - 2 * coverage) : coverage);
        }
    }
}

void Canvas::stroke(const Shape& shape, float lineWidth, const Paint& paint) {
    // Negative from the outline to lineWidth within it, so the line doesn't make the shape larger.
    // At width 4, a point 1 inside gives |-1 + 2| - 2 = -1, and one 1 outside gives 1.
    fill([&](Point p) { return std::abs(shape(p) + lineWidth / 2) - lineWidth / 2; }, paint);
}

void Canvas::glow(Point center, float radius, Color color) {
    for (int y = std::max(0, int(center.y - radius)); y < std::min<float>(m_height, center.y + radius); ++y)
        for (int x = std::max(0, int(center.x - radius)); x < std::min<float>(m_width, center.x + radius);
             ++x) {
            // 1 in the middle and 0 at the radius. It is squared below for a soft end: halfway
            // out, a quarter of the colour is left.
            const float near = 1 - std::hypot(x + 0.5f - center.x, y + 0.5f - center.y) / radius;
            if (near > 0) blend(x, y, color, near * near);
        }
}

float widthOf(std::string_view text, float size, Typeface typeface) {
    float width = 0;
    for (char32_t character : charactersOf(text)) width += font(typeface).load(character, size);
    return width;
}

void Canvas::write(std::string_view text, Writing writing) {
    float length = widthOf(text, writing.size, writing.typeface);
    if (writing.width > 0 && length > writing.width) {
        // Width is proportional to size, so one step is enough: a text 200 wide at size 40 is
        // written at size 30 to fit 150.
        writing.size *= writing.width / length;
        length = writing.width;
    }
    const float left = writing.fromLeft ? writing.at.x : writing.at.x - length / 2;
    // at.y is about the middle of the letters, and the baseline lies below it.
    const float baseline = writing.at.y + writing.size * 0.36f;

    auto pass = [&](float edge, const Paint& paint) {
        float pen = left;
        for (char32_t character : charactersOf(text)) {
            FT_BitmapGlyph glyph =
                font(writing.typeface).glyph(character, writing.size, edge, {pen, baseline});
            for (unsigned row = 0; row < glyph->bitmap.rows; ++row)
                for (unsigned column = 0; column < glyph->bitmap.width; ++column) {
                    // left and top already include the pen's position, which was passed as the
                    // origin. top counts upwards, so it is subtracted.
                    const int x = glyph->left + int(column), y = int(row) - glyph->top;
                    const float coverage = glyph->bitmap.buffer[row * glyph->bitmap.pitch + column] / 255.f;
                    if (coverage > 0 && x >= 0 && y >= 0 && x < m_width && y < m_height)
                        blend(x, y, colorAt(paint, y + 0.5f), coverage);
                }
            FT_Done_Glyph(&glyph->root);
            // The advance is that of the plain character, without its edge, so both passes put
            // letters in the same places and agree with widthOf.
            pen += font(writing.typeface).load(character, writing.size);
        }
    };
    // The edge of the whole text goes first; letter by letter, each edge would cover part of the
    // letter before.
    if (writing.edgeWidth > 0) pass(writing.edgeWidth, writing.edge);
    pass(0, writing.paint);
}

void Canvas::draw(const Canvas& other, int left, int top) {
    // The limits cut off what falls outside this canvas. With a negative top, the first -top rows
    // of the other are skipped.
    for (int y = std::max(0, -top); y < std::min(other.m_height, m_height - top); ++y)
        for (int x = std::max(0, -left); x < std::min(other.m_width, m_width - left); ++x) {
            const Color& over = other.m_pixels[size_t(y) * other.m_width + x];
            Color& under = m_pixels[size_t(y + top) * m_width + x + left];
            // The other canvas's colours already contain their alpha, so they are added as they
            // are; blend would multiply them twice.
            const float rest = 1 - over.a;
            under = {over.r + under.r * rest, over.g + under.g * rest, over.b + under.b * rest,
                     over.a + under.a * rest};
        }
}

void Canvas::clip(const Shape& shape) {
    for (int y = 0; y < m_height; ++y)
        for (int x = 0; x < m_width; ++x) {
            const float rest = std::clamp(0.5f - shape({x + 0.5f, y + 0.5f}), 0.f, 1.f);
            Color& pixel = m_pixels[size_t(y) * m_width + x];
            // All four values shrink together, which keeps colours multiplied by their alpha.
            pixel = {pixel.r * rest, pixel.g * rest, pixel.b * rest, pixel.a * rest};
        }
}

// Packed lightly, each byte as its difference from the pixel before: a library's search for the smallest file
// takes as long as all the painting.
void Canvas::savePng(const std::filesystem::path& path) const {
    constexpr char leftFilter = 1;
    std::string rows;
    rows.reserve(m_pixels.size() * 4 + m_height);
    for (int y = 0; y < m_height; ++y) {
        rows += leftFilter;
        // Starts at zero in each row, as PNG takes the pixel left of the first one to be zero.
        std::array<uint8_t, 4> before{};
        for (int x = 0; x < m_width; ++x) {
            const Color& color = pixel(x, y);
            // Takes the alpha out of the colour again. A fully transparent pixel has none to
            // restore and is written as zeros, which also avoids a division by zero.
            const float scale = color.a > 0 ? 255 / color.a : 0;
            const float values[] = {color.r * scale, color.g * scale, color.b * scale, color.a * 255};
            for (size_t i = 0; i < before.size(); ++i) {
                const auto byte = uint8_t(std::clamp(values[i] + 0.5f, 0.f, 255.f));
                // The difference wraps around at 256, as a PNG reader expects: 10 after 250 is
                // stored as 16. The exchange keeps this byte for the next pixel.
                rows += char(byte - std::exchange(before[i], byte));
            }
        }
    }
    // The bound is the most that the packed data can take; compress2 sets size to the real length,
    // to which the string is then cut.
    uLongf size = compressBound(rows.size());
    std::string packed(size, 0);
    const bool isPacked =
        compress2(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(rows.data()),
                  rows.size(), Z_BEST_SPEED) == Z_OK;
    packed.resize(size);

    const std::string eightBitsWithAlpha{8, 6, 0, 0, 0};
    std::ofstream file(path, std::ios::binary);
    file << "\x89PNG\r\n\x1a\n"
         << pngChunk("IHDR" + bigEndian(m_width) + bigEndian(m_height) + eightBitsWithAlpha)
         << pngChunk("IDAT" + packed) << pngChunk("IEND") << std::flush;
    // Tested after the flush, so that an error in writing the last bytes isn't missed.
    if (!isPacked || !file) throw std::runtime_error("Cannot write " + path.string());
}
