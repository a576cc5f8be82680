/*
 * Checks the player's three stores for room before a venture and offers more places for diamonds.
 * A table has one row for each store with its counters, actions and texts, so that the check, the
 * question and the purchase are written once. hasRoomFor() stops at the first full store and lets
 * the player choose between tidying and expanding; askToExpand() goes straight to the offer.
 */
#include "Classes/Modules/Items/Bag/BagRoom.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Equip/EquipPages.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Prices/Spending.h"
#include "engine/Director.h"

namespace {

// Follows the values of Venture, 0 and 1; together they are the index into `questions`.
constexpr int OnOwnPage = 2;
constexpr const char* ExpandsBag = "您确定要消耗%1%钻石扩展5格背包吗？";
constexpr const char* ExpandsHeroes = "您确定要消耗%1%钻石扩展5格武将背包吗？";
constexpr const char* ExpandsEquipment = "您确定要消耗%1%钻石扩展5格装备背包吗？";

// The actions are plain function pointers, so lambdas in the table can't capture anything.
struct StoreKind {
    int (*used)();
    int (*places)();
    int (*cap)();
    void (*expand)(ForView<>);
    void (*tidy)(Venture);
    const char* tooFull[2];    // By venture.
    const char* questions[3];  // By venture, then on its own page.
    const char* atCap;
    const char* trackedPlace;
    const char* trackedReason;
};

// Here the venture matters: before a battle the hero bag opens, before a sweep the way leads home
// to "house".
void tidyHeroes(Venture venture) {
    if (venture == Venture::Battle) return MHero::instance()->showHeroBag();
    goHome("house");
}

// In the order of Store.
const StoreKind StoreKinds[] = {
    {MHero::curNum,
     MHero::maxNum,
     GameTerms::heroCapsOfBagExpand,
     [](ForView<> done) { MHero::instance()->expand(done); },
     tidyHeroes,
     {"武将已满，无法出战。", "武将已满，无法扫荡。"},
     {ExpandsBag, ExpandsHeroes, ExpandsHeroes},
     "您的武将背包扩展已到达上限！",
     "武將",
     "擴展武將背包"},
    {MBag::used,
     MBag::max,
     GameTerms::bagCapsOfBagExpand,
     MBag::expand,
     [](Venture) { MBag::instance()->showView(); },
     {"物品背包已满，无法出战。", "物品背包已满，无法扫荡。"},
     {ExpandsBag, ExpandsBag, ExpandsBag},
     "您的背包扩展已到达上限！",
     "背包",
     "擴展背包"},
    {MEquip::curNum,
     MEquip::maxNum,
     GameTerms::bagCapsOfBagExpand,
     MEquip::expand,
     [](Venture) { EquipPages::showEquipBag(); },
     {"装备仓库已满，无法出战。", "装备仓库已满，无法扫荡。"},
     {ExpandsEquipment, ExpandsEquipment, ExpandsBag},
     "您的装备背包扩展已到达上限！",
     "裝備背包",
     "擴展裝備背包"},
};

// Only the bag's own page asks without brackets.
std::string textOfFullness(const StoreKind& store, int occasion) {
    // Red starts beyond the limit: 51 of 50 is marked, 50 of 50 isn't.
    const int used = store.used(), places = store.places();
    // The row is known by its address, so `store` must refer into StoreKinds and not to a copy.
    if (&store == &StoreKinds[static_cast<int>(Store::Items)] && occasion == OnOwnPage)
        return MLanguage::getString("当前") +
               formatPrintf(used > places ? " </Red%d>/%d" : " %d/%d", {used, places});
    return formatPrintf(MLanguage::getString(used > places ? "(当前</Red%d>/%d)" : "(当前 %d/%d)"),
                        {used, places});
}

void offerExpansion(const StoreKind& store, int occasion, ForView<> expanded) {
    // Comes before the price, so that a store at its cap gets a message and no question about
    // diamonds.
    if (store.places() >= store.cap()) return tell(store.atCap);
    const Amount cost = GameTerms::costOfBagExpand();
    spendDiamonds({.price = cost,
                   .question = MLanguage::getString(store.questions[occasion], {cost}) +
                               textOfFullness(store, occasion),
                   .place = store.trackedPlace,
                   .reason = store.trackedReason,
                   .asksFirst = true},
                  store.expand, expanded);
}

}  // namespace

bool hasRoomFor(Venture venture) {
    for (const StoreKind& store : StoreKinds) {
        // Full means that no place is left: 49 of 50 passes, 50 of 50 doesn't.
        if (store.used() < store.places()) continue;
        // The answer may come after this function has returned. `store` can still be captured by
        // reference because the table is static.
        ask({.body = store.tooFull[static_cast<int>(venture)], .cancel = "去整理", .ok = "扩展"},
            {Director::instance().runningScene(), [&store, venture](Node&, bool expands) {
                 expands ? offerExpansion(store, static_cast<int>(venture), {}) : store.tidy(venture);
             }});
        // The other stores aren't looked at, so there is one question at a time.
        return false;
    }
    return true;
}

void askToExpand(Store store, ForView<> expanded) {
    offerExpansion(StoreKinds[static_cast<int>(store)], OnOwnPage, expanded);
}
