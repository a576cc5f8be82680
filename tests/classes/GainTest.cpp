/*
 * Tests the dialog that lists what the player has won: where its button leads, when it appears,
 * what it says of bosses, which rows it has, and how it gets on with a lesson that points at it.
 * The last test is about the head and its menu bar. The tests open dialogs on the fixture's page;
 * the answers that the dialog asks of the rest of the game come from the functions in
 * VWGain::news, which the tests fill.
 */
#include "Classes/ViewBase/VWGain.h"

#include "Classes/Modules/Language/MLanguage.h"
#include "Classes/ViewBase/VWHead.h"
#include "libs/UI/UITable.h"
#include "libs/UI/UITutorial.h"
#include "tests/support/Game.h"
#include "tests/support/Kinds.h"

namespace {

struct GainTest : GameTest {
    GainTest() { director.run(page); }
    // The functions in news are static and would otherwise answer in the next test too.
    ~GainTest() override { VWGain::news = {}; }

    // Once the local Ref is gone the page keeps the dialog alive, so the pointer is good until the
    // dialog leaves the page. The 0.3 s let it finish opening.
    VWGain* open(int type, const char* award = "{}", VWidgetParam placement = {},
                 bool asksForBosses = false) {
        const Ref<VWGain> dialog = VWGain::createFromCCB(type);
        dialog->showSPRequest(asksForBosses);
        dialog->showSPDouble(asksForBosses);
        dialog->addTo(page, JsonValue::parse(award), placement);
        pass(0.3);
        return dialog;
    }
    // The rows of the list, from the top.
    std::string rows(Node& dialog) {
        auto* table = dynamic_cast<UITable*>(at(&dialog, 2, 5).node()->children()[0].get());
        std::string names;
        // Ends at the first row without a cell. The result has one name per row with a space after
        // it, and a star after the name where the mark for doubling is visible.
        for (int row = 0; table->cellAt(row, 0); ++row) {
            const At content = table->cellAt(row, 0)->children()[0].get();
            names += content.child(1).node()->shownText() +
                     (content.child(4).node()->isVisible() ? "*" : "") + ' ';
        }
        return names;
    }

    Ref<Node> page = make<Layer>();
    WatchedDoors doors;
};

TEST_F(GainTest, goesOnAsItsKindSays) {
    // Holds the ids for all kinds at once; each kind must pick out its own, as DiceBoard sends
    // just the chess.
    constexpr const char* Award = R"({"area": "a1", "subArea": "s2", "chess_id": "b3"})";
    struct Case {
        int type;
        bool isOpen;
        const char* way;
    };
    for (const auto& [type, isOpen, way] : {
             Case{VWGain::Award, true, ""},
             {99, true, ""},
             {VWGain::DriftMap, true, ""},
             {VWGain::QuickDrift, true, R"(9{"area":"a1","subArea":"s2"} )"},
             {VWGain::QuickDrift, false, ""},
             {VWGain::DiceBoard, true, R"(6{"chess":"b3"} )"},
             {VWGain::MoneyTree, true, "7null "},
             {VWGain::MoneyTree, false, "8null "},
         }) {
        // Shuts both doors that an earlier row may have opened, so that a row with isOpen false
        // really finds none.
        setDoor(Door::Drift, nullptr);
        setDoor(Door::MoneyTree, nullptr);
        doors.watch<Door::DiceBoard>();
        doors.watch<Door::City>();
        if (isOpen) {
            doors.watch<Door::Drift>();
            doors.watch<Door::MoneyTree>();
        }
        // A Ref, because a dialog that closes leaves the page and is still asked about below.
        const Ref<VWGain> dialog = open(type, Award);
        tap(member(*dialog, "m_pMenuItemContinue").node());
        EXPECT_EQ(doors.take(), way) << type;
        pass(0.3);
        // An empty way means that the dialog has closed. With a way it stays, to go together with
        // its page.
        EXPECT_EQ(dialog->isOnStage(), *way != 0) << "another page takes its place, or it closes";
        page->removeAllChildren();
    }
}

TEST_F(GainTest, waitsForItsTurn) {
    // Opening takes 0.3 s of the delay of 0.5, so the dialog is still hidden; after 0.3 more it
    // must be there.
    VWGain* dialog = open(VWGain::Award, "{}", {.delay = 0.5});
    EXPECT_FALSE(dialog->isVisible());
    pass(0.3);
    EXPECT_TRUE(dialog->isVisible());
}

TEST_F(GainTest, leadsToTheSuperBossThatWaits) {
    // Static, so that the functions in news can read them without a capture while the loop changes
    // them.
    static int requests;
    static bool has, shared;
    VWGain::news = {.bossRequests = [] { return requests; },
                    .hasBoss = [] { return has; },
                    .isBossShared = [] { return shared; }};
    struct Case {
        int requests;
        bool has, shared;
        const char* shown;
    };
    // The rows agree with a count in which a shared boss makes up one of the requests. Two
    // requests with a shared boss leave one from somebody else, so "request" wins; one leaves
    // none, and "own" shows. An unshared boss takes nothing off, so one request is enough for
    // "request".
    for (const auto& [count, hasBoss, isShared, shown] : {
             Case{0, false, false, ""},
             {1, false, false, "request"},
             {2, true, true, "request"},
             {1, true, false, "request"},
             {1, true, true, "own"},
             {0, true, false, "own"},
         }) {
        requests = count, has = hasBoss, shared = isShared;
        VWGain* dialog = open(VWGain::DriftFever, "{}", {}, true);
        const auto isShown = [&](const char* name) { return member(*dialog, name).node()->isVisible(); };
        // Both names are joined, so a dialog that showed both would give "ownrequest" and fail.
        EXPECT_EQ(std::string(isShown("m_pNodeSPAppear") ? "own" : "") +
                      (isShown("m_pNodeSPRequest") ? "request" : ""),
                  shown);
        // The OK button must stand at 190 exactly when one of the two is shown.
        EXPECT_EQ(member(*dialog, "m_pNodeOK").node()->position().x == 190, *shown != 0);
        page->removeAllChildren();
    }
}

TEST_F(GainTest, listsTheQuickDefeatFirstAndMarksDoubledCoins) {
    MLanguage::instance()->onUpdateFinished();
    // Coins count as doubled throughout, but just the first dialog below is asked to mark them.
    // The quick award exists for b3 alone.
    VWGain::news = {.isCoinDoubled = [] { return true; },
                    .quickAward = [](const std::string& board) { return board == "b3" ? 5 : 0; }};
    constexpr const char* Quick = R"({"chess_id": "b3", "money": 2, "bp": 3})";
    constexpr const char* Slow = R"({"chess_id": "b4", "money": 2, "bp": 3})";
    EXPECT_EQ(rows(*open(VWGain::DiceBoard, Quick, {}, true)), "光点(迅速讨伐奖励) 超级币* 战力 ");
    EXPECT_EQ(rows(*open(VWGain::DiceBoard, Slow)), "超级币 战力 ");
    // The board is b3 again, yet a dialog of another kind must not list the quick award.
    EXPECT_EQ(rows(*open(VWGain::Award, Quick)), "超级币 战力 ");
}

TEST_F(GainTest, aLessonThatPointedAtItBlocksNothingAfterwards) {
    VWGain* dialog = open(VWGain::Award);
    UITutorial* lesson = UITutorial::instance();
    lesson->setTarget(UITutorialTarget::create(member(*dialog, "m_pMenuItemContinue").node(), true));
    lesson->show();
    pass(0.1);
    // Away from the button the lesson holds touches back. This is checked first, so that its
    // disappearance below means something.
    EXPECT_TRUE(lesson->stopsTouchAt({10, 10}));
    // What the overlay holds apart from the lesson, which must be all that is left after the tap.
    const int others = director.overlay()->childCount() - 1;
    tap(member(*dialog, "m_pMenuItemContinue").node());
    pass(0.5);
    EXPECT_EQ(director.overlay()->childCount(), others);
    EXPECT_EQ(page->childCount(), 0);
}

TEST_F(GainTest, theHeadPassesOnWhatTheMenuBarShows) {
    // Stands for the menu bar and turns the call into its own visibility, where the test can see
    // it.
    struct Bar : Node, VWHead::MenuBar {
        void setCityVisible(bool visible) override { setVisible(visible); }
    };
    // Registered before the head is created, so that these names yield a Bar when its scene is
    // built.
    for (const char* name : {"VWMenu", "VWHeadAP", "VWHeadBP"})
        SceneFile::registerClass(name, [] { return make<Bar>(); });
    const Ref<VWHead> head = VWHead::createFromCCB();
    head->setCityVisible(false);
    EXPECT_FALSE(member(*head, "m_pWMenu").node()->isVisible());
}

}  // namespace
