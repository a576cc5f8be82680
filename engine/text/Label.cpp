/*
 * Lays a text out as glyphs with pen positions and draws them in up to three layers. Changes of
 * text, style, box or room end in arrange(), which fits the text to its room, cuts it into lines,
 * sets the node's size and places the pens. Colour and outline change only the edge, which leaves
 * the pens alone. The placed glyphs point into the fonts, so draw() fetches them anew when the
 * font generation has changed.
 */
#include "engine/text/Label.h"

#include <charconv>

#include "engine/core/Text.h"
#include "engine/text/LineBreaks.h"

namespace {

// Between these a line may break without a blank.
bool isIdeograph(char32_t c) {
    // Han characters, kana, Hangul syllables and the full-width forms, by their Unicode ranges.
    return (c >= 0x2e80 && c <= 0xa4cf) || (c >= 0xac00 && c <= 0xd7a3) || (c >= 0xf900 && c <= 0xfaff) ||
           (c >= 0xfe30 && c <= 0xfe4f) || (c >= 0xff00 && c <= 0xffef) || c >= 0x20000;
}

// The characters from `from` up to but without `to`. At a wrap, the blanks before the break count
// neither in the range nor in the width.
struct Line {
    std::size_t from, to;
    float width;
};

// Cuts the text into lines no wider than `box`; 0 means that only line breaks count.
std::vector<Line> breakLines(const std::u32string& text, Font& font, float box) {
    std::vector<Line> lines;
    // `breakAt` is the latest place where the line may be cut, and `widthAtBreak` the width up to
    // there. As long as `breakAt` equals `from` there is no such place.
    std::size_t from = 0, breakAt = 0;
    float width = 0, widthAtBreak = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char32_t c = text[i];
        if (c == U'\n') {
            lines.push_back({from, i, width});
            from = breakAt = i + 1;
            width = widthAtBreak = 0;
            continue;
        }
        // A break comes before `c`, but not before a blank, so blanks stay at the end of the
        // earlier line, where they are trimmed.
        if (i > from && (isIdeograph(c) || isIdeograph(text[i - 1]) || text[i - 1] == U' ') && c != U' ' &&
            !clingTogether(text[i - 1], c))
            breakAt = i, widthAtBreak = width;
        const float advance = font.glyph(c).advance;
        // The small allowance keeps rounding from wrapping a text in a box of just its width. At
        // least one character goes on each wrapped line, even if it is wider than the box. Blanks
        // may stick out.
        if (box > 0 && width + advance > box + 0.01f && i > from && c != U' ') {
            if (breakAt <= from) breakAt = i, widthAtBreak = width;  // A word longer than the line.
            std::size_t end = breakAt;
            while (end > from && text[end - 1] == U' ') widthAtBreak -= font.glyph(text[--end]).advance;
            lines.push_back({from, end, widthAtBreak});
            from = breakAt;
            width = 0;
            // What stood behind the break now opens the new line. With characters 10 wide and a
            // box of 45, "ab cd" overflows at "d": the line "ab" is kept with width 20, and "c" is
            // measured again as 10 before "d" is added.
            for (std::size_t k = from; k < i; ++k) width += font.glyph(text[k]).advance;
        }
        width += advance;
    }
    // Also for an empty text or after a final line break, so there is always at least one line.
    lines.push_back({from, text.size(), width});
    return lines;
}

// Shared by all labels. Until it is replaced, figures are written in full.
std::string (*shortFigure)(long long) = [](long long figure) { return std::to_string(figure); };

// Hands each run of digits to shortFigure and copies the rest. "12000/500" has two figures, and so
// has "1.5", as signs and points are not part of a run.
std::string withShortFigures(std::string_view text) {
    std::string written;
    while (!text.empty()) {
        const std::size_t first = std::min(text.find_first_of("0123456789"), text.size());
        written += text.substr(0, first);
        text.remove_prefix(first);
        const std::size_t end = std::min(text.find_first_not_of("0123456789"), text.size());
        long long figure = 0;
        // A run too long for a long long fails here and is copied as it stands.
        const bool isFigure = std::from_chars(text.data(), text.data() + end, figure).ec == std::errc();
        written += isFigure ? shortFigure(figure) : std::string(text.substr(0, end));
        text.remove_prefix(end);
    }
    return written;
}

std::vector<std::pair<Color, Label::Edge>>& outlinesOfColors() {
    static std::vector<std::pair<Color, Label::Edge>> outlines;
    return outlines;
}

}  // namespace

Label::Label(std::string_view text, Style style) : m_text(text), m_style(std::move(style)) {
    setAnchor({0.5f, 0.5f});
    setFonts(m_style.size);
    arrange();
}

void Label::setShortFigures(std::string (*write)(long long figure)) { shortFigure = write; }

// Keeps one entry per colour, the latest. Labels that have the colour already take the edge at
// their next setColor() or setOutline().
void Label::setOutlineOfColor(Color color, Edge outline) {
    std::erase_if(outlinesOfColors(), [&](const auto& known) { return known.first == color; });
    outlinesOfColors().emplace_back(color, outline);
}

void Label::setText(std::string_view text) {
    if (text == m_text) return;
    m_text = text;
    arrange();
}

void Label::setStyle(Style style) {
    m_style = std::move(style);
    setFonts(m_style.size);
    arrange();
}

// Both fonts have the same size, so that edge and letter fit on the same pen. Without an edge the
// second is null, which the drawing checks for.
void Label::setFonts(float size) {
    m_font = Font::get(m_style.font, size);
    m_edgeFont = m_edge.width > 0 ? Font::get(m_style.font, size, m_edge.width) : nullptr;
}

void Label::setFontSize(float size) {
    Style style = m_style;
    style.size = size;
    setStyle(std::move(style));
}

void Label::setBox(Size box) {
    m_style.box = box;
    arrange();
}

void Label::setAlign(AlignX x, AlignY y) {
    m_style.alignX = x, m_style.alignY = y;
    arrange();
}

void Label::setRoom(float width, Holds holds) {
    m_room = width, m_holds = holds;
    arrange();
}

// Tries the mildest means first: shorter figures, then a smaller size, then cutting words. The
// style keeps its own size, from which each call starts again. From 25 the steps are 23, 21 and
// 20.
void Label::fitRoom() {
    constexpr float Smallest = 20;
    m_written = m_text;
    if (m_room <= 0) return;
    float size = m_style.size;
    const auto isTooWide = [&] { return Font::get(m_style.font, size)->widthOf(m_written) > m_room; };
    if (m_holds == Holds::Numbers && isTooWide()) m_written = withShortFigures(m_text);
    while (isTooWide() && size > Smallest) size = std::max(Smallest, size - 2);
    // Reached with a text still too wide only at the smallest size. "Hello" becomes "Hell…", then
    // "Hel…"; one character is kept even if that is too wide.
    for (int kept = countCharacters(m_text) - 1; m_holds == Holds::Words && isTooWide() && kept > 0; --kept)
        m_written = std::string(firstCharacters(m_text, kept)) + "…";
    // Compared with the font in use and not with the style, so a shorter text in the same room
    // gets its larger font back.
    if (size != m_font->size()) setFonts(size);
}

void Label::setOutline(Edge outline) {
    m_outline = outline;
    chooseEdge();
}

void Label::setColor(Color color) {
    Node::setColor(color);
    chooseEdge();
}

// An edge set for the text's colour goes before the label's own, even one of width 0, which then
// removes it.
void Label::chooseEdge() {
    Edge edge = m_outline;
    for (const auto& [ofText, outline] : outlinesOfColors())
        if (ofText == color()) edge = outline;
    if (edge == m_edge) return;
    m_edge = edge;
    // The size comes from the font in use, which the room may have made smaller than the style
    // says.
    m_edgeFont = edge.width > 0 ? Font::get(m_style.font, m_font->size(), edge.width) : nullptr;
    fetchGlyphs();
}

void Label::arrange() {
    fitRoom();
    std::u32string characters;
    for (std::string_view rest = m_written; !rest.empty();) {
        const char32_t character = takeCharacter(rest);
        // Of what no font shows, such as the end of a line from Windows, only a break counts.
        if (character >= U' ' || character == U'\n') characters.push_back(character);
    }
    const std::vector<Line> lines = breakLines(characters, *m_font, m_style.box.width);
    m_lineCount = static_cast<int>(lines.size());

    Size box = m_style.box;
    const float height = m_font->lineHeight() * m_lineCount;
    // A side of 0 is filled in from the text: the widest line, or the height of all lines.
    if (box.width <= 0)
        for (const Line& line : lines) box.width = std::max(box.width, line.width);
    if (box.height <= 0) box.height = height;
    setSize(box);

    m_glyphs.clear();
    // Negative if the text is higher than its box; it then sticks out below, on both sides or
    // above, depending on the alignment.
    const float free = box.height - height;
    float y = box.height -
              (m_style.alignY == AlignY::Top      ? 0
               : m_style.alignY == AlignY::Middle ? free / 2
                                                  : free) -
              m_font->baseline();
    for (const Line& line : lines) {
        const float spare = box.width - line.width;
        float x = m_style.alignX == AlignX::Left ? 0 : m_style.alignX == AlignX::Middle ? spare / 2 : spare;
        for (std::size_t i = line.from; i < line.to; ++i) {
            m_glyphs.push_back({characters[i], {x, y}, nullptr, nullptr});
            x += m_font->glyph(characters[i]).advance;
        }
        y -= m_font->lineHeight();
    }
    fetchGlyphs();
}

// Const, with mutable fields, because draw() needs it too.
void Label::fetchGlyphs() const {
    m_generation = Font::generation();
    for (Placed& placed : m_glyphs) {
        placed.glyph = &m_font->glyph(placed.character);
        placed.edge = m_edgeFont ? &m_edgeFont->glyph(placed.character) : nullptr;
    }
}

void Label::draw(Canvas& canvas) const {
    if (m_glyphs.empty() || opacity() == 0) return;
    if (m_generation != Font::generation()) fetchGlyphs();
    // A text that is neither scaled nor turned falls on whole pixels, or it would blur.
    const Transform& t = canvas.transform();
    const bool isPlain = t.isUpright() && t.a == 1 && t.d == 1;
    const float pixels = Font::pixelScale();
    // Rounds the place on the screen and not within the node. With place 10.3, origin 5.5 and 2
    // pixels per point, 31.6 becomes pixel 32, which gives back 10.5.
    const auto settled = [&](float place, float origin) {
        return isPlain ? std::round((place + origin) * pixels) / pixels - origin : place;
    };
    // Draws one layer of the whole text; `which` picks the letter or its edge from each placed
    // glyph.
    const auto pass = [&](const Font::Glyph* Placed::*which, Vec2 offset, const Paint& paint) {
        for (const Placed& placed : m_glyphs) {
            const Font::Glyph& glyph = *(placed.*which);
            if (glyph.patch.tile)
                canvas.patch(
                    glyph.patch,
                    {settled(placed.pen.x + glyph.left + offset.x, t.tx),
                     settled(placed.pen.y + glyph.bottom + offset.y, t.ty), glyph.width, glyph.height},
                    paint);
        }
    };
    const auto alpha = static_cast<std::uint8_t>(opacity());
    // From back to front: shadow, edge, letters. The edge is a full shape and would hide letters
    // drawn before it. With an edge the shadow takes its wider shape.
    if (m_shadow.opacity > 0)
        pass(m_edgeFont ? &Placed::edge : &Placed::glyph, m_shadow.offset,
             {.color = m_shadow.color, .opacity = static_cast<std::uint8_t>(m_shadow.opacity * alpha / 255)});
    if (m_edgeFont) pass(&Placed::edge, {}, {.color = m_edge.color, .opacity = alpha});
    pass(&Placed::glyph, {}, {.color = color(), .opacity = alpha});
}
