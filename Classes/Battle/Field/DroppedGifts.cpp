#include "Classes/Battle/Field/DroppedGifts.h"

#include <algorithm>

#include "Classes/Battle/Field/GiftItem.h"
#include "Classes/Battle/Field/Units/BattleHero.h"
#include "engine/Director.h"
#include "engine/core/Random.h"

namespace {

Vec2 groundNear(Vec2 feet) {
    constexpr float Margin = 80;
    const int aside = (randomInt(0, 39) + randomInt(1, 10) * 18) * (randomInt(0, 1) ? 1 : -1);
    return {std::clamp(feet.x + static_cast<float>(aside), Margin, Director::DesignSize.width - Margin),
            feet.y + static_cast<float>(randomInt(-30, 20))};
}

}  // namespace

DroppedGifts::DroppedGifts(Collector collector) : m_collector(std::move(collector)) {}

DroppedGifts::~DroppedGifts() = default;

void DroppedGifts::dropAwardsOf(BattleHero& fallen) {
    double delay = BattleHero::SecondsToFall;
    for (const Element& piece : GiftItem::piecesOf(fallen.takeAward())) {
        const Ref<GiftItem> gift = make<GiftItem>(piece, [this](GiftItem& picked) { collect(picked, 0); });
        gift->setPosition(fallen.heart());
        gift->throwTo(groundNear(fallen.position()), delay);
        addChild(gift);
        m_gifts.push_back(gift);
        delay += 0.2;
    }
}

void DroppedGifts::collect(GiftItem& gift, double delay) {
    m_collector(gift, delay);
    gift.removeFromParent();
    std::erase(m_gifts, &gift);
}

void DroppedGifts::collectAll() {
    double delay = 0;
    for (const Ref<GiftItem>& gift : std::exchange(m_gifts, {})) {
        collect(*gift, delay);
        delay += 0.1;
    }
}
