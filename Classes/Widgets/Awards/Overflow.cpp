/*
 * Puts a confirmation between the player and points that may not fit into a pool. Both functions
 * look the element up in one table, which pairs a type with functions for the present points and
 * the limit and with the questions to ask. An element without a pool is taken without a question.
 */
#include "Classes/Widgets/Awards/Overflow.h"

#include <algorithm>

#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"
#include "Classes/ViewBase/Toolbox.h"

namespace {

struct LimitedPool {
    int type;
    int (*points)();
    int (*limit)();
    const char* ofHarvest;
    // Null where gifts are taken unasked, as for BP; claimUnlessWasted() then looks on to the next
    // element.
    const char* ofGift = nullptr;
};

constexpr LimitedPool LimitedPools[] = {
    {Element::Energy, PlayerPoints::AP, PlayerPoints::APLimit,
     "收获体力后超出体力最大值的部分将被损失掉，是否继续使用？", "领取体力将造成浪费，您确定要领取吗？"},
    {Element::DriftEnergy, PlayerPoints::DP, PlayerPoints::DPLimit,
     "收获精力后超出精力最大值的部分将被损失掉，是否继续使用？", "领取精力将造成浪费，您确定要领取吗？"},
    {Element::BP, PlayerPoints::BP, PlayerPoints::BPMax,
     "收获战力后超出战力最大值的部分将被损失掉，是否继续使用？"},
};

const LimitedPool* poolOf(const Element& element) {
    const auto pool = std::ranges::find(LimitedPools, element.type, &LimitedPool::type);
    return pool == std::end(LimitedPools) ? nullptr : pool;
}

}  // namespace

void claimUnlessWasted(const std::vector<Element>& award, ForView<> take) {
    constexpr int NearlyFull = 450;
    // The return ends the search at the first match: 450 points take at once, 451 ask.
    for (const Element& element : award)
        if (const LimitedPool* pool = poolOf(element); pool && pool->ofGift)
            return pool->points() > NearlyFull ? confirm(pool->ofGift, take) : take();
    take();
}

void harvestUnlessWasted(const Element& yield, ForView<> take) {
    const LimitedPool* pool = poolOf(yield);
    // With a limit of 100, 90 points and a yield of 10 just fit and aren't asked about; 91 and 10
    // are.
    pool && pool->points() + yield.count > pool->limit() ? confirm(pool->ofHarvest, take) : take();
}
