/*
 * Puts samples of rich text side by side on one page: colours, pictures, line breaks, wrapping and
 * taps. A table holds the place, the text and the style of each sample, and one loop turns its
 * entries into a text and the panel behind it. To try another markup, add an entry to the table.
 */
#include "engine/Sprite.h"
#include "libs/richtext/RichText.h"
#include "tools/gallery/Gallery.h"

namespace {

// Every markup, and texts that wrap, each on a ground of its own size.
Ref<Node> makePage() {
    // Nine words in a row, each the name of a colour written in that colour; the space at the end
    // keeps them apart.
    std::string colors;
    for (const std::string_view name :
         {RichText::RICH_CORWHITE, RichText::RICH_CORRED, RichText::RICH_CORBLUE, RichText::RICH_CORYELLOW,
          RichText::RICH_CORGREEN, RichText::RICH_CORCYAN, RichText::RICH_CORGRAY, RichText::RICH_CORPURPLE,
          RichText::RICH_CORBLACK})
        colors += RichText::colored(name, std::string(name) + " ");
    struct Sample {
        Vec2 place;
        std::string text;
        RichText::Style style;
    };
    const Sample samples[] = {
        {{320, 640}, colors + RichText::colored(Color{255, 70, 160}, "Rgb"), {.size = 26}},
        {{320, 520},
         "小明，你对</Yel张三丰>进行挑战，获得</Gre胜利>，排名不变。再接再厉，明天继续挑战更强的对手！",
         {.width = 480}},
        {{960, 560},
         "是否确认领取 </Red5星卷轴>?</Chr></Chr></Red领取后将清空奖励重新开始命运之轮>",
         {.size = 30, .width = 480}},
        {{320, 330},
         "花费 " + RichText::picture("ui/kit/coin.png", 0.7f) +
             "120 与 </Imgui/kit/gem.png>3 进行刷新，见 "
             "http://example.com/a.png 图",
         {.width = 420}},
        {{960, 330}, "第一行\n第二行\r\n</Cya第三行 The third line is a good deal longer>", {.width = 360}},
        {{200, 140}, "窄框文字", {.width = 10}},
        {{640, 140},
         "点击 </Gre这里> 或 </Imgui/kit/star.png>",
         {.onClick =
              [](RichText& text) {
                  // A tap appends to the text that is already shown. The panel was measured when
                  // the page was made, so it does not grow with it.
                  text.pushBackElement({.text = "！", .color = {255, 214, 120}});
              },
          .clickIndex = 1}},
        {{1000, 140}, "整段都可以点击", {.onClick = [](RichText& text) { text.setOpacity(120); }}},
    };
    Ref<Node> page = make<Node>();
    for (const Sample& sample : samples) {
        Ref<RichText> text = RichText::createText(sample.text, sample.style);
        Ref<NineSlice> ground = NineSlice::create("ui/kit/panel_blue.png");
        // The text is laid out first, because its size decides the panel's: 30 more each way
        // leaves 15 on a side, so a text 450 wide gets a panel of 480.
        ground->setSize({text->size().width + 30, text->size().height + 30});
        ground->setPosition(sample.place);
        text->setPosition(sample.place);
        // The panel goes in before the text, so that it lies behind it.
        page->addChild(ground);
        page->addChild(text);
    }
    return page;
}

const GalleryPage page("richtext", makePage);

}  // namespace
