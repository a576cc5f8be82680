/*
 * Checks rich text from its markup to its taps. Markup is split into segments, and segments become
 * labels and pictures laid out in lines. The tests turn either stage into a short string to
 * compare, then check size, the place taken over from a label, and which segment answers a tap.
 */
#include "libs/richtext/RichText.h"

#include "engine/text/Label.h"
#include "tests/support/Stage.h"

namespace {

class RichTextTest : public StageTest {
protected:
    // What stands in each line, from the top; pictures as *.
    static std::string lines(const RichText& text) {
        std::string all;
        // Stands for "no piece yet", so no slash comes before the first one. This needs pieces at
        // heights of zero or more, and one height for all pieces of a line.
        float y = -1;
        for (const auto& piece : text.children()) {
            if (y >= 0 && piece->position().y != y) all += '/';
            y = piece->position().y;
            const auto* label = dynamic_cast<Label*>(piece.get());
            all += label ? label->text() : "*";
        }
        return all;
    }
};

TEST_F(RichTextTest, readsMarkupHoweverItEnds) {
    // Each segment as tag:text, pictures with their scale, own colours with their parts.
    const auto read = [](std::string_view text) {
        std::string all;
        for (const RichText::Segment& segment : RichText::textAnalysis(text)) {
            all += "[" + segment.tag;
            // Rounded, since a scale such as 0.2f is not exact and cutting it off could miss the
            // whole number.
            if (segment.tag == "Img") all += std::to_string(std::lround(segment.scale * 100));
            if (segment.tag == "Col")
                for (const int shade : {segment.color.r, segment.color.g, segment.color.b})
                    all += " " + std::to_string(shade);
            all += ":" + segment.text + "]";
        }
        return all;
    };
    struct Case {
        std::string_view text, segments;
    };
    // Plain text before a tag makes a segment even when it is empty. A colour part takes three
    // characters: "999", " -1" and "abc" become 255, 0 and 0, and "y" is left as the text. Scales
    // that are infinite, zero or negative become 1. A tag that is never closed takes the rest of
    // the text, and so does a link without a picture's ending.
    for (const auto& [text, segments] : {
             Case{"你获得</Gre胜利>，排名不变。", "[:你获得][Gre:胜利][:，排名不变。]"},
             {"a\r\nb\nc</Chr></Chr>", "[:a][Chr:][:b\nc][Chr:][:][Chr:]"},
             {"</Rgb255 70  5x></Rgb999 -1abcy>", "[:][Col 255 70 5:x][:][Col 255 0 0:y]"},
             {"</Sca0.5Imga.png></Imgb.png>", "[:][Img50:a.png][:][Img100:b.png]"},
             {"</ScainfImga></Sca0.0Imga></Sca-1 Imga>", "[:][Img100:a][:][Img100:a][:][Img100:a]"},
             {"看http://x/a.jpg和http://b.png", "[:看][HttpImg:http://x/a.jpg][:和][HttpImg:http://b.png]"},
             {"http://x http://y", "[:][HttpImg:http://x http://y]"},
             {"</", "[:][:]"},
             {"</Re", "[:][Re:]"},
             {"</Red", "[:][Red:]"},
             {"</Redlost", "[:][Red:lost]"},
             {"</Rgb25", "[:][Col 25 0 0:]"},
             {"</Sca0.", "[:][Img100:]"},
             {"</Rgb1>2", "[:][Col 1 0 0:]"},
         })
        EXPECT_EQ(read(text), segments) << text;
    // What the helpers write must be read back as the same segments.
    EXPECT_EQ(read(RichText::colored(Color{255, 70, 5}, "x") + RichText::picture("a.png", 0.2f)),
              "[:][Col 255 70 5:x][:][Img20:a.png]");
}

TEST_F(RichTextTest, wrapsBetweenCharactersAndBeforePictures) {
    struct Case {
        float width;
        const char* text;
        const char* lines;
    };
    // A character of size 20 is 20 points wide, so 80 and 99 both hold four. Closing marks don't
    // begin a line and opening ones don't end it: the neighbour moves along, unless there are only
    // marks. Numbers and words stay whole, even across segments, as in "BOSS". A width of 5 still
    // places one character a line, while zero or less means no wrapping. Pictures that can't be
    // shown leave no gap.
    for (const auto& [width, text, expected] : {
             Case{0, "一二三四五六", "一二三四五六"},
             {80, "一二三四五六七八九", "一二三四/五六七八/九"},
             {99, "一二</Red三四五六七>八", "一二三四/五六七八"},
             {80, "一二三四，五", "一二三/四，五"},
             {80, "一二</Red三四></Gre！>”五", "一二三/四！”五"},
             {80, "一二三（</Red四>）", "一二三/（四）"},
             {80, "一</Imgui/kit/coin.png>。", "一/*。"},
             {40, "。。。", "。。/。"},
             {80, "一二三4567八", "一二三/4567八"},
             {80, "一二</Red三B>OSS", "一二三/BOSS"},
             {5, "一二三", "一/二/三"},
             {-3, "一二三", "一二三"},
             {80, "一二</Imgui/kit/coin.png>三", "一二/*三"},
             {80, "</Imgno/such.png></Img../ccb/x.png></Img/dev/zero>一", "一"},
             {0, "一\r\n二\n三</Chr></Chr>四", "一/二/三/四"},
         })
        EXPECT_EQ(lines(*RichText::createText(text, {.size = 20, .width = width})), expected) << text;
}

TEST_F(RichTextTest, endsWhereItsLinesDo) {
    // The dots are added behind the last line kept, even when four characters already fill its 80
    // points. Text that fits in two lines gets none.
    for (const auto& [text, expected] : {std::pair{"一二三四五六七八九十", "一二三四/五六七八…"},
                                         {"一二三四五六七八", "一二三四/五六七八"},
                                         {"一\n二\n三", "一/二…"}})
        EXPECT_EQ(lines(*RichText::createText(text, {.size = 20, .width = 80, .mostLines = 2})), expected)
            << text;
}

TEST_F(RichTextTest, isAsLargeAsItsText) {
    const Ref<RichText> text = RichText::createText("一二</Chr></Chr>三", {.size = 20});
    // Two characters make the width of 40. A line with text is 23 high, an empty one 20.
    EXPECT_EQ(text->realSize(), (Size{40, 23 + 20 + 23}));
    text->setSize({480, 180});
    // Setting a size doesn't stretch the text: the box stays 5 points wider than the 40 it
    // measured.
    EXPECT_EQ(text->getSize(), (Size{45, 66}));
    // No part of a text leaves its box, wherever its wide characters are.
    const Ref<RichText> uneven =
        RichText::createText("宽宽宽宽宽宽宽宽宽宽iiiiiiiiiiiiiiiiiiiiiiii", {.size = 20, .width = 100});
    EXPECT_LE(uneven->realSize().width, 100);
}

// In a box it lies as the label's text did; else it stands on the label's anchor.
TEST_F(RichTextTest, takesThePlaceOfALabel) {
    struct Case {
        Size box;
        Vec2 anchor;
        const char* lines;
        Rect place;
    };
    // The first box spans 160 to 240 and 250 to 350, so two lines of 46 in its middle start at 300
    // - 23 = 277. Without a box the single line is centred on the anchor's height: 300 - 11.5 =
    // 288.5.
    for (const auto& [box, anchor, expected, place] :
         {Case{{80, 100}, {0.5f, 0.5f}, "一二三四/五", {160, 277, 85, 46}},
          {{0, 0}, {0, 0.5f}, "一二三四五", {200, 288.5f, 105, 23}}}) {
        const Ref<Node> cell = make<Node>();
        const Ref<Label> label = make<Label>(
            "old", Label::Style{.size = 20, .box = box, .alignX = AlignX::Left, .alignY = AlignY::Middle});
        label->setAnchor(anchor);
        label->setPosition(200, 300);
        cell->addChild(label);
        const RichText* text = nullptr;
        // The second call has to replace the first text, or the cell would have three children
        // instead of two.
        for (const char* words : {"</Red一>", "一二</Red三四五>"}) text = RichText::inPlaceOf(label, words);
        EXPECT_EQ(cell->childCount(), 2);
        EXPECT_FALSE(label->isVisible());
        EXPECT_EQ(lines(*text), expected);
        EXPECT_EQ(text->box(), place);
    }
    EXPECT_EQ(RichText::inPlaceOf(nullptr, "一"), nullptr);
}

TEST_F(RichTextTest, tellsOfTapsOnItsSegmentOrOnAllOfIt) {
    const Ref<Node> scene = make<Node>();
    director.run(scene);
    // The taps land on segment 0, on segment 1 and beside the text. Minus one listens to all
    // segments, and an index past the end to none.
    for (const auto& [index, taps] : {std::pair{-1, "tap tap "}, {1, "tap "}, {7, ""}}) {
        const Ref<RichText> text = RichText::createText(
            "一二</Red三四>",
            {.size = 20, .onClick = [this](RichText&) { log += "tap "; }, .clickIndex = index});
        text->setPosition(400, 400);
        scene->addChild(text);
        pass(0.1);
        tap({390, 400});
        tap({410, 400});
        tap({500, 400});
        EXPECT_EQ(take(), taps) << index;
        text->removeFromParent();
    }
}

}  // namespace
