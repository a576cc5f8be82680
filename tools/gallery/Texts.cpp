/*
 * Shows how labels lay out and decorate their text. Three samples from a table are set each on a
 * panel, then come a title with outline and shadow and a row of digits from a bitmap font. The
 * labels are measured after they are made, so the panels fit whatever the style led to.
 */
#include "engine/Sprite.h"
#include "engine/text/BitmapLabel.h"
#include "engine/text/Label.h"
#include "tools/gallery/Gallery.h"

namespace {

// Texts in their boxes: wrapped, aligned, edged, in both languages and in a bitmap font.
Ref<Node> makePage() {
    struct Sample {
        Label::Style style;
        Vec2 place;
        const char* text;
    };
    // A box of 60 has room for two characters of size 28 on a line, so the last sample breaks into
    // several lines.
    const Sample samples[] = {
        {{.size = 28, .box = {360, 0}, .alignX = AlignX::Left},
         {220, 560},
         "探索完成拉，快去看看武将们带回了什么吧！Every hero came home (12 of 12)."},
        {{.size = 28, .box = {360, 160}, .alignX = AlignX::Right, .alignY = AlignY::Bottom},
         {640, 560},
         "勇者の旅が始まります。\n右下に揃える"},
        {{.size = 28, .box = {60, 0}}, {1000, 520}, "窄框里的文字"},
    };
    Ref<Node> page = make<Node>();
    for (const Sample& sample : samples) {
        Ref<Label> label = make<Label>(sample.text, sample.style);
        Ref<NineSlice> ground = NineSlice::create("ui/kit/panel_blue.png");
        // No margin here: the panel ends where the label does, which makes its box and the
        // alignment inside it visible.
        ground->setSize(label->size());
        ground->setPosition(sample.place);
        label->setPosition(sample.place);
        page->addChild(ground);
        page->addChild(label);
    }
    Ref<Label> title = make<Label>("描边 Outline", 64);
    title->setColor({255, 214, 120});
    title->setOutline({{60, 20, 0}, 3});
    title->setShadow({.opacity = 160, .offset = {3, -4}});
    title->setPosition(400, 260);
    page->addChild(title);
    Ref<BitmapLabel> digits = make<BitmapLabel>("1234567890", "ui/atlaslabel/cg.fnt");
    digits->setPosition(900, 260);
    page->addChild(digits);
    return page;
}

// The rich text page uses the names `page` and `makePage` too; the unnamed namespace keeps them
// apart.
const GalleryPage page("texts", makePage);

}  // namespace
