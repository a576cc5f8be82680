/*
 * Shows the player's pieces as a grid that serves three uses: opening a piece, ticking pieces for
 * sale, and picking one free piece of a given kind for another page. What listKeys returns is what
 * tapped and markOf index, so the list has to be renewed before cards are redrawn from it. Ticks
 * live in m_sold, and each change to them is followed by updateSelNum, which keeps count, price
 * and marks in step. A picked key travels through the device's settings, not through a callback.
 */
#include "Classes/Modules/Items/Equip/Lists/VEquipBag.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/Names.h"
#include "Classes/Modules/Items/Bag/BagRoom.h"
#include "Classes/Modules/Items/Equip/EquipPages.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/core/Settings.h"
#include "engine/time/Actions.h"

namespace {

constexpr int LeastRareStars = 3;
constexpr Vec2 SaleBarShown{0, 110};

// The rotation brings the piece to the front and keeps the others in order: A, B, G, C becomes G,
// A, B, C. The forging lesson points at the first card and relies on this.
void putGuidedPieceFirst(std::vector<std::string>& keys) {
    const auto piece = std::ranges::find_if(keys, [](const std::string& key) {
        return MEquip::idOfKey(key) == MTutorial::get_new_add_eqip_id() && MEquip::levelOfKey(key) == 1;
    });
    if (piece != keys.end()) std::rotate(keys.begin(), piece, piece + 1);
}

}  // namespace

const ViewBindings<VEquipBag> VEquipBag::bindings = {
    {"m_pHideBar", &VEquipBag::m_pHideBar},
    {"m_selNumLabel", &VEquipBag::m_selNumLabel},
    {"m_Gold_Get", &VEquipBag::m_Gold_Get},
    {"m_pMenuItemSell", &VEquipBag::m_pMenuItemSell},
    {"m_pMenuItemExpand", &VEquipBag::m_pMenuItemExpand},
    {"onMenuSell", &VEquipBag::onMenuSell},
    {"onMenuFinish", &VEquipBag::onMenuFinish},
    {"onMenuReset", &VEquipBag::onMenuReset},
    {"onMenuExpand", &VEquipBag::onMenuExpand},
};

std::string VEquipBag::warningBeforeSale(const std::vector<std::string>& keys) {
    int gem = 0;
    bool isRare = false;
    for (const std::string& key : keys) {
        const int stars = MEquip::starnumOfKey(key);  // 0 for one that only a newer table knows.
        isRare |= stars == 0 || stars >= LeastRareStars;
        for (const Gem& inlaid : MEquip::gemsOfKey(key)) gem = std::max(gem, MItem::qualityOfId(inlaid.id));
    }
    // Only the highest gem quality is named. A 2-star piece with a gem of quality 4 gives the last
    // text with 4, a 3-star piece without gems gives this one.
    if (gem == 0) return isRare ? MLanguage::getString("您出售的装备中含有3星以上稀有装备，是否确认？") : "";
    return MLanguage::getString(isRare ? "您出售的装备装含有3星以上稀有装备及%1%级宝石，是否确认？"
                                       : "您出售的装备中已镶嵌%1%级宝石，是否确认？",
                                {gem});
}

void VEquipBag::onEnter() {
    EquipGrid::onEnter();
    if (!isFirstEntry()) return;
    Form form = formOf({.title = isChooser() ? "选择装备" : "装备仓库",
                        .filterKey = MEquip::BagFilterKey,
                        .orderKey = MEquip::BagOrderKey,
                        .lastType = MEquip::Treasure,
                        .initialOrder = MEquip::WornFirst});
    // A chooser lists a single kind, so filtering by type has no use there.
    if (isChooser()) form.filter = {};
    showEquipGrid(form);
    at(m_pMenuItemSell).visible(!isChooser());
    at(m_pMenuItemExpand).visible(!isChooser());
    if (!Lessons::Forging.isDue()) return;
    chooseForNow(MEquip::AllTypes,
                 order());  // The device's filter may be another player's, and hide the piece.
    guideOnceSettled([this] { guideToFirstPiece(); });
}

void VEquipBag::guideToFirstPiece() {
    // While the lesson is on, scrolling is off, so the first card stays where the guide points.
    setScrolling(!Lesson::teach("equipment bag", buttonAt(0), EquipPages::guide()));
}

std::vector<std::string> VEquipBag::listKeys() {
    std::vector<std::string> listed = MEquip::myEquips(filter(), order());
    if (isChooser())
        std::erase_if(listed, [this](const std::string& key) {
            return MEquip::isWorn(key) || MEquip::idOfKey(key) != value()["eid"].textView();
        });
    // This comes after the sorting, which would otherwise move the piece away again.
    if (Lessons::Forging.isDue()) putGuidedPieceFirst(listed);
    return listed;
}

void VEquipBag::onModelChanged() {
    // A piece that was sold or put on meanwhile must lose its tick, or it would still count in the
    // price and be sent with the sale.
    m_sold.dropIf([](const std::string& key) { return !MEquip::isExist(key) || MEquip::isWorn(key); });
    relist();
    updateSelNum();
}

void VEquipBag::tapped(int index) {
    const std::string& key = keys()[index];
    if (isChooser()) return choose(key);
    if (!m_isSelling) return EquipPages::enterEquipDetail(key, keys());
    // Worn pieces never get a tick here, the same rule by which onModelChanged drops them.
    if (MEquip::isWorn(key)) return toast("武将身上的装备不能出售");
    if (m_sold.toggle(key)) updateSelNum();
}

void VEquipBag::choose(const std::string& key) {
    // The kind is part of the setting's name, so each keeps its own choice: for "equip_1202" it is
    // "VEquipBag_key_equip_1202".
    Settings::device().keep("VEquipBag_key_" + value()["eid"].asText(), key);
    fadeAndPop();
}

void VEquipBag::setSelling(bool isSelling) {
    m_isSelling = isSelling;
    // Clearing on both entry and exit makes each sale start with nothing ticked.
    onMenuReset();
    at(m_pMenuItemExpand).visible(!isSelling);
    at(m_pMenuItemSell, 0).text(MLanguage::getString(isSelling ? "取消" : "出售"));
    if (!m_pHideBar) return;
    // A closing run still under way would end by hiding the bar that is being opened, so it is
    // stopped first.
    m_pHideBar->stopActions();
    m_pHideBar->run(isSelling ? act::sequence({act::show(), act::moveTo(0.2, SaleBarShown)})
                              : act::sequence({act::moveTo(0.2, {}), act::hide()}));
}

void VEquipBag::updateSelNum() {
    // The sum is built anew each time, so it cannot drift when ticks are dropped or prices change.
    Amount price = 0;
    for (const std::string& key : m_sold.keys()) price += MEquip::sellPriceOfKey(key);
    at(m_selNumLabel).text(m_sold.count());
    at(m_Gold_Get).text(wordsAnd("获得金币：", price));
    refresh();
}

void VEquipBag::onMenuReset() {
    m_sold.clear();
    updateSelNum();
}

void VEquipBag::onMenuFinish() {
    if (m_sold.count() == 0) return setSelling(false);
    const std::string warning = warningBeforeSale(m_sold.keys());
    warning.empty() ? sell() : confirm(warning, {this, [](VEquipBag& page) { page.sell(); }});
}

void VEquipBag::sell() {
    MEquip::startSell(m_sold.keys(), {this, [](VEquipBag& page) {
                                          // The new list comes first, because leaving the sale
                                          // redraws the cards from it.
                                          page.relist();
                                          page.setSelling(false);
                                      }});
}

void VEquipBag::onMenuExpand() { askToExpand(Store::Equipment, {}); }

// Leaving a chooser this way writes no key, so an earlier choice in the settings stays.
void VEquipBag::onMenuBack() { isChooser() ? fadeAndPop() : EquipPages::backToCity(); }
