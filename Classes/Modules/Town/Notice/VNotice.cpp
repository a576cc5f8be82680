/*
 * Draws the notice bar and moves it in and out. showNotice fills it with a marquee and slides it
 * in; when the marquee has finished, slideOut empties it and slides it away. Apart from this, a
 * timer runs keepOff ten times a second, which moves the whole node up or down to suit the page,
 * while the slides move only m_bar inside it.
 */
#include "Classes/Modules/Town/Notice/VNotice.h"

#include "Classes/ViewBase/Toolbox.h"
#include "Classes/ViewBase/VScene.h"
#include "engine/core/Text.h"
#include "engine/time/Actions.h"
#include "libs/UI/FadingEdge.h"
#include "libs/UI/UIMarquee.h"
#include "libs/richtext/RichText.h"

namespace {

constexpr Size BarSize{720, 26}, StripSize{600, 26};
constexpr Vec2 BarShown{280, 0}, BarHidden{-BarSize.width, 0};
// Below the line of titles and bars, above the panels: pages have nothing to read or press there. Tall
// dialogs and results have their title there, and nothing at the stage's edge.
constexpr float OnPages = 613, OverTitles = 694;
constexpr double SlideSeconds = 0.2;
constexpr Color BarColor{0x17, 0x0d, 0x10};  // Of its picture.

Ref<Node> itemOfNotice(const std::string& text) {
    constexpr float Gap = 60;
    const auto words = RichText::createText(onOneLine(text), {.size = 20});
    words->setAnchor({0, 0.5f});
    words->setPosition(0, StripSize.height / 2);
    const Ref<Node> item = make<Node>();
    // The gap is part of the item's width, so that one notice keeps off the next: words 200 wide
    // make an item of 260.
    item->setSize({words->realSize().width + Gap, StripSize.height});
    item->addChild(words);
    return item;
}

// What passes sinks into the bar before its clip would cut it.
void addEnds(Node& bar) {
    // Left is (720 - 600) / 2 = 60 and Right is 660, so the fades cover 60 to 116 and 604 to 660,
    // just inside the strip's ends.
    constexpr float Width = 56, Left = (BarSize.width - StripSize.width) / 2, Right = Left + StripSize.width;
    bar.addChild(fadingEdge({Left, 0, Width, StripSize.height}, {1, 0}, BarColor), 1);
    bar.addChild(fadingEdge({Right - Width, 0, Width, StripSize.height}, {-1, 0}, BarColor), 1);
}

}  // namespace

VNotice::VNotice() : m_bar(NineSlice::create("ui/arena/gg_tiao.png")) {
    m_bar->setSize(BarSize);
    m_bar->setAnchor({});
    m_bar->setPosition(BarHidden);
    m_bar->setVisible(false);
    addChild(m_bar);
    // Called once by hand, or the bar would stand at the wrong height until the timer's first
    // turn.
    keepOff();
    every(0.1, "keep off", [this] { keepOff(); });
}

void VNotice::keepOff() {
    const VScene* page = VScene::running();
    // Anything in front of the running page, such as a dialog, takes the room away. With neither a
    // page nor a view in front, both sides are null and the bar stays at the lower height.
    const bool hasRoom = viewInFront() == page && (!page || page->hasRoomForNotices());
    setPosition(0, hasRoom ? OnPages : OverTitles);
}

void VNotice::showNotice(const std::vector<std::string>& texts) {
    if (texts.empty()) return;
    // The callbacks hold copies of the texts, since the marquee asks for them long after the
    // caller's vector may be gone.
    const auto strip =
        UIMarquee::createWithDelegate(StripSize,
                                      {.count = [texts] { return static_cast<int>(texts.size()); },
                                       .item = [texts](int i) { return itemOfNotice(texts[i]); },
                                       .finished = [this] { slideOut(); }},
                                      1);
    strip->setPlacedByAnchor(true);
    strip->setAnchor({0.5f, 0.5f});
    strip->setPosition(m_bar->size().at({0.5f, 0.5f}));
    m_bar->removeAllChildren();
    m_bar->addChild(strip);
    addEnds(*m_bar);
    // A slide out may still be under way. It ends in hide, which would make the new notices
    // vanish.
    m_bar->stopActions();
    m_bar->run(act::sequence({act::show(), act::moveTo(SlideSeconds, BarShown)}));
}

void VNotice::slideOut() {
    m_bar->removeAllChildren();
    // Hiding comes after the move, or the bar would be gone at once instead of sliding.
    m_bar->run(act::sequence({act::moveTo(SlideSeconds, BarHidden), act::hide()}));
}
