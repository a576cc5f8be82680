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

    void dropAwardsOf(BattleHero& fallen);
    void collectAll();

private:
    void collect(GiftItem& gift, double delay);

    Collector m_collector;
    std::vector<Ref<GiftItem>> m_gifts;
};
