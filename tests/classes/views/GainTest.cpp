/*
 * Opens the dialog that shows what was gained and checks its prizes, its way of closing and its
 * hints about the super boss. open() creates the dialog, sets its switches, adds it with its award
 * and waits for it to appear. Data the dialog takes from the models, such as the boss, the chess
 * list or the time, has to be in place before that call.
 */
#include "Classes/Widgets/Awards/VWGain.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Adventure/Chess/MChess.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"
#include "Classes/Modules/Player/Config/MConfig.h"
#include "Classes/ViewBase/Home.h"
#include "engine/core/Clock.h"
#include "libs/UI/UITutorial.h"
#include "libs/UI/scrolling/UITable.h"
#include "tests/support/Game.h"

namespace {

struct GainTest : GameTest {
    GainTest() { director.run(page); }

    // The switches are set before addTo(), which brings the award. The pointer returned owns
    // nothing: it is good for as long as the page, or a Ref taken by the test, holds the dialog.
    VWGain* open(int type, const char* award = "{}", VWidgetParam placement = {},
                 bool asksForBosses = false) {
        const Ref<VWGain> dialog = VWGain::createFromCCB(type);
        dialog->showSPRequest(asksForBosses);
        dialog->showSPDouble(asksForBosses);
        dialog->addTo(page, JsonValue::parse(award), placement);
        pass(0.3);
        return dialog;
    }
    // The prizes on the stage, or the rows of the list.
    std::string prizes(Node& dialog) {
        // The places within a prize where its name and its mark for doubling are found.
        enum { Name = 1, Doubled = 4 };
        std::string names;
        const auto add = [&](At prize) {
            names += prize.child(Name).node()->shownText() +
                     (prize.child(Doubled).node()->isVisible() ? "*" : "") + ' ';
        };
        // Prizes on the stage and rows of the list are both read, one after the other, so the
        // result is the same kind of string whichever of them the dialog uses.
        for (const Ref<Node>& prize : member(dialog, "m_pNodePrizes").node()->children()) add(at(prize, 0));
        const Node& holder = *member(dialog, "m_pNodeTable").node();
        // Without a list the holder is empty and table is null, which skips the loop below.
        auto* table = holder.childCount() > 0 ? dynamic_cast<UITable*>(holder.children()[0].get()) : nullptr;
        // Stops at the first row for which the table has no cell.
        for (int row = 0; table && table->cellAt(row, 0); ++row)
            add(table->cellAt(row, 0)->children()[0].get());
        return names;
    }

    Ref<Node> page = make<Layer>();
};

// The first four types, the unknown 99 among them, just take the dialog away and leave the page.
// MoneyTree leaves the page as well and goes home.
TEST_F(GainTest, closesUnlessItsAwardBelongsToAnotherPage) {
    for (const int type :
         std::initializer_list<int>{VWGain::Award, 99, VWGain::DriftMap, VWGain::QuickDrift}) {
        // A Ref, since the dialog is asked whether it is on stage after it has closed.
        const Ref<VWGain> dialog = open(type, R"({"area": "a1", "subArea": "without a boss"})");
        tap(member(*dialog, "m_pMenuItemContinue").node());
        pass(0.3);
        EXPECT_FALSE(dialog->isOnStage()) << type;
        EXPECT_TRUE(page->isOnStage()) << type;
    }
    tap(member(*open(VWGain::MoneyTree), "m_pMenuItemContinue").node());
    EXPECT_TRUE(isAtHome()) << "the tree's days are over";
}

// open() lets 0.3 pass, which is less than the delay of 0.5; after another 0.3 the time is 0.6 and
// the dialog must show.
TEST_F(GainTest, waitsForItsTurn) {
    VWGain* dialog = open(VWGain::Award, "{}", {.delay = 0.5});
    EXPECT_FALSE(dialog->isVisible());
    pass(0.3);
    EXPECT_TRUE(dialog->isVisible());
}

TEST_F(GainTest, leadsToTheSuperBossThatWaits) {
    struct Case {
        int requests;
        bool has, shared;
        const char* shown;
    };
    // A shared boss of one's own is among the requests counted. With 2 requests and a shared boss
    // one is left over, so the request is shown; with 1 none is left and one's own boss is shown.
    // An unshared boss takes nothing off, so 1 request still wins.
    for (const auto& [count, hasBoss, isShared, shown] : {
             Case{0, false, false, ""},
             {1, false, false, "request"},
             {2, true, true, "request"},
             {1, true, false, "request"},
             {1, true, true, "own"},
             {0, true, false, "own"},
         }) {
        MSPBoss::instance()->updateData(JsonValue::object({{"spboss_help_num", count}}));
        const auto boss =
            JsonValue::object({{"spmonster_time", int{hasBoss}}, {"spmonster_share", int{isShared}}});
        MDrift::instance()->updateDP(JsonValue::object({{"piaoliu", boss}}));
        VWGain* dialog = open(VWGain::DriftFever, "{}", {}, true);
        const auto isShown = [&](const char* name) { return member(*dialog, name).node()->isVisible(); };
        // Both hints at once would read "ownrequest", which no case expects.
        EXPECT_EQ(std::string(isShown("m_pNodeSPAppear") ? "own" : "") +
                      (isShown("m_pNodeSPRequest") ? "request" : ""),
                  shown);
        // Destroys the old dialog before the next is opened; its pointer must not be used after
        // this.
        page->removeAllChildren();
    }
}

TEST_F(GainTest, listsTheQuickDefeatFirstAndMarksDoubledCoins) {
    MLanguage::instance()->onUpdateFinished();
    MConfig::instance()->onUpdateFinished();
    MChess::instance()->onUpdateFinished();
    MChess::instance()->updateData(
        JsonValue::parse(R"({"chess": {"chess_list": {"chess_1": {"boss_defeat_time": 60}}}})"));
    // The time is set before the dialogs are opened, since it decides whether coins count double.
    Clock::takeOver(
        static_cast<double>(ServerClock::dateTimeToTime("2024-1-1 12:30:00")));  // Coins are doubled.
    constexpr const char* Quick = R"({"chess_id": "chess_1", "money": 2, "bp": 3})";
    constexpr const char* Slow = R"({"chess_id": "chess_0", "money": 2, "bp": 3})";
    // The bonus for a quick defeat comes first and money is starred.
    EXPECT_EQ(prizes(*open(VWGain::DiceBoard, Quick, {}, true)), "光点(迅速讨伐奖励) 零魂石* 战力 ");
    // chess_0 has no defeat time in the list, so there is no bonus, and with the switches off
    // there is no star although the hour is the same.
    EXPECT_EQ(prizes(*open(VWGain::DiceBoard, Slow)), "零魂石 战力 ");
    // The same award in a plain Award dialog gets neither.
    EXPECT_EQ(prizes(*open(VWGain::Award, Quick)), "零魂石 战力 ");
    EXPECT_EQ(prizes(*open(VWGain::Award, R"({"money": 1, "bp": 1, "coin": 1, "exp": 1, "fetter": 1})")),
              "零魂石 战力 羁绊点 经验 金币 ")
        << "more than four make a list";
    // The clock is shared by all tests, so it has to be handed back. The checks above are EXPECTs,
    // which let the test run on to this line even when they fail.
    Clock::giveBack();
}

TEST_F(GainTest, aLessonThatPointedAtItBlocksNothingAfterwards) {
    VWGain* dialog = open(VWGain::Award);
    UITutorial* lesson = UITutorial::instance();
    lesson->setTarget(UITutorialTarget::create(member(*dialog, "m_pMenuItemContinue").node(), true));
    lesson->show();
    pass(0.1);
    EXPECT_TRUE(lesson->stopsTouchAt({10, 10}));
    // What the overlay holds apart from the lesson. The tap has to reach the button through the
    // lesson and, as the dialog goes, take the lesson off the overlay too.
    const int others = director.overlay()->childCount() - 1;
    tap(member(*dialog, "m_pMenuItemContinue").node());
    pass(0.5);
    EXPECT_EQ(director.overlay()->childCount(), others);
    EXPECT_EQ(page->childCount(), 0);
}

}  // namespace
