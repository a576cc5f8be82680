#pragma once

#include <functional>
#include <vector>

#include "engine/Node.h"

class BattleHero;
class GiftItem;

// What fallen enemies have dropped, for as long as it lies on the field, among those who stand there.
class DroppedGifts {
public:
    // Takes a gift off the player's hands, so many seconds from now.
    using Collector = std::function<void(GiftItem&, double delay)>;

    DroppedGifts(Node& field, Collector collector);
    ~DroppedGifts();

    // Each piece lands where it covers nothing of `standing`.
    void dropAwardsOf(BattleHero& fallen, const std::vector<Rect>& standing);
    void collectAll();
    void showLying(bool shown);

private:
    void collect(GiftItem& gift, double delay);

    Node& m_field;
    Collector m_collector;
    std::vector<Ref<GiftItem>> m_gifts;
};
