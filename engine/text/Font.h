#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/draw/Tile.h"

// One face at one size, whose glyphs are drawn into the atlas when first needed. Glyphs that the face
// lacks come from the fallback font.
class Font : public Object {
public:
    struct Glyph {
        Patch patch;       // Empty for a blank.
        float left = 0;    // From the pen to the picture, in points.
        float bottom = 0;  // From the base line.
        float width = 0;
        float height = 0;
        float advance = 0;
    };

    // By base name, with or without folder and ending; an unknown one gives the fallback. `outline` in points
    // makes the glyphs thicker by that much all around. "NAME-bold" is the face NAME with heavier strokes.
    static Ref<Font> get(std::string_view name, float size, float outline = 0);
    // Pixels for one point: what a window larger than the design area needs to show sharp texts.
    static void setPixelScale(float scale);
    static float pixelScale();
    // Changes whenever glyphs have to be fetched anew.
    static int generation();
    // When too many have gathered, all glyphs go. Those that are still shown come back as they are drawn.
    static void tidy();

    virtual const Glyph& glyph(char32_t character) = 0;

    float size() const { return m_size; }
    // The same for every face, so that texts keep to their boxes.
    float lineHeight() const { return m_size * 1.15f; }
    // From the top of a line down to its base line.
    float baseline() const { return m_size * 0.95f; }
    float widthOf(std::string_view text);

protected:
    explicit Font(float size) : m_size(size) {}

private:
    float m_size;
};
