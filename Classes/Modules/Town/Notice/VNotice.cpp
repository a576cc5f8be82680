#include "Classes/Modules/Town/Notice/VNotice.h"

#include "engine/core/Text.h"
#include "engine/time/Actions.h"
#include "libs/UI/UIMarquee.h"
#include "libs/richtext/RichText.h"

namespace {

// Along the lower edge, where pages have nothing.
constexpr Vec2 BarShown{280, 0}, BarHidden{280, -24};
constexpr Size StripSize{600, 24};
constexpr double SlideSeconds = 0.2;

Ref<Node> itemOfNotice(const std::string& text) {
    constexpr float Gap = 60;
    const auto words = RichText::createText(onOneLine(text), {.size = 20});
    words->setAnchor({0, 0.5f});
    words->setPosition(0, StripSize.height / 2);
    const Ref<Node> item = make<Node>();
    item->setSize({words->realSize().width + Gap, StripSize.height});
    item->addChild(words);
    return item;
}

}  // namespace

VNotice::VNotice() : m_bar(Sprite::create("ui/arena/gg_tiao.png")) {
    m_bar->setAnchor({});
    m_bar->setPosition(BarHidden);
    m_bar->setVisible(false);
    addChild(m_bar);
}

void VNotice::showNotice(const std::vector<std::string>& texts) {
    if (texts.empty()) return;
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
    m_bar->stopActions();
    m_bar->run(act::sequence({act::show(), act::moveTo(SlideSeconds, BarShown)}));
}

void VNotice::slideOut() {
    m_bar->removeAllChildren();
    m_bar->run(act::sequence({act::moveTo(SlideSeconds, BarHidden), act::hide()}));
}
