/*
 * Shows the arena's two shelves, the score to spend and the countdown to the next rotation, and
 * lets the player refresh the rotating shelf for diamonds. The page asks for the shop on entry and
 * draws no goods until m_knowsShop is set by the first answer. After that loadShopData redraws
 * everything from MArena whenever the model changes, while a timer in it keeps price and countdown
 * current. A press on a slot passes its offer to VArenaGoodsDetail, which does the buying.
 */
#include "Classes/Modules/Competition/Arena/Shop/VArenaChange.h"

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Competition/Arena/Shop/VArenaGoodsDetail.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Pieces/EmptySign.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Prices/PriceTag.h"
#include "Classes/Widgets/Prices/Spending.h"
#include "engine/scene/SceneFile.h"

namespace {

void fillShopSlot(At slot, const ArenaGoods& goods) {
    // Positions in the "arena_goods" scene. Position 4 is not used here, so Sold is pinned to 5.
    enum { Thing, Name, Price, Button, Sold = 5 };
    const Element element = VArenaGoodsDetail::elementOf(goods);
    if (auto* cell = slot.child(Thing).as<VWElement>()) {
        cell->setShowTips(false);
        cell->setElement(element);
        cell->setGray(goods.isSold);
    }
    slot.child(Name).text(element.name());
    // An empty Element takes the place of the price once the goods are sold.
    showPrice(slot.child(Price),
              goods.isSold ? Element() : Element{.type = Element::ArenaScore, .count = goods.price});
    slot.child(Sold).visible(goods.isSold);
    // The offer is captured by value, because the list it comes from is gone when fillShelf
    // returns.
    slot.child(Button).enabled(!goods.isSold).pressed([goods] { VArenaGoodsDetail::showGoodsDetail(goods); });
}

// In two rows.
void fillShelf(Node* shelf, ArenaGoods::Kind kind, int columns) {
    if (!shelf) return;
    const std::vector<ArenaGoods> goods = MArena::goods(kind);
    for (int place = 0; place < 2 * columns; ++place) {
        // A slot is loaded once and found again by its place, so later fills only change what it
        // shows.
        if (!shelf->child(place)) shelf->addChild(SceneFile::load("arena_goods"), 0, place);
        // Places beyond the offers are hidden rather than removed, ready for a fuller shelf.
        const At slot = at(shelf, place).visible(place < std::ssize(goods));
        // The first row is the upper one. With 3 columns, place 4 goes to x = 224 and y = 0.
        slot.place({place % columns * 224.f, place < columns ? 224.f : 0});
        if (place < std::ssize(goods)) fillShopSlot(slot, goods[place]);
    }
}

}  // namespace

const ViewBindings<VArenaChange> VArenaChange::bindings = {
    {"m_Player_Score", &VArenaChange::m_Player_Score},
    {"m_pRefreshTime", &VArenaChange::m_pRefreshTime},
    {"m_pNodeEmpty", &VArenaChange::m_pNodeEmpty},
    {"m_pNodeLeft", &VArenaChange::m_pNodeLeft},
    {"m_pNodeRight", &VArenaChange::m_pNodeRight},
    {"m_pPrice", &VArenaChange::m_pPrice},
    {"onMenuRefresh", &VArenaChange::onMenuRefresh},
    {"onMenuBack", &VArenaChange::onMenuBack, PressSound{"higher.mp3"}},
};

void VArenaChange::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry()) return;
    loadShopData();
    followModel([this] { loadShopData(); });
    keepAsking(
        *this, [this] { ask(); }, [this](long) { return m_knowsShop ? MArena::changeTime() : 0; });
}

void VArenaChange::ask() {
    // The waiting signs appear only before the first answer; a later question leaves the goods in
    // view.
    if (!m_knowsShop)
        for (const int shelf : {0, 1}) awaitList(at(m_pNodeEmpty, shelf).node());
    MArena::requestArenaShop({this, [](VArenaChange& page) { page.m_knowsShop = true; }});
}

void VArenaChange::loadShopData() {
    at(m_Player_Score).text(MArena::arenaScore());
    // The price ticks along with the countdown because it drops to 0 when the rotation time
    // passes, and no change of the model announces that moment.
    everySecond(*this, [this] {
        showPrice(at(m_pPrice), {.type = Element::Gold, .count = isShelfDue() ? 0 : MArena::costOfRefresh()});
        at(m_pRefreshTime)
            .text(MTool::toStringHourMinuteSecond(ServerClock::durationBefore(MArena::changeTime())));
    });
    // Before the first answer the shelves may be empty merely because they are unknown, and would
    // be shown as having no goods.
    if (!m_knowsShop) return;
    fillShelf(m_pNodeLeft, ArenaGoods::Common, 2);
    fillShelf(m_pNodeRight, ArenaGoods::Rotating, 3);
    showEmpty(at(m_pNodeEmpty, 0).node(), MArena::goods(ArenaGoods::Common).empty());
    showEmpty(at(m_pNodeEmpty, 1).node(), MArena::goods(ArenaGoods::Rotating).empty());
}

// Its goods have never come, or have had their time.
bool VArenaChange::isShelfDue() const { return !m_knowsShop || MArena::isShopDue(); }

void VArenaChange::onMenuRefresh() {
    if (isShelfDue()) return ask();  // Free: nobody pays for what comes by itself.
    const int price = MArena::costOfRefresh();
    // The shelf may rotate under the question.
    const auto refresh = [rotation = MArena::changeTime()](const ForView<>& paid) {
        // Both tests are needed. The first catches a rotation time that has passed while the old
        // data is still here, the second a new shelf that has already arrived. In either case no
        // diamonds are spent.
        const bool isSameShelf = !MArena::isShopDue() && MArena::changeTime() == rotation;
        isSameShelf ? MArena::requestShopCd(paid) : toast("商品已经刷新");
    };
    spendDiamonds({.price = price,
                   .question = MLanguage::getString("确定要消耗%1%钻石来刷新吗？", {price}),
                   .place = "競技場",
                   .reason = "競技場刷新積分兌換",
                   .showsBalance = false},
                  refresh);
}

// An award may lead here before the arena is open.
void VArenaChange::onMenuBack() {
    if (isPushed()) return popScene();
    // With the arena shut showArenaMain would only show a prompt and leave the player stuck on
    // this page.
    MArena::instance()->isAvailable() ? MArena::showArenaMain({}) : goHome();
}
