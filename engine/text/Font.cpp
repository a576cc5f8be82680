/*
 * Draws characters through FreeType into tiles of the glyph atlas. Font::get shares one font per
 * base name, size and outline, and a font renders a glyph when it is first asked for and keeps it.
 * Faces, fonts, the pixel scale and a generation number lie in one shared object. When the number
 * rises, fonts drop their glyphs, so whoever keeps a pointer to a glyph has to compare the number
 * and ask again. Measures are in points; only the rendering itself multiplies by the pixel scale.
 */
#include "engine/text/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <algorithm>
#include <array>
#include <cmath>
#include <memory>
#include <unordered_map>

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace {

constexpr const char* FallbackFile = "fonts/fallback.ttf";
constexpr std::string_view BoldEnding = "-bold";
constexpr float BoldShare = 0.03f;  // Of the size: what a bold stroke gains.

// Closes its FreeType face when the last font sharing it goes. The face stays null if opening
// failed, hence the check.
struct Face {
    FT_Face face = nullptr;
    ~Face() {
        if (face) FT_Done_Face(face);
    }
};

struct Library {
    FT_Library library = nullptr;
    std::unordered_map<std::string, std::shared_ptr<Face>> faces;  // Null: no such file.
    std::unordered_map<std::string, Ref<Font>> fonts;
    float pixelScale = 1;
    int generation = 0;

    Library() {
        if (FT_Init_FreeType(&library)) logError("FreeType can't be started");
    }
    ~Library() {
        // Fonts share the faces, and FT_Done_FreeType discards what is still open, so the faces
        // have to be closed before it.
        fonts.clear();
        faces.clear();
        FT_Done_FreeType(library);
    }
};

// Built at the first call, so it doesn't depend on the order in which other statics are set up.
Library& fontLibrary() {
    static Library instance;
    return instance;
}

std::shared_ptr<Face> loadFace(const std::string& file) {
    auto& faces = fontLibrary().faces;
    if (const auto known = faces.find(file); known != faces.end()) return known->second;
    std::shared_ptr<Face> face;
    // By its path, so that only the parts are read that hold the glyphs in use.
    if (const std::string path = Files::wholePath(file); !path.empty()) {
        face = std::make_shared<Face>();
        if (FT_New_Face(fontLibrary().library, path.c_str(), 0, &face->face)) {
            logWarning("Font %s can't be read", file.c_str());
            face = nullptr;
        }
    }
    // A failure is kept as null too, so a missing or broken file is tried and warned about just
    // once.
    return faces[file] = face;
}

// "fonts/Round.ttf", "Round.ttf" and "Round" are the same font.
std::string baseName(std::string_view name) {
    if (const auto slash = name.rfind('/'); slash != std::string_view::npos) name.remove_prefix(slash + 1);
    // Only the last ending goes: "A.b.ttf" becomes "A.b". A name whose only dot comes first stays
    // whole instead of becoming empty.
    if (const auto dot = name.rfind('.'); dot != std::string_view::npos && dot > 0)
        name = name.substr(0, dot);
    return std::string(name);
}

Ref<Tile> tileOf(const FT_Bitmap& bitmap) {
    const int width = static_cast<int>(bitmap.width), height = static_cast<int>(bitmap.rows);
    std::vector<std::uint8_t> coverage(bitmap.width * bitmap.rows);
    // Row by row, because the pitch of a FreeType bitmap may be larger than its width.
    for (int y = 0; y < height; ++y)
        std::copy_n(&bitmap.buffer[y * bitmap.pitch], width, &coverage[y * width]);
    // The recipe owns its copy of the coverage, as the FreeType bitmap is freed right after this.
    Tile::Recipe recipe = [width, height, coverage = std::move(coverage)] {
        Image pixels(width, height);
        // The same byte goes into all four channels, which is white already multiplied by its
        // alpha: 0x80 becomes 0x80808080. A paint can then give it a colour.
        std::ranges::transform(coverage, pixels.pixels.begin(),
                               [](auto share) { return share * 0x01010101u; });
        return pixels;
    };
    return make<Tile>(width, height, std::move(recipe), Atlas::ofGlyphs());
}

class FaceFont : public Font {
public:
    FaceFont(std::string name, float size, float outline) : Font(size), m_outline(outline) {
        if (name.ends_with(BoldEnding)) {
            name.resize(name.size() - BoldEnding.size());
            // At size 24 the strokes gain 0.72 points.
            m_weight = size * BoldShare;
        }
        for (const char* ending : {".ttf", ".ttc", ".otf"}) {
            const std::string file = "fonts/" + name + ending;
            // The first ending that gives a readable face wins; an unreadable file leaves the
            // place empty for the next one.
            if (!m_faces[0] && !name.empty() && Files::exists(file)) m_faces[0] = loadFace(file);
        }
        m_faces[1] = loadFace(FallbackFile);
        if (!m_faces[1]) logOnce(LogLevel::Error, std::string("No font ") + FallbackFile);
    }

    // The reference holds until the font forgets its glyphs. Each glyph has its own allocation, so
    // the map may grow without moving those already handed out.
    const Glyph& glyph(char32_t character) override {
        if (m_generation != generation()) forget();
        std::unique_ptr<Glyph>& glyph = character < m_latin.size() ? m_latin[character] : m_others[character];
        if (!glyph) glyph = std::make_unique<Glyph>(render(character));
        return *glyph;
    }

    void forget() {
        m_latin = {};
        m_others.clear();
        m_generation = generation();
    }

private:
    Glyph render(char32_t character) const {
        Glyph glyph;
        const float scale = fontLibrary().pixelScale;
        for (const auto& face : m_faces) {
            if (!face) continue;
            const FT_UInt index = FT_Get_Char_Index(face->face, character);
            // Index 0 means that the face lacks the character. The fallback may answer with it all
            // the same, and then its sign for a missing glyph is drawn.
            if (index == 0 && face != m_faces[1]) continue;
            // Set before each load, since fonts of other sizes share the face. The unit is 1/64
            // pixel, and at 72 dpi a point is a pixel: size 24 at scale 2 gives 3072.
            FT_Set_Char_Size(face->face, 0, static_cast<FT_F26Dot6>(std::lround(size() * scale * 64)), 72,
                             72);
            // Without embedded bitmaps, since the steps in draw() need an outline.
            if (FT_Load_Glyph(face->face, index, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT)) continue;
            glyph.advance = face->face->glyph->advance.x / 64.f / scale;
            draw(*face->face->glyph, glyph, scale);
            return glyph;
        }
        // With no face to draw it, a character is a blank half as wide as the size, so the text
        // around it keeps its place.
        glyph.advance = size() / 2;
        return glyph;
    }

    void draw(FT_GlyphSlotRec_& slot, Glyph& glyph, float scale) const {
        // Emboldening widens the outline by `gain` to one side; moving it back by half keeps the
        // letter centred. The advance was read before and stays that of the plain face.
        if (const FT_Pos gain = std::lround(m_weight * scale * 64)) {
            FT_Outline_Embolden(&slot.outline, gain);
            FT_Outline_Translate(&slot.outline, -gain / 2, -gain / 2);
        }
        FT_Glyph shape = nullptr;
        if (FT_Get_Glyph(&slot, &shape)) return;
        if (m_outline > 0) {
            FT_Stroker stroker = nullptr;
            FT_Stroker_New(fontLibrary().library, &stroker);
            FT_Stroker_Set(stroker, std::lround(m_outline * scale * 64), FT_STROKER_LINECAP_ROUND,
                           FT_STROKER_LINEJOIN_ROUND, 0);
            // Keeps the outer border only, so the result is a fuller letter and not a ring. Text
            // in another colour has to be drawn over it.
            FT_Glyph_StrokeBorder(&shape, stroker, false, true);
            FT_Stroker_Done(stroker);
        }
        // On success the bitmap replaces the outline in `shape`, on failure the outline stays;
        // FT_Done_Glyph below frees either.
        if (FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
            const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(shape);
            const FT_Bitmap& bitmap = drawn->bitmap;
            if (bitmap.width > 0 && bitmap.rows > 0) glyph.patch = Patch::of(tileOf(bitmap));
            glyph.left = drawn->left / scale;
            // `top` counts up from the base line to the upper edge: with a top of 10 and a height
            // of 13 the picture begins 3 pixels below the line.
            glyph.bottom = (drawn->top - glyph.patch.height) / scale;
            glyph.width = glyph.patch.width / scale;
            glyph.height = glyph.patch.height / scale;
        }
        FT_Done_Glyph(shape);
    }

    float m_outline;
    float m_weight = 0;
    int m_generation = generation();
    std::shared_ptr<Face> m_faces[2];
    std::array<std::unique_ptr<Glyph>, 256> m_latin;
    std::unordered_map<char32_t, std::unique_ptr<Glyph>> m_others;
};

}  // namespace

// Size and outline are clamped before the key is made, so values beyond the limits share one font.
// The map holds a reference of its own until tidy() lets go of fonts that nobody else uses.
Ref<Font> Font::get(std::string_view name, float size, float outline) {
    size = std::clamp(size, 1.f, 400.f);
    outline = outline > 0 ? std::min(outline, 32.f) : 0;
    const std::string base = baseName(name);
    Ref<Font>& font = fontLibrary().fonts[base + '/' + std::to_string(size) + '/' + std::to_string(outline)];
    if (!font) font = make<FaceFont>(base, size, outline);
    return font;
}

void Font::setPixelScale(float scale) {
    // An unchanged scale must not raise the generation, or all glyphs would be rendered again for
    // nothing.
    if (scale <= 0 || scale == fontLibrary().pixelScale) return;
    fontLibrary().pixelScale = scale;
    ++fontLibrary().generation;
}

void Font::tidy() {
    constexpr float MostPages = 2;  // Some four thousand glyphs, and many times what a screen shows.
    Library& library = fontLibrary();
    // Glyphs cover the square of the scale: at scale 2 eight pages are allowed in place of two.
    const float area = std::max(1.f, library.pixelScale * library.pixelScale);
    if (static_cast<float>(Atlas::ofGlyphs().pageCount()) <= MostPages * area) return;
    // Raised before the fonts forget, because forget() notes the current number; the other way
    // round they would forget a second time at the next glyph.
    ++library.generation;
    std::erase_if(library.fonts, [](const auto& entry) { return entry.second.isOnlyOwner(); });
    // Done at once, so that the glyphs go now and not when each font is next used. The cast holds
    // because get() puts nothing but FaceFont into the map.
    for (const auto& [name, font] : library.fonts) static_cast<FaceFont&>(*font).forget();
}

float Font::pixelScale() { return fontLibrary().pixelScale; }
int Font::generation() { return fontLibrary().generation; }

// Adds up the advances as if all stood on one line, and so renders each glyph that the font
// doesn't have yet.
float Font::widthOf(std::string_view text) {
    float width = 0;
    while (!text.empty()) width += glyph(takeCharacter(text)).advance;
    return width;
}
