/*
 * Checks a selector that brings one of its cells, 100 points long, to rest on a line, by finger,
 * tap or program. `open` shows a new selector whose `chosen` callback logs the rows into `told`,
 * and `away` measures how far the selected cell is from the middle of the view. Most tests select
 * a row, make a gesture, let the glide run out and then compare both.
 */
#include "libs/UI/scrolling/UISelector.h"

#include "tests/libs/ScrollStage.h"

namespace {

constexpr Vec2 Middle{150, 150};

// 300 points long, the line in the middle.
struct SelectorTest : ScrollTest {
    UISelector* open(int cells, UISelectorEnum direction = UISelectorEnum::Vertical, float most = -1,
                     float least = -1, bool keeps = false) {
        const Size cell = direction == UISelectorEnum::Vertical ? Size{300, 100} : Size{100, 300};
        return selector = show(UISelector::create({.size = {300, 300},
                                                   .lineTravels = lineTravels,
                                                   .direction = direction,
                                                   .count = [=] { return cells; },
                                                   .make =
                                                       [=](int) {
                                                           const Ref<Node> made = make<Node>();
                                                           made->setSize(cell);
                                                           return made;
                                                       },
                                                   .chosen = [this](int row) { told.push_back(row); },
                                                   .maxPosition = most,
                                                   .minPosition = least,
                                                   .keepsCells = keeps}));
    }
    // Of the selected cell's middle, from the line.
    Vec2 away() const {
        // The selected cell has to exist, and the view has to lie at the origin, for this to be
        // the distance from the line.
        return selector->cellAt(selector->selectedRow()).node()->worldBox().middle() - Middle;
    }

    std::vector<int> told;
    bool lineTravels = false;
    UISelector* selector = nullptr;
};

TEST_F(SelectorTest, AlwaysRestsWithACellOnTheLine) {
    open(10);
    struct Case {
        int row;
        float way;
        int rest;
    };
    // The row at rest is the nearest to row + way / 100: from 3 by 160 that is 4.6, so 5. Exactly
    // between two cells the lower row wins, so 50 stays at 3 while -50 goes to 2. Past the first
    // or last row it comes back.
    for (int framesPerSecond : {10, 60, 1000})
        for (auto [row, way, rest] : {Case{3, 49, 3},
                                      {3, 50, 3},
                                      {3, 51, 4},
                                      {3, -50, 2},
                                      {3, 160, 5},
                                      {0, -200, 0},
                                      {9, 200, 9},
                                      {8, 70, 9},
                                      {9, -30, 9}}) {
            selector->select(row);
            put({150, 150}, {0, way});
            pass(0.4, framesPerSecond);
            EXPECT_EQ(selector->selectedRow(), rest) << row << " by " << way;
            EXPECT_NEAR(away().y, 0, 0.01) << row << " by " << way;
            EXPECT_FALSE(director.scheduler().hasTimer(*selector, "glide"));
        }
    EXPECT_FALSE(selector->cellAt(0));
    selector->select(0);
    // The glide adds about 800 * 800 / (2 * 3000) = 107 points to the 50 of the finger. Near 157
    // the closest cell is row 2.
    fling({150, 150}, {0, 50}, 5000);  // 800 at most, falling by 45 each 0.015 s.
    pass(2);
    EXPECT_EQ(selector->selectedRow(), 2);
}

TEST_F(SelectorTest, aFingerOnADialogThatHasShrunkToNothingChoosesNothing) {
    open(10)->select(3);
    down({150, 50});
    // A scale of zero cannot be reversed, so the finger has no place within the view when it is
    // lifted.
    selector->setScale(0, 0);
    up();
    pass(1);
    EXPECT_EQ(selector->selectedRow(), 3);
}

TEST_F(SelectorTest, ASingleCellGivesWayAndComesBack) {
    for (UISelectorEnum direction : {UISelectorEnum::Vertical, UISelectorEnum::Horizontal}) {
        open(1, direction);
        for (float way : {100.f, -100.f}) {
            down({150, 150});
            move({way, way});
            // The finger moves diagonally, but only the selector's own axis follows, at a fifth,
            // so the sum fits both directions.
            EXPECT_NEAR(away().x + away().y, way / 5, 0.01);
            up();
            pass(0.1);
            EXPECT_EQ(away(), (Vec2{0, 0}));
        }
        selector->removeFromParent();
    }
}

TEST_F(SelectorTest, TellsOnceWhereATapLeads) {
    open(10, UISelectorEnum::Horizontal);
    selector->select(4);
    // Rows run to the left, so the cell left of row 4 is row 5. Obeying the second tap would lead
    // on to 6.
    tap({50, 150});  // Row 0 is at the right.
    pass(0.1);
    tap({50, 150});  // Refused while it glides.
    EXPECT_TRUE(told.empty());
    pass(0.2);
    EXPECT_EQ(told, std::vector{5});
    EXPECT_EQ(away().x, 0);
    // From row 5 by 160 points is 6.6, so row 7 is reported before any further time passes.
    put({150, 150}, {160, 0});
    EXPECT_EQ(told, (std::vector{5, 7}));  // A finger is followed at once.
    selector->enableScroll(false);
    tap({50, 150});
    pass(0.5);
    EXPECT_EQ(told.size(), 2u);
}

TEST_F(SelectorTest, AnAlbumGoesOnByOneCell) {
    open(5, UISelectorEnum::Horizontal, -1, -1, true);
    selector->setAlbum(true);
    struct Case {
        int row;
        float way;
        int rest;
    };
    // An album goes to the next cell in the direction of the drag, however short: 20 points
    // suffice. After 120 points from row 2 the place is 3.2, and the next cell is 4.
    for (auto [row, way, rest] : {Case{2, 20, 3}, {2, -20, 1}, {4, 20, 4}, {0, -20, 0}, {2, 120, 4}}) {
        selector->select(row);
        down({150, 150});
        move({way, 0});
        up();
        pass(0.5);
        EXPECT_EQ(selector->selectedRow(), rest) << row << " by " << way;
        EXPECT_NEAR(away().x, 0, 0.01);
    }
    for (int row = 0; row < 5; ++row) EXPECT_TRUE(selector->cellAt(row)) << row;  // Kept.
}

TEST_F(SelectorTest, KeepsToItsBounds) {
    // The bounds are in view lengths: times 300 they are 501 and 199. The content's right end lies
    // at 200 with row 0 on the line and at 500 with row 3, so one point of play is left at either
    // end.
    open(4, UISelectorEnum::Horizontal, 501 / 300.f, 199 / 300.f);
    put({150, 150}, {-100, 0});
    EXPECT_NEAR(away().x, -1, 0.01);
    selector->select(3);
    put({150, 150}, {100, 0});
    EXPECT_NEAR(away().x, 1, 0.01);
    pass(0.3);
    EXPECT_NEAR(away().x, 0, 0.01);
}

}  // namespace

TEST_F(SelectorTest, TheLineTravelsWhereTheViewShallStayFull) {
    // Has to be set before `open`, which hands it to the selector.
    lineTravels = true;
    struct Case {
        int cells, row;
        float x;  // From the middle of the view.
    };
    // Two cells fill only 200 of 300 points and stay centred, 50 to either side. Five fill the
    // view, so row 0 sits at its right edge with its middle at 250, 100 from the centre, and the
    // line goes there.
    for (auto [cells, row, x] : {Case{2, 0, 50}, {2, 1, -50}, {5, 0, 100}, {5, 2, 0}, {5, 4, -100}}) {
        open(cells, UISelectorEnum::Horizontal)->select(row);
        EXPECT_NEAR(away().x, x, 0.01) << row << " of " << cells;
    }
    open(2, UISelectorEnum::Horizontal);
    // Dragging left leads to the higher row here, the reverse of a selector whose line stands
    // still.
    put({200, 150}, {-100, 0});  // The finger takes the line along.
    EXPECT_EQ(selector->selectedRow(), 1);
}
