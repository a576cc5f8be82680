// What the lists of many rooms are made of. Best seen as a prepared player, who has a balance.
#include "Classes/ModuleBase/Time/GameDay.h"
#include "Classes/ModuleBase/Time/Period.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/ViewBase/Dialogs/VWRule.h"
#include "Classes/ViewBase/Pieces/RedDot.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/AwardTabs.h"
#include "Classes/Widgets/Awards/ClaimRow.h"
#include "Classes/Widgets/Awards/Overflow.h"
#include "Classes/Widgets/Monsters/BossPortrait.h"
#include "Classes/Widgets/Players/PlayerRow.h"
#include "Classes/Widgets/Players/RankMedal.h"
#include "Classes/Widgets/Prices/Spending.h"
#include "Classes/Widgets/Prices/StoreRow.h"
#include "Classes/Widgets/Story/Greeting.h"
#include "engine/scene/SceneFile.h"
#include "libs/richtext/AsWritten.h"
#include "libs/richtext/RichText.h"
#include "tools/gallery/Gallery.h"

namespace {

// Table, cell and row share this width, so that a row fills the table from side to side.
constexpr float RowWidth = 1050;

// Makes a page with a table of one kind of row. Row has to offer a Height, a create() that takes
// the width, and a show() that takes one Facts.
template <class Row, class Facts>
Ref<Node> pageOfRows(const std::vector<Facts>& rows) {
    const Ref<Node> page = SceneFile::load("gallery/rows");
    // The callbacks outlive this call, so they hold copies: `count` just the number, `fill` the
    // whole list. `make` is not told which row it builds for, so whatever differs between rows has
    // to be set by show().
    UITable::create({.size = {RowWidth, 660},
                     .cell = {RowWidth, Row::Height},
                     .count = [count = static_cast<int>(rows.size())] { return count; },
                     .make = [] { return Row::create(RowWidth); },
                     .fill = [rows](At cell, int row) { cell.as<Row>()->show(rows[row]); }})
        ->addTo(page, {115, 30});
    return page;
}

// Five rows for the states of a claim: one that is due, one with progress and a way to go there,
// one bare with a long award, one claimed and one over.
const GalleryPage claims("claims", [] {
    // In an award a plain number is an amount, while "card" and "item" hold ids with their counts.
    // `few` comes to three things, `many` to seven, to show a short and a long line of awards.
    const JsonValue few = JsonValue::parse(R"({"gold": 50, "coin": 1234567, "card": {"card_1001": 1}})");
    const JsonValue many = JsonValue::parse(
        R"({"gold": 5, "coin": 9, "energy": 50, "friendship": 30, "exp": 800, "item": {"item_4001": 3, "item_4002": 9}})");
    // Answers at once without asking a server, so the row can be seen to change when its claim
    // succeeds.
    const auto claim = [](ForView<> claimed) { claimed(); };
    return pageOfRows<ClaimRow, Claim>({
        {.caption = "累计充值500钻石", .note = "500/500", .award = few, .state = Claim::Due, .claim = claim},
        {.caption = "通关任意关卡十次并获得三星",
         .note = "3/10",
         .award = few,
         .go = [] { toast("去完成"); }},
        {.caption = "积分 3000", .award = many},
        {.caption = "第1天", .award = few, .state = Claim::Claimed},
        {.caption = "12:00～14:00", .award = few, .state = Claim::Over},
    });
});

// The four offers differ in what they leave out: one can be bought, one has a second price, one
// has a very long price and no stock given, and one has a stock of 0.
const GalleryPage store("store", [] {
    const Element item{.type = Element::Item, .id = "item_4001", .count = 1};
    const Element hero{.type = Element::Card, .id = "card_1001", .count = 1};
    // The 20 here repeats the price in the first row, and the two must stay equal. Three pieces
    // ask for 60, and the toast says "x3" once spendDiamonds() calls back.
    const auto buy = [](int count) {
        spendDiamonds({.price = 20 * count, .question = "确定要购买吗？"},
                      [=](ForView<>) { toast("x" + std::to_string(count)); });
    };
    return pageOfRows<StoreRow, Offer>({
        {.goods = item,
         .price = {.type = Element::Gold, .count = 20},
         .stock = 3,
         .caption = "购买",
         .buy = buy},
        {.goods = hero,
         .price = {.type = Element::Coin, .count = 500},
         .otherCaption = "原价",
         .otherPrice = 900},
        {.goods = item, .price = {.type = Element::GuildPoint, .count = 87654321}},
        {.goods = hero, .price = {.type = Element::Coin, .count = 500}, .stock = 0},
    });
});

const GalleryPage shared("shared", [] {
    // at() takes these values as places in gallery/shared, so their order has to follow the order
    // in that scene.
    enum { Players, Boss, Awards, Bubble, Time, Dates, Words, TabsPlace, Rules, Harvest };
    const Ref<Node> page = SceneFile::load("gallery/shared");
    // The first player has a name of eight characters and every field filled in. The second has
    // neither title nor note, and a name that looks like colour markup, to show how such a name
    // comes out.
    const PlayerLine players[] = {{.name = "八个字的长名字啊",
                                   .leader = "card_1001",
                                   .title = "title_001",
                                   .level = 99,
                                   .note = "3小时前"},
                                  {.name = "</Red机器人>", .leader = "card_1002", .level = 7}};
    for (const int row : {0, 1}) {
        // In a row, place 0 takes the rank and place 1 the player. The ranks are 1 and 1234, to
        // see both a top place and a number of four digits.
        showRank(at(page, Players, row, 0), row == 0 ? 1 : 1234);
        showPlayer(at(page, Players, row, 1), players[row]);
    }
    at(page, Boss).as<BossPortrait>()->setBoss("monster_1_2_1004", 30);
    std::vector<AwardTabs::Page> lists;
    // Six pages, one for each number of kills; the third holds 3 of the item and 150 gold.
    for (int kills = 1; kills <= 6; ++kills)
        lists.push_back({"击杀" + std::to_string(kills) + "只",
                         {{.type = Element::Item, .id = "item_4001", .count = kills},
                          {.type = Element::Gold, .count = 50 * kills}}});
    at(page, Awards).as<AwardTabs>()->show(lists, 3);
    greet(at(page, Bubble).node(), "%1%，欢迎回来！");

    // Ends ten seconds after the page is made, by the server's clock rather than the device's.
    countDown(at(page, Time).as<Label>(),
              {.until = ServerClock::nowTime() + 10, .ended = [] { toast("时间到"); }});
    askAgain(
        *page, [] { toast("新的一天"); }, [](long asked) { return nextTurnOfDay(asked); });
    at(page, Dates).text(Period::textOf(JsonValue::parse(R"({"expired_time": ["2015-1-31", "2015-2-6"]})")));
    // asWritten() makes the letters "</Img>" appear as they stand; without it they would be read
    // as markup for a picture. The finished text takes the place of the label in the scene.
    RichText::inPlaceOf(at(page, Words).as<Label>(),
                        RichText::colored("Yel", asWritten("</Img>")) + "击败了你");

    const Ref<Tabs> tabs = Tabs::create({.names = {"日常", "成长", "称号"}});
    at(page, TabsPlace).node()->addChild(tabs);
    // The three tabs show the three kinds of mark: a count of one digit, a count of three, and a
    // dot without a number.
    showDotCount(tabs->buttonAt(0), 3);
    showDotCount(tabs->buttonAt(1), 120);
    showDot(tabs->buttonAt(2), true);
    at(page, Rules).pressed([] { VWRule::showRule({"活动规则", {"text/t_rule.png"}}); });
    // The page is captured as a bare pointer, because the button is part of the page: a Ref held
    // here would make the page keep itself alive.
    at(page, Harvest).pressed([node = page.get()] {
        harvestUnlessWasted({.type = Element::Energy, .count = 501},
                            {node, [](Node&) { toast("收获成功"); }});
    });
    return page;
});

}  // namespace
