/*
 * Shows one shop offer in a dialog and buys it on request. showGoodsDetail copies the offer into
 * m_goods, and both the display and the purchase use that copy, so a shelf that changes meanwhile
 * can't alter what is bought. onMenuBuy compares the copy with the present shelf and the score
 * before it sends anything.
 */
#include "Classes/Modules/Competition/Arena/Shop/VArenaGoodsDetail.h"

#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Heroes/HeroMarks.h"
#include "Classes/Widgets/Prices/PriceTag.h"

const ViewBindings<VArenaGoodsDetail> VArenaGoodsDetail::bindings = {
    {"m_pNodeSprite", &VArenaGoodsDetail::m_pNodeSprite},
    {"m_pNodeStarBack", &VArenaGoodsDetail::m_pNodeStarBack},
    {"m_pMenuItemHero", &VArenaGoodsDetail::m_pMenuItemHero},
    {"m_pPrice", &VArenaGoodsDetail::m_pPrice},
    {"m_pNodeNameBack", &VArenaGoodsDetail::m_pNodeNameBack},
    {"m_pLableName", &VArenaGoodsDetail::m_pLableName},
    {"m_pLabelChangeNums", &VArenaGoodsDetail::m_pLabelChangeNums},
    {"m_pLabelNums", &VArenaGoodsDetail::m_pLabelNums},
    {"m_pLableDesc", &VArenaGoodsDetail::m_pLableDesc},
    {"onMenuBuy", &VArenaGoodsDetail::onMenuBuy},
    {"onMenuHero", &VArenaGoodsDetail::onMenuHero},
    {"onMenuClose", &VArenaGoodsDetail::exit},
};

void VArenaGoodsDetail::showGoodsDetail(const ArenaGoods& goods) {
    const auto dialog = loadView<VArenaGoodsDetail>("bettle_arena_jfdh_2");
    if (!dialog) return;
    // The offer has to be set before fill(), which reads nothing else.
    dialog->m_goods = goods;
    dialog->fill();
    dialog->show({}, {.zOrder = 101});
}

Element VArenaGoodsDetail::elementOf(const ArenaGoods& goods) {
    return {.type = goods.isCard ? Element::Card : Element::Item, .id = goods.id, .count = goods.count};
}

void VArenaGoodsDetail::fill() {
    const Element thing = elementOf(m_goods);
    if (auto* cell = at(m_pNodeSprite).as<VWElement>()) cell->setShowTips(false), cell->setElement(thing);
    // The name plate is for items and the stars further down are for cards. Both are filled either
    // way, but the one that does not fit stays hidden.
    at(m_pNodeNameBack).visible(!m_goods.isCard).picture(MItem::backPicOfId(thing.id));
    at(m_pLableName).text(thing.name()).color(thing.fontColorOfName());
    at(m_pLableDesc).text(m_goods.isCard ? MHero::descOfId(thing.id) : thing.desc());
    at(m_pLabelChangeNums).text(thing.count);
    // Cards are counted by MHero, items by the element itself.
    at(m_pLabelNums).text(m_goods.isCard ? MHero::countOfId(thing.id, false) : thing.owned());
    showStars(at(m_pNodeStarBack).visible(m_goods.isCard), MHero::gradeOfId(thing.id));
    at(m_pMenuItemHero).visible(m_goods.isCard);
    showPrice(at(m_pPrice), {.type = Element::ArenaScore, .count = m_goods.price});
}

void VArenaGoodsDetail::onMenuBuy() {
    // A second press while the dialog is closing would send the purchase twice.
    if (isLeaving()) return;
    // The dialog closes whatever the outcome. m_goods is still read below, so exit() must not
    // destroy the dialog at once.
    exit();
    // The shelf is checked before the score: for an offer that is gone, a lack of score would be
    // the wrong reason to give.
    if (!MArena::isOnSale(m_goods)) return toast("商品已经刷新");
    if (MArena::arenaScore() < m_goods.price) return toast("积分不足");
    MArena::requestArenaBuy(m_goods);
}

void VArenaGoodsDetail::onMenuHero() { MHero::instance()->showHeroDetailOfId(m_goods.id); }
