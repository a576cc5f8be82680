/*
 * Checks the selector dialog, a panel with a list of names, and ListChoice, which asks through
 * such a dialog and stores the answer. open() shows a dialog that writes the chosen row to the
 * log, and take() gives what has been logged since the last time. Choosing is done by a tap beside
 * the panel, so most tests end with one at {900, 100}.
 */
#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ViewBase/Dialogs/VWSelector.h"
#include "Classes/ViewBase/Pieces/ListChoice.h"
#include "Classes/ViewBase/Toolbox.h"
#include "tests/support/Game.h"
#include "tests/support/TempDir.h"

namespace {

using Kind = FingerEvent::Kind;

struct SelectorDialogTest : GameTest {
    SelectorDialogTest() {
        // Files written during a test go to its own temporary folder, so one test's stored choice
        // does not reach another.
        Files::setWritableDir(dir.path());
        director.run(page);
    }
    Ref<VWSelector> open(int rows) {
        const Ref<VWSelector> dialog =
            VWSelector::createFromCCB({.names = std::vector<std::string>(rows, "name"),
                                       .chosen = [this](int row) { log += std::to_string(row) + ' '; }});
        dialog->addTo(page);
        pass(0.3);
        return dialog;
    }

    TempDir dir;
    Ref<Node> page = make<Layer>();
};

// What counts is where the finger came down, not where it lifts: x 450 still belongs to the panel,
// 451 does not. The row is reported as the finger lifts, and a second tap while the dialog leaves
// must not report it again.
TEST_F(SelectorDialogTest, onlyATapThatBeganBesideThePanelChooses) {
    const Ref<VWSelector> dialog = open(5);
    touch(Kind::Began, {450, 100});
    touch(Kind::Ended, {900, 100});
    pass(0.5);
    EXPECT_EQ(take(), "");
    touch(Kind::Began, {451, 100});
    EXPECT_EQ(take(), "");
    touch(Kind::Ended, {100, 100});
    EXPECT_EQ(take(), "0 ") << "as soon as it begins to leave";
    tap({900, 100});
    pass(0.3);
    EXPECT_EQ(take(), "");
    EXPECT_FALSE(dialog->isOnStage());
    EXPECT_EQ(page->childCount(), 0) << "the shade, too";
}

// The finger climbs 24 times 12, which is 288, and the list comes to rest on row 3.
TEST_F(SelectorDialogTest, takesTheNameOnTheLine) {
    open(6);
    touch(Kind::Began, {200, 200});
    for (int i = 1; i <= 24; ++i) {
        touch(Kind::Moved, {200, 200 + i * 12.f});
        pass(0.1);
    }
    touch(Kind::Ended, {200, 488});
    pass(1);
    tap({900, 100});
    EXPECT_EQ(take(), "3 ");
    pass(0.3);
    open(6)->select(4);
    tap({900, 100});
    EXPECT_EQ(take(), "4 ");
    pass(0.3);
    // An empty list still reports row 0, so whoever receives it must not take the row for a valid
    // index unchecked.
    open(0);
    tap({900, 100});
    EXPECT_EQ(take(), "0 ");
}

TEST_F(SelectorDialogTest, aListRemembersItsOrder) {
    const auto order = [](std::vector<int> values) {
        return ListChoice(
            {.key = "order", .names = {"level", "stars", "nature"}, .values = std::move(values)});
    };
    ListChoice choice = order({4, 2, 7});
    EXPECT_EQ(choice.name(), "level");
    choice.ask(*page, [this] { log += "changed "; });
    pass(0.3);
    tap({900, 100});
    EXPECT_EQ(take(), "") << "the same again";
    // Row 2 holds the value 7, which is stored. There is no row 3, so the second call changes
    // nothing.
    choice.choose(2);
    choice.choose(3);
    EXPECT_EQ(choice.value(), 7);
    EXPECT_EQ(PlayerSettings::getIntegerForKey("order", 0), 7);
    // The value is stored, not the row, so 7 is found again at row 0 after the list has been
    // rearranged. A stored value that is missing from the list falls back to row 0.
    EXPECT_EQ(order({7, 4, 2}).row(), 0);
    EXPECT_EQ(order({1, 2, 3}).row(), 0) << "7 is no longer offered";
}

}  // namespace
