/*
 * Judges what pressing "use" on an item leads to: using it at once, asking first, or refusing. A
 * table ties each pool to the item usages that restore its points or raise its maximum, and to the
 * functions that read both. judgeUse() finds the row by the item's usage and picks the check that
 * belongs to it. The verdict is merely returned; carrying it out is up to the caller.
 */
#include "Classes/Modules/Items/Bag/Drugs.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Modules/Player/PlayerData/PlayerLimits.h"
#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"
#include "engine/core/Log.h"

namespace {

// Marks a pool whose maximum no drug raises. ofUsage() leaves this value out of its comparison, or
// an item with usage -1 would match such a row.
constexpr int NoUsage = -1;

// The table holds this function and not its result, so that price and count are read afresh at
// each call.
PointOffer offerOfAP() {
    return {PlayerPoints::costOfAP(), PlayerPoints::timesOfAPPurchase(),
            PlayerLimits::maxTimesOfAPPurchase()};
}
PointOffer offerOfDP() {
    return {PlayerPoints::costOfDP(), PlayerPoints::timesOfDPPurchase(),
            PlayerLimits::maxTimesOfDPPurchase()};
}

// What a row doesn't name is null or its default. The last row has no `highestMaximum` and no
// `raised`; both are called in judgeRaising(), which its NoUsage keeps it away from.
const DrugPool DrugPools[] = {
    {.pool = Pool::AP,
     .restoringUsage = MItem::RestoresAP,
     .raisingUsage = MItem::RaisesAP,
     .points = PlayerPoints::AP,
     .maximum = PlayerPoints::APMax,
     .highestMaximum = PlayerPoints::APMaxMax,
     .restored = MItem::APOfId,
     .raised = MItem::APMaxOfId,
     .full = "当前体力已满，不需要使用道具",
     .raisedTooFar = "体力最大突破上限值为%1%, 是否继续使用？",
     .barPicture = "ui/kit/bar_jade.png",
     .offer = offerOfAP,
     .elementType = Element::Energy,
     .offerText = "体力不足, 是否花费  %1%%2% 购买体力",
     .soldOut = "体力不足。"},
    {.pool = Pool::BP,
     .restoringUsage = MItem::RestoresBP,
     .raisingUsage = MItem::RaisesBP,
     .points = PlayerPoints::BP,
     .maximum = PlayerPoints::BPMax,
     .highestMaximum = PlayerPoints::BPMaxMax,
     .restored = MItem::BPOfId,
     .raised = MItem::BPMaxOfId,
     .full = "当前战力已满，不需要使用道具",
     .wasted = "使用道具后，超出战力最大值的部分将被损失掉，是否继续使用？",
     .raisedTooFar = "战力最大突破上限值为%1%, 是否继续使用？",
     .barPicture = "ui/kit/bar_red.png"},
    {.pool = Pool::DP,
     .restoringUsage = MItem::RestoresDP,
     .raisingUsage = MItem::RaisesDP,
     .points = MDrift::DP,
     .maximum = MDrift::DPMax,
     .highestMaximum = PlayerPoints::DPMaxMax,
     .restored = MItem::DPOfId,
     .raised = MItem::DPMaxOfId,
     .full = "当前精力已满，不需要使用道具",
     .raisedTooFar = "精力最大突破上限值为%1%, 是否继续使用？",
     .barPicture = "ui/kit/bar_blue.png",
     .offer = offerOfDP,
     .elementType = Element::DriftEnergy,
     .offerText = "精力不足, 是否花费  %1%%2% 购买精力",
     .soldOut = "精力不足。"},
    {.pool = Pool::SP,
     .restoringUsage = MItem::RestoresSP,
     .raisingUsage = NoUsage,
     .points = MSPBoss::SP,
     .maximum = MSPBoss::SPMax,
     .restored = MItem::SPOfId,
     .full = "当前讨伐精力已满，不需要使用道具",
     .wasted = "使用道具后，超出讨伐精力最大值的部分将被损失掉，是否继续使用？",
     .barPicture = "ui/kit/bar_gold.png"},
};

UseVerdict judgeRestoring(const DrugPool& pool, const std::string& id) {
    if (pool.points() >= pool.maximum()) return {UseVerdict::PoolIsFull, MLanguage::getString(pool.full)};
    // With 90 of 100 points a drug worth 30 brings the question and one worth 10 doesn't.
    if (pool.wasted && pool.points() + pool.restored(id) > pool.maximum())
        return {UseVerdict::AskFirst, MLanguage::getString(pool.wasted)};
    return {};
}

UseVerdict judgeRaising(const DrugPool& pool, const std::string& id) {
    const int highest = pool.highestMaximum();
    UseVerdict verdict;
    // If the highest is 200, a maximum of 200 is refused, 195 with a drug of 10 asks first, and
    // 190 with the same drug passes, as it just reaches 200.
    if (pool.maximum() >= highest)
        verdict = {UseVerdict::MaximumIsReached, MLanguage::getString("上限已达%1%,无需使用", {highest})};
    else if (pool.maximum() + pool.raised(id) > highest)
        verdict = {UseVerdict::AskFirst, MLanguage::getString(pool.raisedTooFar, {highest})};
    // Set last, because the assignments above replace the whole verdict.
    verdict.raisesMaximum = true;
    return verdict;
}

}  // namespace

const DrugPool& DrugPool::of(Pool pool) {
    const auto found = std::ranges::find(DrugPools, pool, &DrugPool::pool);
    // The result is a reference and can't say that there is no row, so each pool asked for needs
    // one.
    CHECK(found != std::end(DrugPools));
    return *found;
}

const DrugPool* DrugPool::ofUsage(int usage) {
    for (const DrugPool& pool : DrugPools)
        if (usage != NoUsage && (usage == pool.restoringUsage || usage == pool.raisingUsage)) return &pool;
    return nullptr;
}

UseVerdict judgeUse(const std::string& id) {
    const int usage = MItem::usageOfId(id);
    const DrugPool* pool = DrugPool::ofUsage(usage);
    if (!pool) return {usage == MItem::Summons ? UseVerdict::Summon : UseVerdict::Use};
    // The row was found by one of its two usages, so what doesn't restore raises the maximum.
    return usage == pool->restoringUsage ? judgeRestoring(*pool, id) : judgeRaising(*pool, id);
}
