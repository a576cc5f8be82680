#pragma once

#include <functional>
#include <vector>

#include "engine/Node.h"

class BattleHero;
class GiftItem;

// What fallen enemies have dropped, for as long as it lies on the field.
class DroppedGifts : public Node {
public:
    // Takes a gift off the player's hands, so many seconds from now.
    using Collector = std::function<void(GiftItem&, double delay)>;

    explicit DroppedGifts(Collector collector);
    ~DroppedGifts() override;

    // Each piece lands where it covers nothing of `standing`.
    void dropAwardsOf(BattleHero& fallen, const std::vector<Rect>& standing);
    void collectAll();

private:
    void collect(GiftItem& gift, double delay);

    Collector m_collector;
    std::vector<Ref<GiftItem>> m_gifts;
};
