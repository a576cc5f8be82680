#include "Classes/Modules/Activities/MoneyTree/VMoneyTree.h"

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Activities/MoneyTree/MMoneyTree.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Dialogs/VWRule.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/ViewBase/Pieces/VWButton.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Heroes/VWHero.h"
#include "Classes/Widgets/Prices/PriceTag.h"

namespace {
constexpr int TreeRules = 8, PrizeBoxes = 3;
enum PrizeTag { PrizeName, PrizeCell, PrizeStrikes };
}  // namespace

const ViewBindings<VMoneyTree> VMoneyTree::bindings = {
    {"m_pMenuItemBack", &VMoneyTree::m_pMenuItemBack},
    {"m_pMenuRefresh", &VMoneyTree::m_pMenuRefresh},
    {"m_pMenuGo", &VMoneyTree::m_pMenuGo},
    {"m_pMenuGZ", &VMoneyTree::m_pMenuGZ},
    {"m_pNodeVWHero", &VMoneyTree::m_pNodeVWHero},
    {"m_pNodeAward", &VMoneyTree::m_pNodeAward},
    {"m_pRefreshPrice", &VMoneyTree::m_pRefreshPrice},
    {"m_pPlayPrice", &VMoneyTree::m_pPlayPrice},
    {"m_pLabelZhandouli", &VMoneyTree::m_pLabelZhandouli},
    {"m_pLabelDaojishi", &VMoneyTree::m_pLabelDaojishi},
    {"m_pLabelWeak", &VMoneyTree::m_pLabelWeak},
    {"m_pLabelDiamond", &VMoneyTree::m_pLabelDiamond},
    {"m_pLabelLeftCount", &VMoneyTree::m_pLabelLeftCount},
    {"m_pLabelLeftTxt", &VMoneyTree::m_pLabelLeftTxt},
    {"m_pLabelFreeTxt", &VMoneyTree::m_pLabelFreeTxt},
    {"m_pSpriteWeak", &VMoneyTree::m_pSpriteWeak},
    {"m_pSpriteTree", &VMoneyTree::m_pSpriteTree},
    {"onButtonBack", &VMoneyTree::onButtonBack},
    {"onMenuStart", &VMoneyTree::onMenuStart, PressSound{"enter.mp3"}},
    {"onMenuRefresh", &VMoneyTree::onMenuRefresh},
    {"onMenuGZ", &VMoneyTree::onMenuGZ},
};

void VMoneyTree::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry()) return;
    showHeroes();
    showTree();
    VWButton::layOn(m_pMenuGo, "yqs_start", "bottom_2");
    const auto show = [this] { updateAward(), showPlays(); };
    show();
    followModel(show);
    // A new day has another nature, other heroes and new plays.
    askAgain(*this, [this, show] {
        MMoneyTree::renew({this, [show](VMoneyTree& page) { page.showHeroes(), page.showTree(), show(); }});
    });
}

void VMoneyTree::showHeroes() {
    if (!m_pNodeVWHero) return;
    m_pNodeVWHero->removeAllChildren();
    float x = 0;
    for (const std::string& key : MMoneyTree::getArrayHeros()) {
        const Ref<VWHero> card = VWHero::createFromCCB(MHero::idOfKey(key), MHero::levelOfKey(key), 0);
        if (!card) return;
        card->setAnchor({0, 0});
        card->setPosition(std::exchange(x, x + 180), 0);
        m_pNodeVWHero->addChild(card);
    }
    at(m_pLabelZhandouli).text(MMoneyTree::getTotalZhandouli());
}

void VMoneyTree::showTree() {
    const MTActivity tree = MMoneyTree::getStructData();
    const int weakness = MHero::restrained(tree.nature);
    at(m_pSpriteTree).picture(formatText("ui/tree/tree_full%1%.png", {tree.nature + 1}));
    at(m_pSpriteWeak).picture(MHero::pathOfNature(weakness));
    at(m_pLabelWeak).text(MHero::nameOfNature(weakness));
    countDown(m_pLabelDaojishi,
              {.until = tree.end, .text = MTool::toStringTime, .ended = [this] { showPlays(); }});
}

void VMoneyTree::showPlays() {
    const MTActivity tree = MMoneyTree::getStructData();
    const bool isFree = MMoneyTree::getUsedFreeTime() < 1,
               isUntouched = isFree && MMoneyTree::getUsedTime() < 1;
    at(m_pLabelDiamond).text(MPlayerData::gold());
    at(m_pLabelFreeTxt).visible(isUntouched);
    at(m_pLabelLeftTxt).visible(!isUntouched);
    at(m_pLabelLeftCount).visible(!isUntouched).text(MMoneyTree::playsLeft());
    showPrice(at(m_pRefreshPrice), {.type = Element::Gold, .count = tree.refreshCost});
    showPrice(at(m_pPlayPrice),
              isUntouched ? Element{} : Element{.type = Element::Gold, .count = isFree ? 0 : tree.price});
    if (MMoneyTree::playsLeft() < 1 || !MMoneyTree::isOpen()) at(m_pMenuGo).ready(false);
}

void VMoneyTree::updateAward() {
    for (int i = 0; i < PrizeBoxes; ++i) {
        const Element prize = Element::elementOfData(MMoneyTree::getShowAwardAtIndex(i));
        const At box = at(m_pNodeAward, i).visible(prize.type != Element::None);
        if (prize.type == Element::None) continue;
        box.child(PrizeName).text(prize.name()).color(prize.fontColorOfName());
        const int strikes = MMoneyTree::getAwardBox()[i].toInt();
        box.child(PrizeStrikes).visible(strikes > 0).text(MLanguage::getString("击打%1%次可得", {strikes}));
        if (auto* cell = box.child(PrizeCell).as<VWElement>()) cell->setElement(prize);
    }
}

void VMoneyTree::askToPay(const char* question, Amount price, void (*paid)()) {
    if (MPlayerData::gold() < price) return toast("钻石不足");
    ask({.body = MLanguage::getString(question, {price}), .soundOK = "money.mp3"},
        {this, [paid](VMoneyTree&, bool agrees) {
             if (agrees) paid();
         }});
}

void VMoneyTree::onMenuStart() {
    if (!MMoneyTree::isOpen()) return toast("活动已结束");
    if (MMoneyTree::playsLeft() < 1) return toast("今日可购买次数已用完");
    if (MMoneyTree::getUsedFreeTime() < 1) return MMoneyTree::enterGame();
    askToPay("消耗%1%钻石开始游戏,钻石将在游戏结束后扣除", MMoneyTree::getStructData().price,
             MMoneyTree::enterGame);
}

void VMoneyTree::onMenuRefresh() {
    askToPay("确定要消耗%1%钻石来刷新奖励吗？", MMoneyTree::getStructData().refreshCost, MMoneyTree::refresh);
}

void VMoneyTree::onMenuGZ() { VWRule::showRule(TreeRules); }
void VMoneyTree::onButtonBack() { goHome(); }
