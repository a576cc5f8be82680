/*
 * Shows the player's heroes in a grid whose taps depend on m_state: browsing opens the hero,
 * selling toggles a pick, and with fodder picked for sale a tap does nothing. setState() is the
 * one place that changes the state; it starts a fresh set of picks and shows or hides the bar for
 * selling. showSums() then brings the totals, the finish button and the marks up to date, so it
 * has to follow each change of the picks. As a chooser the page leaves out the selling buttons and
 * stores the tapped key instead.
 */
#include "Classes/Modules/Heroes/Character/Bag/VHeroBag.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Character/Bag/VWHeroForChange.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Items/Bag/BagRoom.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/Lesson.h"
#include "Classes/ViewBase/Dialogs/VWPopup.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/time/Actions.h"

const ViewBindings<VHeroBag> VHeroBag::bindings = {
    {"m_pNodeButtons", &VHeroBag::m_pNodeButtons},
    {"m_pHideBar", &VHeroBag::m_pHideBar},
    {"m_pMenuItemSellPig", &VHeroBag::m_pMenuItemSellPig},
    {"m_selNumLabel", &VHeroBag::m_selNumLabel},
    {"m_Gold_add", &VHeroBag::m_Gold_add},
    {"m_Stone_add", &VHeroBag::m_Stone_add},
    {"m_Gold_have", &VHeroBag::m_Gold_have},
    {"m_Stone_have", &VHeroBag::m_Stone_have},
    {"m_pLabelFinish", &VHeroBag::m_pLabelFinish},
    {"onMenuSell", &VHeroBag::onMenuSell},
    {"onMenuSellPig", &VHeroBag::onMenuSellPig},
    {"onMenuReset", &VHeroBag::onMenuReset},
    {"onMenuFinish", &VHeroBag::onMenuFinish},
    {"onMenuExpand", &VHeroBag::onMenuExpand},
};

void VHeroBag::onEnter() {
    HeroGrid::onEnter();
    if (!isFirstEntry()) return;
    Form form = formOf(isChooser() ? "选择武将" : "武将背包", "hero", AllOrders, MHero::ByDefault);
    form.order.values = AllOrders;  // The hero's page reads this setting too.
    form.canHold = false;
    // A chooser lists one type of hero, so a filter kept from the bag must not hide the
    // candidates.
    if (isChooser()) form.filter = {};
    showHeroGrid(form);
    setState(value()["sell"].asBool() ? Selling : Browsing);

    // The lesson belongs to plain browsing; a chooser or a page opened for selling gets null and
    // ends here.
    const Lesson* lesson = isChooser() || m_state != Browsing ? nullptr : Lesson::visit("hero bag");
    if (!lesson) return;
    // listKeys() reads this to put the taught type in front, so it is set before the list is
    // chosen anew and the guide looks for its first hero.
    if (lesson->hero) m_taughtHero = lesson->hero();
    chooseForNow(MHero::AllHeroes, MHero::ByDefault);
    guideToFirst(*lesson, "hero bag");
}

// Picks are cleaned before the sums are shown: a hero that has gone, been locked or left to
// explore since it was picked must not be counted or sent for sale. With three picked and one of
// them locked meanwhile, two remain.
void VHeroBag::onModelChanged() {
    m_picks.dropIf([](Key key) { return !MHero::isExist(key) || canNeverBeSold(key); });
    relist();
    at(m_pMenuItemSellPig).enabled(!fodder().empty());
    showSums();
}

MHero::Keys VHeroBag::listKeys() {
    MHero::Keys heroes = MHero::myHeros(filter(), order());
    if (isChooser()) {
        // A candidate must pass both tests, the wanted type and being free, so a copy that is busy
        // elsewhere is left out.
        std::erase_if(heroes, [&](Key key) {
            return MHero::idOfKey(key) != value()["eid"].textView() || MHero::statusOfKey(key) != MHero::Free;
        });
    } else if (!m_taughtHero.empty()) {
        bringToFront(heroes, [&](Key key) { return MHero::idOfKey(key) == m_taughtHero; });
    }
    return heroes;
}

// The leader is compared by type and not by key, so a further copy of the leader's card is kept
// from sale too.
bool VHeroBag::canNeverBeSold(Key key) {
    return MHero::idOfKey(key) == MPlayerData::leader_card() || MHero::lockTypeOfKey(key) == MHero::Locked ||
           MHero::isOutExploring(key);
}

// Follows the filter and order in use, so selling with one tap takes cards from what the player
// has chosen to see. Cards in use are left out.
MHero::Keys VHeroBag::fodder() const {
    MHero::Keys toads = MHero::myCards({MHero::SellCard}, filter(), order());
    std::erase_if(toads, MHero::isCardUsing);
    return toads;
}

// While selling by hand the picks survive a new filter and stay in the sums even if they are no
// longer listed. In the other states setState() runs again with the same state, which picks the
// fodder afresh or updates its button.
void VHeroBag::onChoiceChanged() {
    relistFromTop();
    if (m_state != Selling) setState(m_state);  // What there is to sell with one tap follows the list.
}

// Earlier picks are dropped on each call, even for the same state; that is how the reset button
// clears a selection. The limit is 99 for fodder and 10 for heroes picked by hand.
void VHeroBag::setState(State state) {
    constexpr Vec2 BelowStage{0, -120};
    const bool wasBrowsing = std::exchange(m_state, state) == Browsing;
    const MHero::Keys toads = fodder();
    m_picks = Picks(state == SellingFodder ? MostFodder : MostSold);
    if (state == SellingFodder)
        for (Key key : toads) m_picks.toggle(key);

    at(m_pMenuItemSellPig).enabled(!toads.empty());
    at(m_pNodeButtons).visible(state == Browsing && !isChooser());
    at(m_pHideBar).visible(state != Browsing);
    // The bar slides up from 120 below only when browsing ends. Going from one way of selling to
    // the other, or resetting, leaves it where it is. An unfinished slide is stopped first, so
    // that it doesn't pull against the new one.
    if (m_pHideBar && wasBrowsing && state != Browsing) {
        m_pHideBar->stopActions();
        m_pHideBar->setPosition(BelowStage);
        m_pHideBar->run(act::moveTo(0.2, {0, 0}));
    }
    showSums();
}

void VHeroBag::showSums() {
    long long coins = 0, stones = 0;
    for (Key key : m_picks.keys()) {
        coins += MHero::sellPriceOfKey(key);
        stones += MHero::sellStoneOfKey(key);
    }
    at(m_selNumLabel).text(m_picks.count());
    at(m_Gold_add).text("+" + std::to_string(coins));
    at(m_Stone_add).text("+" + std::to_string(stones));
    at(m_Gold_have).text(MPlayerData::coin());
    at(m_Stone_have).text(MPlayerData::fetter());
    // The wording follows what onMenuFinish() will do: sell when something is picked, otherwise
    // just finish.
    at(m_pLabelFinish).text(MLanguage::getString(m_picks.count() > 0 ? "出售" : "完成"));
    refresh();
}

void VHeroBag::onMenuSelect(Key key) {
    m_guide.stop();
    if (isChooser()) {
        // The key is stored under the wanted type before the page fades, so that it is there for
        // whoever comes next.
        Settings::device().keep("VHeroBag_key_" + value()["eid"].asText(), key);
        fadeAndPop();
    } else if (m_state == Browsing) {
        MHero::instance()->turnToHeroDetail(key);
    } else if (m_state == Selling) {
        toggleForSale(key);
    }
}

// One that can't be sold is ignored. One in a lineup is not picked either: a dialog shows where it
// stands, and it can be picked once it has been taken out. The sums change only if the toggle did
// something.
void VHeroBag::toggleForSale(Key key) {
    if (canNeverBeSold(key)) return;
    if (MFormation::isInFormation(key)) return VWHeroForChange::createFromCCB(key)->addTo(this);
    if (m_picks.toggle(key)) showSums();
}

void VHeroBag::onMenuFinish() {
    if (m_picks.count() == 0) return setState(Browsing);
    // Grade 3 and above needs a question first, and so does an unknown grade 0, to be on the
    // careful side. Cards made for selling are exempt: a hero of grade 2 goes at once, one of
    // grade 3 asks, a SellCard of grade 5 goes at once.
    const auto isPrecious = [](Key key) {
        const int grade = MHero::gradeOfKey(key);  // 0 for one that only a newer table knows.
        return (grade == 0 || grade > 2) && MHero::offOfKey(key) != MHero::SellCard;
    };
    if (std::ranges::none_of(m_picks.keys(), isPrecious)) return sell();
    confirm("您出售的武将中包含了3星及以上的武将，确定卖出吗？", {this, [](VHeroBag& bag) { bag.sell(); }});
}

void VHeroBag::sell() {
    // Whether any of them wore equipment is found out before the request, because after the sale
    // the heroes are gone and setState() has emptied the picks.
    const auto sold = [woreSomething = std::ranges::any_of(m_picks.keys(), MHero::isEquiped)](VHeroBag& bag) {
        bag.relist();
        bag.setState(Browsing);
        if (woreSomething) VWPopup::showPopup(MLanguage::getString("装备已放入背包"), {}, 2);
    };
    MHero::instance()->startSell(m_picks.keys(), {this, sold});
}

void VHeroBag::onMenuExpand() { askToExpand(Store::Heroes, {}); }

void VHeroBag::onMenuBack() { isChooser() ? fadeAndPop() : goHome("house"); }
