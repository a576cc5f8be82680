#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/Node.h"
#include "engine/draw/Canvas.h"
#include "engine/text/Font.h"

enum class AlignX { Left, Middle, Right };
enum class AlignY { Top, Middle, Bottom };

// A text. Knows its size as soon as it is set. In a box with a width it wraps, between Chinese characters
// and at blanks; a box of height 0 grows with its text.
class Label : public Node {
public:
    struct Style {
        std::string font;
        float size = 24;
        Size box;
        AlignX alignX = AlignX::Middle;
        AlignY alignY = AlignY::Top;
    };
    struct Edge {
        Color color{0, 0, 0};
        float width = 0;
        bool operator==(const Edge&) const = default;
    };
    struct Shadow {
        Color color{0, 0, 0};
        int opacity = 0;
        Vec2 offset{1, -1};
    };

    Label() : Label("", Style{}) {}
    explicit Label(std::string_view text, float size = 24) : Label(text, Style{.size = size}) {}
    Label(std::string_view text, Style style);

    // From now on a text that is given this colour has that edge in place of its own: for colours that
    // the grounds would swallow.
    static void setOutlineOfColor(Color color, Edge outline);

    const std::string& text() const { return m_text; }
    void setText(std::string_view text);
    const Style& style() const { return m_style; }
    void setStyle(Style style);
    void setFontSize(float size);
    void setBox(Size box);
    void setAlign(AlignX x, AlignY y);
    // The widest that a text of one line may be; 0: no limit. What is wider is set smaller, and ends in "…"
    // when that isn't enough. Of figures the long ones are shortened first, and none is ever cut.
    enum class Holds { Words, Numbers };
    void setRoom(float width, Holds holds = Holds::Words);
    static void setShortFigures(std::string (*write)(long long figure));
    void setOutline(Edge outline);
    void setColor(Color color) override;
    void setShadow(Shadow shadow) { m_shadow = shadow; }
    int lineCount() const { return m_lineCount; }

    void draw(Canvas& canvas) const override;
    std::string shownText() const override { return m_written; }

private:
    struct Placed {
        char32_t character;
        Vec2 pen;
        const Font::Glyph* glyph;
        const Font::Glyph* edge;
    };

    void fitRoom();
    void setFonts(float size);
    void chooseEdge();
    void arrange();
    void fetchGlyphs() const;

    std::string m_text, m_written;  // As it was set, and as it is drawn.
    Style m_style;
    float m_room = 0;
    Holds m_holds = Holds::Words;
    Edge m_outline;  // Its own,
    Edge m_edge;     // and the one that is drawn.
    Shadow m_shadow;
    Ref<Font> m_font;
    Ref<Font> m_edgeFont;
    mutable std::vector<Placed> m_glyphs;
    mutable int m_generation = 0;
    int m_lineCount = 0;
};
