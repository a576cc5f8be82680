/*
 * Checks the dialogs that ask for a price: that they answer once, and what they show before that.
 * The fixture puts an empty page on the screen, gives the player 120 coins and records answers in
 * the log through heard.
 */
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Widgets/Prices/VWElementExchange.h"
#include "Classes/Widgets/Prices/VWSubmitCurrency.h"
#include "Classes/Widgets/Prices/VWSubmitItem.h"
#include "engine/input/Menu.h"
#include "libs/UI/scrolling/UITable.h"
#include "tests/support/Game.h"

namespace {

struct CostDialogTest : GameTest {
    CostDialogTest() {
        director.run(page);
        MPlayerData::instance()->updateData(JsonValue::parse(R"({"player": {"coin": 120}})"));
    }
    std::string text(std::string_view name) { return member(*page, name).node()->shownText(); }

    Ref<Node> page = make<Layer>();
    const Element price{.type = Element::Coin, .count = 50};
    const std::function<void(bool)> heard = [this](bool yes) { log += yes ? "yes " : "no "; };
};

// Each dialog is tried with both buttons. The second tap falls while it is leaving and must not
// add an answer; the one answer comes when the dialog is off the page.
TEST_F(CostDialogTest, answersOnceWhenItHasLeft) {
    const std::vector<std::function<Ref<VWidget>()>> dialogs = {
        [this] { return VWSubmitCurrency::createFromCCB(heard, price); },
        [this] { return VWElementExchange::createFromCCB(heard, {.type = Element::Gold}, price); },
        [this] { return VWSubmitItem::createFromCCB(heard, {price}); },
    };
    const char* yes[] = {"m_pMenuItemDeliver", "m_pMenuItemBuy", "m_pMenuItemDeliver"};
    for (std::size_t i = 0; i < dialogs.size(); ++i) {
        for (const char* button : {yes[i], "m_pMenuItemCancel"}) {
            dialogs[i]()->addTo(page);
            pass(0.3);
            Node* item = member(*page, button).node();
            tap(item);
            tap(item);
            EXPECT_EQ(take(), "") << "still leaving";
            pass(0.4);
            // Comparing the pointers is enough, because the list above holds yes[i] itself.
            EXPECT_EQ(take(), button == yes[i] ? "yes " : "no ") << i;
            EXPECT_EQ(page->childCount(), 0);
        }
        // Removed from outside, without a tap, the dialog still answers, and the answer is no.
        dialogs[i]()->addTo(page);
        page->removeAllChildren();
        EXPECT_EQ(take(), "no ") << "the page has gone";
    }
}

// The three labels are the price, what the player has and the rest: 120 - 50 = 70.
TEST_F(CostDialogTest, showsWhatWillBeLeft) {
    VWSubmitCurrency::createFromCCB(heard, price)->addTo(page);
    EXPECT_EQ(text("m_pLabelValue") + ' ' + text("m_pLabelFrom") + ' ' + text("m_pLabelTo"), "50 120 70");
}

TEST_F(CostDialogTest, aHeroIsOfferedBesideItsPage) {
    for (const bool isHero : {false, true}) {
        const Element target{.type = isHero ? Element::Card : Element::Gold, .id = isHero ? "1" : ""};
        const auto dialog = VWElementExchange::createFromCCB(heard, target, price, "换");
        dialog->addTo(page);
        // A hero swaps the plain buy button for a second one and adds the button to its page, so
        // the first name is expected to be the opposite of the other two.
        for (const char* button : {"m_pMenuItemBuy", "m_pMenuItemBuy2", "m_pMenuItemHero"})
            EXPECT_EQ(member(*dialog, button).node()->isVisibleInTree(),
                      isHero == (std::string(button) != "m_pMenuItemBuy"))
                << button;
        page->removeAllChildren();
    }
}

// Nine things fill two rows of four and leave one for row 2, the last. Its other three cells exist
// but their contents are hidden.
TEST_F(CostDialogTest, fourThingsStandInARow) {
    VWSubmitItem::createFromCCB(heard, std::vector<Element>(9, price))->addTo(page);
    pass(0.3);
    auto* table = dynamic_cast<UITable*>(member(*page, "m_pNodeTable").node()->children()[0].get());
    ASSERT_TRUE(table);
    // The last row has to be scrolled into view before its cells are looked up.
    table->setScrollProgressY(1);
    EXPECT_EQ(table->shownRows().last, 2);
    for (int column = 0; column < 4; ++column)
        EXPECT_EQ(table->cellAt(2, column)->children()[0]->isVisible(), column == 0);
}

}  // namespace
