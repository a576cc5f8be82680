/*
 * Checks labels by what they draw as well as by what they say: how they wrap, shrink, shorten and
 * align their text, and which glyphs and outlines they use. inkOf() draws a label into a canvas of
 * its own and measures the vertices, so positions are tested without looking at pixels. Glyphs lie
 * in an atlas that all labels share, and the outline of a colour and the short form of figures are
 * set for all labels too.
 */
#include "engine/text/Label.h"

#include "engine/draw/Canvas.h"
#include "tests/support/Stage.h"

namespace {

class LabelTest : public StageTest {
protected:
    // The rectangle that all drawn glyphs take.
    static Rect inkOf(const Label& label) {
        Canvas canvas;
        canvas.clear({-1000, -1000, 3000, 3000});
        label.draw(canvas);
        // The corners start inside out, so the first vertex sets both. A label that draws nothing
        // comes out with a negative size of about -2e9.
        Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
        for (const Vertex& v : canvas.vertices()) {
            low = {std::min(low.x, v.x), std::min(low.y, v.y)};
            high = {std::max(high.x, v.x), std::max(high.y, v.y)};
        }
        return {low.x, low.y, high.x - low.x, high.y - low.y};
    }
};

TEST_F(LabelTest, textsWrapInsideTheirBoxes) {
    struct Case {
        const char* text;
        float width;
        int lines;
    };
    // A width of 0 sets no limit. Empty text still takes one line, \r\n counts as one break, and a
    // break at the end opens an empty line, so "one\r\ntwo\n" has three lines and a height of 3 *
    // 23 = 69.
    const Case cases[] = {
        {"", 0, 1},
        {"one\r\ntwo\n", 0, 3},
        {"a few short words", 130, 2},
        {"Donaudampfschifffahrtsgesellschaft", 100, 4},  // Longer than the line.
        {"三国时代的英雄们在这里聚集", 100, 3},          // Five of 20 points a line.
        {"三国时代，英雄们", 80, 3},                     // No line begins with a comma.
        {"冒険の始まりだ！行こう", 120, 2},
    };
    for (const Case& one : cases) {
        const Ref<Label> label =
            make<Label>(one.text, Label::Style{.size = 20, .box = {one.width, 0}, .alignX = AlignX::Left});
        EXPECT_EQ(label->lineCount(), one.lines) << one.text;
        EXPECT_FLOAT_EQ(label->size().height, 23.f * one.lines) << one.text;
        if (one.width == 0) continue;
        const Rect ink = inkOf(*label);
        EXPECT_GE(ink.x, -1.5f) << one.text;
        EXPECT_LE(ink.right(), one.width + 1.5f) << one.text;
        EXPECT_GE(ink.y, -1) << one.text;
        EXPECT_LE(ink.top(), label->size().height + 1) << one.text;
    }
}

TEST_F(LabelTest, aTextOfOneLineKeepsToItsRoom) {
    Label::setShortFigures([](long long figure) { return std::to_string(figure / 10'000) + "W"; });
    struct Case {
        const char* text;
        Label::Holds holds;
        float room;
        const char* shown;
    };
    // A character takes about 28 points, so four need 112 of the 120 and stay as they are. Six
    // would need 168 and are shown smaller, while eight would need 224 and end in an ellipsis.
    // Numbers are not cut, as that would change their value: 1500000000 / 10000 gives 150000W.
    for (const auto& [text, holds, room, shown] :
         {Case{"东方不败", Label::Holds::Words, 120, "东方不败"},
          {"东方不败大侠", Label::Holds::Words, 120, "东方不败大侠"},  // Smaller.
          {"东方不败万年长青", Label::Holds::Words, 120, "东方不败万…"},
          {"x150000", Label::Holds::Numbers, 400, "x150000"},
          {"x1500000000", Label::Holds::Numbers, 120, "x150000W"}}) {
        const Ref<Label> label = make<Label>(text, 28);
        label->setRoom(room, holds);
        EXPECT_EQ(label->shownText(), shown);
        EXPECT_LE(label->size().width, room) << text;
        // Shortening affects only what is shown, and the label still returns the full text.
        EXPECT_EQ(label->text(), text);
        label->setText("口");
        EXPECT_NEAR(label->size().width, 28, 1) << "the next one is as large as ever";
    }
}

TEST_F(LabelTest, standsWhereItsAlignmentSays) {
    const Ref<Label> label = make<Label>("口", Label::Style{.size = 20, .box = {200, 100}});
    // The middle of a glyph of 20 points lies 10 from the edge it leans on, in a box of 200 by
    // 100. The y values fall because y grows upwards and the first alignment is the top. The casts
    // below rely on that order of the enums.
    const Vec2 places[] = {{10, 90}, {100, 50}, {190, 10}};
    for (int x = 0; x < 3; ++x)
        for (int y = 0; y < 3; ++y) {
            label->setAlign(static_cast<AlignX>(x), static_cast<AlignY>(y));
            EXPECT_NEAR(inkOf(*label).middle().x, places[x].x, 3);
            EXPECT_NEAR(inkOf(*label).middle().y, places[y].y, 4);
        }
}

TEST_F(LabelTest, glyphsOfBothScriptsAndNoneForWhatIsUnknown) {
    const Ref<Font> font = Font::get("no such font", 32);
    const auto picture = [&](char32_t character) {
        return font->glyph(character).patch.tile->image().pixels;
    };
    // This code point is reserved as no character, so its picture is the one that stands for
    // unknown glyphs.
    const auto unknown = picture(U'\U0010fffe');
    for (const char32_t character : std::u32string_view(U"A刘備のカäЖ"))
        EXPECT_NE(picture(character), unknown);
    // A name with folder and ending leads to the same font object as the bare name.
    EXPECT_EQ(Font::get("fonts/fallback.ttf", 32).get(), Font::get("fallback", 32).get());
}

TEST_F(LabelTest, glyphsDontPileUpAndWhatIsShownKeepsItsOwn) {
    const Ref<Label> label = make<Label>("刘备", 150);
    const Rect before = inkOf(*label);
    // Asks for new large glyphs until they fill four pages. No label shows them, so after the 1.1
    // seconds below only the page with the label's own glyphs is left.
    for (char32_t character = U'一'; Atlas::ofGlyphs().pageCount() < 4; ++character)
        Font::get("", 150)->glyph(character);
    pass(1.1);
    EXPECT_EQ(inkOf(*label), before);
    EXPECT_EQ(Atlas::ofGlyphs().pageCount(), 1);
}

TEST_F(LabelTest, aColourBringsItsOutlineAndTakesItAwayAgain) {
    const Color dim{90, 1, 2};
    Label::setOutlineOfColor(dim, {.color = {255, 255, 255}, .width = 4});
    const Ref<Label> label = make<Label>("赤霄剑");
    // The label has an outline of its own, which that of the colour covers for a time and which
    // has to return with the old width.
    label->setOutline({.width = 1});
    const float own = inkOf(*label).width;
    label->setColor(dim);
    EXPECT_GT(inkOf(*label).width, own + 4);
    label->setColor({});
    EXPECT_EQ(inkOf(*label).width, own) << "cells are used again";
}

}  // namespace
