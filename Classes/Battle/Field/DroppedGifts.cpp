/*
 * Throws the award of a fallen enemy onto the field piece by piece and hands each gift to the
 * collector when it is touched or when all are gathered. A gift is both a child of the field and
 * an entry of m_gifts, and collect() ends both.
 */
#include "Classes/Battle/Field/DroppedGifts.h"

#include <algorithm>

#include "Classes/Battle/Field/GiftItem.h"
#include "Classes/Battle/Field/Units/BattleHero.h"
#include "engine/Director.h"
#include "engine/core/Random.h"

namespace {

constexpr float HalfGift = 28;

Vec2 groundNear(Vec2 feet) {
    constexpr float Margin = 80;
    // 18 to 219 to either side: at least 0 + 18, at most 39 + 180.
    const int aside = (randomInt(0, 39) + randomInt(1, 10) * 18) * (randomInt(0, 1) ? 1 : -1);
    return {std::clamp(feet.x + static_cast<float>(aside), Margin, Director::DesignSize.width - Margin),
            feet.y + static_cast<float>(randomInt(-30, 20))};
}

// In a crowd it flies to the front, where nobody stands.
Vec2 freeGroundNear(Vec2 feet, const std::vector<Rect>& standing) {
    constexpr int Tries = 12;
    for (int i = 0; i < Tries; ++i) {
        const Vec2 ground = groundNear(feet);
        const auto covers = [&](const Rect& body) {
            // Grown by half a gift, so that testing the gift's middle is enough: a body from x 300
            // to 400 bars 272 to 428.
            return Rect{body.x - HalfGift, body.y, body.width + 2 * HalfGift, body.height + HalfGift}
                .contains(ground);
        };
        if (std::ranges::none_of(standing, covers)) return ground;
    }
    return {static_cast<float>(randomInt(220, 540)), static_cast<float>(randomInt(176, 210))};
}

}  // namespace

DroppedGifts::DroppedGifts(Node& field, Collector collector)
    : m_field(field), m_collector(std::move(collector)) {}

DroppedGifts::~DroppedGifts() = default;

void DroppedGifts::dropAwardsOf(BattleHero& fallen, const std::vector<Rect>& standing) {
    double delay = BattleHero::SecondsToFall;
    for (const Element& piece : GiftItem::piecesOf(fallen.takeAward())) {
        const Ref<GiftItem> gift = make<GiftItem>(piece, [this](GiftItem& picked) { collect(picked, 0); });
        const Vec2 ground = freeGroundNear(fallen.position(), standing);
        // Before throwTo(), which starts the flight from the present position.
        gift->setPosition(fallen.heart());
        gift->throwTo(ground, delay);
        // Sorted by the gift's lower edge, as `ground` is where its middle lands.
        m_field.addChild(gift, BattleHero::depthAt(ground - Vec2{0, HalfGift}));
        m_gifts.push_back(gift);
        delay += 0.2;
    }
}

void DroppedGifts::showLying(bool shown) {
    for (const Ref<GiftItem>& gift : m_gifts)
        if (gift->hasLanded()) gift->setVisible(shown);
}

void DroppedGifts::collect(GiftItem& gift, double delay) {
    m_collector(gift, delay);
    gift.removeFromParent();
    // Last, since this may let go of the last reference to the gift.
    std::erase(m_gifts, &gift);
}

void DroppedGifts::collectAll() {
    double delay = 0;
    // The list is emptied first, so collect() erases nothing from the vector being walked.
    for (const Ref<GiftItem>& gift : std::exchange(m_gifts, {})) {
        collect(*gift, delay);
        delay += 0.1;
    }
}
