/*
 * Shows the farm's offers with the purse and a countdown to the next list. onEnter() sets up the
 * table and the updates, which lead to revalidate() every second and whenever the model reports a
 * change. A press on an offer goes through offer() to a dialog, and on agreement to buyOnFarm(),
 * which checks the means before it sends the request. m_renewsAt identifies the list on display
 * throughout.
 */
#include "Classes/Modules/Social/Farm/Store/VFarmStore.h"

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Time/Durations.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Social/Farm/Land/FarmLight.h"
#include "Classes/Modules/Social/Farm/MFarm.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Prices/PriceTag.h"
#include "Classes/Widgets/Prices/Spending.h"
#include "Classes/Widgets/Prices/VWElementExchange.h"
#include "libs/UI/CCLabelCountTo.h"

namespace {

enum OfferTag { OfferGoods, OfferName, OfferButton, OfferSold, OfferLastCall };
constexpr int OfferPrice = 9;  // On the button.
constexpr long LastCall = 30 * durations::minute;

void buyOnFarm(int index, long listOf) {
    // The price is read anew when the player agrees. Diamonds skip the shortage text and are left
    // to hasDiamonds(); a currency with a negative owned() skips both checks.
    const Element price = MFarm::goodsAtIndex(index).price;
    const bool isInDiamonds = price.type == Element::Gold;
    const bool isCounted = price.owned() >= 0;  // What isn't, the server knows.
    const std::string shortage = isInDiamonds || !isCounted ? "" : price.shortage();
    if (!shortage.empty()) return tell(shortage);
    if (!isInDiamonds || hasDiamonds(price.count)) MFarm::buy(index, listOf);
}

}  // namespace

const ViewBindings<VFarmStore> VFarmStore::bindings = {
    {"m_pSpriteGround", &VFarmStore::m_pSpriteGround},
    {"m_pNodeTable", &VFarmStore::m_pNodeTable},
    {"m_pLabelCoin", &VFarmStore::m_pLabelCoin},
    {"m_pLabelFarmPoint", &VFarmStore::m_pLabelFarmPoint},
    {"m_pLabelCountdown", &VFarmStore::m_pLabelCountdown},
    {"onMenuBack", &VFarmStore::onMenuBack, PressSound{"higher.mp3"}},
};

void VFarmStore::onEnter() {
    VScene::onEnter();
    // What follows must happen once: a second entry would add another table and another set of
    // timers.
    if (!isFirstEntry()) return;
    m_table = listRows(m_pNodeTable, {.cell = {216, 276},
                                      .columns = 4,
                                      .count = MFarm::countOfGoods,
                                      .file = "farm_store_cell",
                                      .fill = [this](At cell, int index) { fill(cell, index); }});
    followDaylight(*this, {.tinted = {m_pSpriteGround.get()}});
    showPurse(0);
    everySecond(*this, [this] { revalidate(); });
    followModel([this] { revalidate(), showPurse(1); });
    askAgain(
        *this, [] { MFarm::getStore(); }, [](long) { return MFarm::shopRenewsAt(); });
}

void VFarmStore::revalidate() {
    const long left = ServerClock::durationBefore(MFarm::shopRenewsAt());
    // The exchange stores the current renewal time and yields the previous one, so a difference
    // means another list. As m_renewsAt starts at 0, the first real time counts as new too.
    const bool isNew = std::exchange(m_renewsAt, MFarm::shopRenewsAt()) != MFarm::shopRenewsAt();
    // The dialog belongs to an index of the old list, so it can't stay open once that list is
    // replaced or has run out.
    if (m_exchange && (isNew || left < 1)) m_exchange->exit();
    at(m_pLabelCountdown).text(MTool::toStringHourMinuteSecond(std::max(0L, left)));
    isNew ? m_table->revalidate(false) : m_table->refresh();
}

void VFarmStore::showPurse(double seconds) {
    countTo(m_pLabelCoin, MPlayerData::coin(), seconds);
    countTo(m_pLabelFarmPoint, MPlayerData::farmPoint(), seconds);
}

void VFarmStore::fill(At cell, int index) {
    const auto [goods, price, isBought] = MFarm::goodsAtIndex(index);
    if (auto* element = cell.child(OfferGoods).as<VWElement>()) {
        element->setShowTips(false);
        element->setElement(goods);
        element->setGray(isBought);
    }
    cell.child(OfferName).text(goods.name());
    showPrice(cell.child(OfferButton, OfferPrice), price);
    cell.child(OfferButton).visible(!isBought).pressed([this, index] { offer(index); });
    cell.child(OfferSold).visible(isBought);
    // Marks unsold offers in the last half hour only; with exactly 30 minutes left the mark is
    // still hidden.
    cell.child(OfferLastCall)
        .visible(!isBought && ServerClock::durationBefore(MFarm::shopRenewsAt()) < LastCall);
}

void VFarmStore::offer(int index) {
    const MFarmGoods offered = MFarm::goodsAtIndex(index);
    // An amount without a known kind of currency can't be priced here, so no dialog opens. A free
    // offer passes, since goodsAtIndex() gives it the type Coin.
    if (offered.price.type == Element::None && offered.price.count > 0) return toast(UpdateFirst);
    // The renewal time is copied when the dialog opens. Read at agreement instead, it could name a
    // newer list than the one the player chose from.
    const auto answer = [index, listOf = m_renewsAt](bool agreed) {
        if (agreed) buyOnFarm(index, listOf);
    };
    const Ref<VWidget> dialog = VWElementExchange::createFromCCB(answer, offered.goods, offered.price);
    dialog->addTo(this);
    // Remembered so that revalidate() can close it.
    m_exchange = dialog.get();
}

void VFarmStore::onMenuBack() { MFarm::instance()->showView(); }
