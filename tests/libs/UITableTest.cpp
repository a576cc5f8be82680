/*
 * Tests a table that makes cells as they scroll into view, through what its cells, shades and
 * scroll bar show after a gesture or a jump. `Rows` is a data source whose size a test can change,
 * after which `revalidate` makes the table read it again. `tableOf` keeps that source in the
 * fixture and shows a table of it, and `offset` reads the scroll position back from the first
 * cell. Since glides and snaps take time, tests let simulated seconds pass before they compare,
 * several of them at different frame rates.
 */
#include "libs/UI/scrolling/UITable.h"

#include <random>

#include "engine/Layer.h"
#include "engine/input/Menu.h"
#include "libs/UI/UIMenu.h"
#include "tests/libs/ScrollStage.h"

namespace {

constexpr Vec2 Middle{100, 175};

// The callbacks from `source` hold a bare pointer to this object, so it has to outlive the table
// that uses them. They read `rows` and `columns` anew at each call, which lets a test change the
// numbers under a living table.
struct Rows : Object {
    explicit Rows(int number, int across = 1) : rows(number), columns(across) {}
    UITable::Source source() {
        return {.rows = [this] { return rows; },
                .columns = [this] { return columns; },
                .heightOfRow = [](int) { return 100; },
                .widthOfColumn = [](int) { return 100; },
                .cell =
                    [this](int row, int column) {
                        return asked.push_back({row, column}), UITableCell::create();
                    }};
    }
    int rows, columns;
    std::vector<std::pair<int, int>> asked;
};

struct TableTest : ScrollTest {
    UITable* tableOf(const Ref<Rows>& source, Size size = {200, 350}) {
        rows = source;
        return table = show(make<UITable>(rows->source(), size));
    }
    // How far the rows were scrolled up, read off the first cell.
    float offset() const { return table->cellAt(0, 0)->worldBox().top() - table->size().height; }
    // An x for each side that is shaded: above, below, left, right.
    static std::string shadesOf(const UITable& table) {
        std::string sides;
        for (const Ref<Node>& child : table.children())
            if (dynamic_cast<GradientLayer*>(child.get())) sides += child->opacity() > 0 ? 'x' : '-';
        return sides;
    }

    Ref<Rows> rows;
    UITable* table = nullptr;
};

TEST_F(TableTest, CellsAreMadeWhenMoreThanATenthComesIntoView) {
    tableOf(make<Rows>(10));
    EXPECT_EQ(rows->asked.size(), 4u);
    struct Case {
        float offset;
        int first, last;
    };
    // A tenth of a row is 10 points. At offset 95 row 0 shows only 5 and is left out; at 89 it
    // shows 11 and stays. 650 is the farthest offset, 10 * 100 less the 350 of the window.
    for (auto [offset, first, last] :
         {Case{0, 0, 3}, {40, 0, 3}, {95, 1, 4}, {89, 0, 4}, {650, 6, 9}, {320, 3, 6}}) {
        table->setScrollProgressY(offset / 650);
        EXPECT_EQ(table->shownRows(), (CellSpan{first, last})) << offset;
        for (int row = 0; row < 10; ++row) {
            UITableCell* cell = table->cellAt(row, 0);
            EXPECT_EQ(cell && cell->isVisible(), row >= first && row <= last) << offset << " row " << row;
        }
    }
}

TEST_F(TableTest, KeepsDropsOrReusesCellsThatLeaveTheView) {
    tableOf(make<Rows>(10));
    // Holding a reference keeps the cell alive after the table drops it, so that its parent can
    // still be read.
    const Ref<UITableCell> first = table->cellAt(0, 0);
    table->setScrollProgressY(1);
    table->setScrollProgressY(0);
    EXPECT_EQ(table->cellAt(0, 0), first.get());
    table->setAutoClear(true);
    table->setScrollProgressY(1);
    EXPECT_EQ(table->cellAt(0, 0), nullptr);
    EXPECT_EQ(first->parent(), nullptr);

    // Captured by reference below, so that changing `count` later and calling `refresh` shows the
    // table a shorter list.
    int made = 0, count = 10001;
    UITable* grid =
        show(UITable::create({.size = {400, 350},
                              .cell = {100, 100},
                              .columns = 4,
                              .count = [&] { return count; },
                              .make = [&] { return ++made, make<Node>(); },
                              .fill = [](At cell, int index) { cell.node()->notes().number = index; }}));
    // The list has 2501 rows, so a step moves by about 500 points, more than the window's 350, and
    // the cells in sight have to be replaced each time. Six rows of four are enough for all of it
    // if cells are used again.
    for (int i = 0; i <= 500; ++i) grid->setScrollProgressY(i / 500.0);
    EXPECT_LE(made, 6 * 4);
    const auto body = [&](int row, int column) { return grid->cellAt(row, column)->children()[0].get(); };
    // Indexes run along the rows: 2500 * 4 = 10000 is the last of 10001 and stands alone in its
    // row.
    EXPECT_EQ(body(2500, 0)->notes().number, 10000);
    EXPECT_TRUE(body(2500, 0)->isVisible());
    EXPECT_FALSE(body(2500, 1)->isVisible());  // The last row ends early.
    EXPECT_EQ(body(2499, 3)->notes().number, 9999);
    // The same cells, filled anew where they are.
    grid->setScrollProgressY(0.5);
    const Ref<Node> seen = grid->contentAt(5000).node();
    // A false number, which only a new call of `fill` can set right.
    seen->notes().number = -1;
    grid->refresh();
    EXPECT_EQ(grid->contentAt(5000).node(), seen);
    EXPECT_EQ(seen->notes().number, 5000);
    EXPECT_FALSE(grid->contentAt(0));
    count = 3;
    grid->refresh();  // Fewer than before: made anew.
    EXPECT_EQ(grid->shownRows(), (CellSpan{0, 0}));
    EXPECT_EQ(body(0, 2)->notes().number, 2);
}

// One thing to hand in, in a window of its width.
TEST_F(TableTest, EmptyColumnsCastNoShade) {
    EXPECT_EQ(shadesOf(*show(UITable::create({.size = {100, 100},
                                              .cell = {100, 100},
                                              .columns = 4,
                                              .count = [] { return 1; },
                                              .make = [] { return make<Node>(); }}))),
              "----");
}

TEST_F(TableTest, ShadesFollowAJumpAtOnce) {
    tableOf(make<Rows>(10));
    EXPECT_EQ(shadesOf(*table), "-x--");
    table->setScrollProgressY(0.5);
    EXPECT_EQ(shadesOf(*table), "xx--");
    // For rows a positive step leads onwards; nine of them from the middle end at the last row.
    table->forceScroll(9, 0, false);
    EXPECT_EQ(shadesOf(*table), "x---");
    rows->rows = 0;
    // The table learns of the new number of rows only here.
    table->revalidate(true);
    EXPECT_EQ(shadesOf(*table), "----");
}

// Where a finger leaves the rows, and where they come to rest.
TEST_F(TableTest, SnapsToTheNearerEdgeOrToTheEnd) {
    tableOf(make<Rows>(10));
    struct Case {
        float left, rest;
    };
    // The end counts as an edge too: 626 is nearer to 650 than to 600 and goes on, while 610 goes
    // back. Exactly between two edges, at 50, the lower one wins.
    for (auto [left, rest] :
         {Case{49, 0}, {50, 0}, {51, 100}, {260, 300}, {610, 600}, {626, 650}, {640, 650}}) {
        // Starts 10 points short, because the finger itself has to bring the rows to `left` for
        // its release to start the snap.
        table->setScrollProgressY((left - 10) / 650);
        put(Middle, {0, 10});
        EXPECT_NEAR(offset(), left, 0.01);
        pass(0.1);
        EXPECT_NEAR(offset(), (left + rest) / 2, 0.01);  // Half of the 0.2 s.
        pass(0.2);
        EXPECT_NEAR(offset(), rest, 0.01) << left;
    }
}

TEST_F(TableTest, GlidesTheSameWayAtEveryFrameRate) {
    tableOf(make<Rows>(100));
    for (int framesPerSecond : {10, 60, 1000}) {
        // Back to the top, so that the frame rates start from the same place.
        table->revalidate(false);
        fling(Middle, {0, 300}, 3000, framesPerSecond);  // Thrown with 1200, gliding with 800 at most.
        const float thrown = offset();
        pass(0.3, framesPerSecond);
        // At a steady 800 it would be 240 points in 0.3 s. The missing 8.55 fit a speed that falls
        // by 3 with each of the 20 steps of 0.015 s: 0.015 * 3 * (0 + 1 + ... + 19) = 8.55.
        EXPECT_NEAR(offset() - thrown, 231.45, 0.01) << framesPerSecond;
        pass(1.5, framesPerSecond);
        EXPECT_NEAR(offset(), 600, 0.01) << framesPerSecond;
        EXPECT_FALSE(director.scheduler().hasTimer(*table, "glide"));
    }
}

TEST_F(TableTest, FollowsSlowlyBeyondItsEndsAndComesBack) {
    tableOf(make<Rows>(10));
    for (int framesPerSecond : {10, 60, 1000}) {
        put(Middle, {0, -200});
        // Beyond an end the rows follow at a fifth of the finger's way: 200 / 5 = 40, and below
        // 650 + 100 / 5 = 670.
        EXPECT_NEAR(offset(), -40, 0.01);
        pass(0.1, framesPerSecond);
        EXPECT_EQ(offset(), 0);
    }
    table->setScrollProgressY(1);
    put(Middle, {0, 100});
    EXPECT_NEAR(offset(), 670, 0.01);
    pass(0.1);
    EXPECT_EQ(offset(), 650);

    // Less than the window holds: always a fifth, and back to the top.
    rows->rows = 3;
    table->revalidate(false);
    for (float way : {100.f, -100.f}) {
        down(Middle);
        move({0, way});
        EXPECT_NEAR(offset(), way / 5, 0.01);
        up();
        pass(0.1);
        EXPECT_EQ(offset(), 0);
    }
    rows->rows = 0;
    table->revalidate(true);
    // With no rows there is nothing to move, and a finger must do no harm.
    put(Middle, {0, 100});
    EXPECT_EQ(table->cellAt(0, 0), nullptr);
}

TEST_F(TableTest, StepsByWholeCells) {
    tableOf(make<Rows>(1, 10), {350, 100});
    struct Case {
        int from, step;
        float x;
    };
    // For columns a negative step leads onwards and aligns the left edge: from 200 to 300. A
    // positive one goes back and aligns the right edge, which moves from 550 to the border at 500,
    // so the left one lands on 150. Larger steps stop at the ends, 0 and 650.
    for (auto [from, step, x] :
         {Case{200, -1, -300}, {200, 1, -150}, {0, 1, 0}, {600, -3, -650}, {0, -99, -650}}) {
        table->setScrollProgressX(from / 650.0);
        table->forceScroll(0, step, true);
        // Had the finger been followed, the cells would end up off the expected place.
        down({50, 50});  // Refused while it steps.
        move({50, 0});
        up();
        pass(0.25);
        EXPECT_NEAR(table->cellAt(0, 0)->worldBox().x, x, 0.01) << from << " " << step;
        // The same step without animation has to end at the same place.
        table->setScrollProgressX(from / 650.0);
        table->forceScroll(0, step, false);
        EXPECT_NEAR(table->cellAt(0, 0)->worldBox().x, x, 0.01) << from << " " << step;
    }
}

TEST_F(TableTest, ATapPressesAndADragFromTheSameButtonScrolls) {
    int pressed = 0;
    UITable* list = show(UITable::create({.size = {200, 350},
                                          .cell = {200, 100},
                                          .count = [] { return 10; },
                                          .make =
                                              [&] {
                                                  Ref<Node> picture = make<Node>();
                                                  picture->setSize({200, 100});
                                                  Ref<UIMenuItemImage> item =
                                                      UIMenuItemImage::create(picture);
                                                  item->setHandler([&](MenuItem&) { ++pressed; });
                                                  item->setAnchor({0, 1});
                                                  Ref<UIMenu> menu = UIMenu::createWithItem(item);
                                                  menu->setPosition(0, 0);
                                                  return menu;
                                              },
                                          .fill = [](At, int) {}}));
    tap({100, -20});  // The fourth button's part that is clipped away.
    EXPECT_EQ(pressed, 0);
    // 0.5 is an offset of 325, which is no cell's edge, so a snap set off by the tap would show.
    // The 5 points that the finger moves are still few enough for a tap.
    list->setScrollProgressY(0.5);  // Between two cells: a tap leaves it there.
    down(Middle);
    move({0, 5});
    up();
    pass(1);
    EXPECT_EQ(pressed, 1);
    EXPECT_DOUBLE_EQ(list->getScrollProgressY(), 0.5);
    // 60 points make it a drag: the list scrolls on and the button under the finger is not
    // pressed.
    put(Middle, {0, 60});
    pass(1);
    EXPECT_EQ(pressed, 1);
    EXPECT_GT(list->getScrollProgressY(), 0.5);
}

// Nothing may stop a table between its cells for good.
TEST_F(TableTest, ComesToRestHoweverItWasInterrupted) {
    tableOf(make<Rows>(100));
    // Each of these cuts into a running glide in its own way. The table is used again for the next
    // one, so those that take it out of the scene hold a reference until it is back.
    const std::function<void()> interruptions[] = {
        [&] { tap(Middle); },
        [&] {
            const Ref<Node> kept(table);
            table->removeFromParent();
            pass(0.1);
            scene->addChild(kept);
        },
        [&] {
            down(Middle);
            move({0, 33});
            // A second finger lands during the drag and leaves after the first, so the table sees
            // touches that overlap.
            touch(FingerEvent::Kind::Began, Middle, 2);
            up();
            touch(FingerEvent::Kind::Ended, Middle, 2);
        },
        [&] {
            down(Middle);
            move({0, 33});
            const Ref<Node> kept = table->detach();
            scene->addChild(kept);
        },
        [&] { director.touches().cancelAll(); },
    };
    for (const auto& interrupt : interruptions) {
        fling(Middle, {0, 100}, 1000);
        pass(0.1);
        interrupt();
        pass(3);
        // The remainder is the signed distance to the nearest multiple of 100, the height of a
        // row, so 0 means that a row's edge meets the top. The pointer difference gives the index
        // of the interruption that failed.
        EXPECT_NEAR(std::remainder(offset(), 100), 0, 0.01) << &interrupt - interruptions;
        EXPECT_FALSE(director.scheduler().hasTimer(*table, "glide"));
    }
}

TEST_F(TableTest, SurvivesWhateverPlayerAndPageDoAtOnce) {
    tableOf(make<Rows>(10, 5));
    // The fixed seed yields the same numbers in every run, so a failure can be repeated.
    std::minstd_rand random(7);
    // From 0 up to but not including `end`, which must be above 0.
    const auto below = [&](int end) { return static_cast<int>(random() % static_cast<unsigned>(end)); };
    const std::function<void()> deeds[] = {
        [&] {
            down({below(200) * 1.f, below(350) * 1.f});
        },
        [&] {
            move({below(400) - 200.f, below(400) - 200.f}, 1 + below(100));
        },
        [&] { up(); },
        [&] { touch(FingerEvent::Kind::Began, Middle, 2); },
        [&] { touch(FingerEvent::Kind::Ended, Middle, 2); },
        [&] { table->forceScroll(below(7) - 3, below(7) - 3, below(2) == 0); },
        [&] { table->setAutoClear(below(2) == 0); },
        [&] { table->setStyle(below(6)); },
        [&] {
            // Both can become 0, so empty tables are part of the mix.
            rows->rows = below(30);
            rows->columns = below(8);
            table->revalidate(below(2) == 0);
        },
        [&] { scene->addChild(table->detach()); },
        [&] { pass(0.1); },
    };
    for (int i = 1; i <= 20000; ++i) {
        deeds[below(std::size(deeds))]();
        if (i % 100 != 0) continue;
        // Every 100 deeds the fingers are lifted and six seconds pass, so that the checks below
        // meet a table at rest. In between it is only asked to survive.
        director.touches().cancelAll();
        pass(6);
        EXPECT_FALSE(director.scheduler().hasTimer(*table, "glide"));
        EXPECT_GE(table->getScrollProgressY(), 0) << i;
        EXPECT_LE(table->getScrollProgressY(), 1) << i;
        for (int row = 0; row < rows->rows; ++row)
            for (int column = 0; column < rows->columns; ++column) {
                UITableCell* cell = table->cellAt(row, column);
                const bool shown = table->shownRows().has(row) && table->shownColumns().has(column);
                // A cell is visible exactly if both its row and its column are in the shown spans;
                // one that was never made or was dropped is null and counts as not shown. The
                // assertion ends the test at the first mismatch.
                ASSERT_EQ(cell && cell->isVisible(), shown) << i;
            }
    }
}

TEST_F(TableTest, BarTellsPlaceAndShareAndFadesAtRest) {
    tableOf(make<Rows>(14));  // 1400 in 350: a quarter of what lies between the ends.
    Ref<NineSlice> bar = NineSlice::create("ui/common/tdt.png");
    table->setScrollBarY(bar, -10);
    struct Case {
        double progress;
        float top;
    };
    // The bar runs between 12 and 338, which is 326 points, and a quarter of that is 81.5. The
    // other 244.5 are its way: halfway its top is at 338 - 122.25 = 215.75, at the end at 93.5.
    for (auto [progress, top] : {Case{0, 338}, {0.5, 215.75}, {1, 93.5}}) {
        table->setScrollProgressY(progress);
        EXPECT_NEAR(bar->size().height, 81.5, 0.01);
        EXPECT_NEAR(bar->worldBox().top(), top, 0.01);
    }
    // The last case left the table at its end, so the finger's 500 points count a fifth. Pulled
    // beyond, the bar shrinks to about 74.4 while its lower end stays at 12.
    put(Middle, {0, 500});  // 100 beyond the end, of 1050.
    EXPECT_NEAR(bar->size().height, 81.5 / (1 + 100 / 1050.0), 0.01);
    EXPECT_NEAR(bar->worldBox().y, 12, 0.01);
    EXPECT_EQ(bar->opacity(), 255);
    pass(2);
    EXPECT_LT(bar->opacity(), 255);
    EXPECT_GT(bar->opacity(), 0) << "it still says that the list goes on";
    table->revalidate(true);
    EXPECT_EQ(bar->opacity(), 255) << "new content shows how long it is";
    // Three rows are 300 points and fit into 350, so there is nothing for a bar to tell.
    rows->rows = 3;
    table->revalidate(true);
    EXPECT_FALSE(bar->isVisible());
}

TEST_F(TableTest, SidewaysACellIsCutInTwoWhereMoreAreToCome) {
    struct Case {
        int count;
        float lastInSight;
    };
    // Four cells of 90 fill the 360 exactly, and the fourth starts at 270. With five the cells are
    // spread so that three and a half fit: 360 / 3.5 = 102.86, and the fourth starts at 308.57,
    // half of it in sight.
    for (auto [count, lastInSight] : {Case{4, 270}, {5, 308.57f}}) {
        UITable* strip = show(UITable::create({.size = {360, 80},
                                               .cell = {90, 80},
                                               .columns = UITable::OneRow,
                                               .count = [count] { return count; },
                                               .make = [] { return make<Node>(); }}));
        EXPECT_NEAR(strip->cellAt(0, 3)->worldBox().x, lastInSight, 0.01) << count;
    }
}

TEST_F(TableTest, EveryEntranceEndsWithTheCellsInPlace) {
    for (int style = 0; style <= 6; ++style) {
        rows = make<Rows>(5, 2);
        table = show(make<UITable>(rows->source(), Size{200, 350}, style));
        pass(0.01);
        // Right after the start only styles 0 and 6 show this cell; with the others it appears
        // later.
        EXPECT_EQ(table->cellAt(1, 1)->isVisible(), style == 0 || style == 6) << style;
        pass(2);
        // Only the four rows that fit into 350 points are looked at; the fifth lies below the
        // window.
        for (int row = 0; row < 4; ++row) {
            const Rect box = table->cellAt(row, 1)->worldBox();
            EXPECT_TRUE(table->cellAt(row, 1)->isVisible());
            EXPECT_NEAR(box.x, 100, 0.01) << style;
            EXPECT_NEAR(box.top(), 350 - row * 100, 0.01) << style;
        }
        // The table's callbacks point into `rows`, which the next round replaces, so the table
        // leaves first.
        table->removeFromParent();
    }
}

}  // namespace
