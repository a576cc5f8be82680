/*
 * Drives a paged view of 400 by 300 points with simulated fingers and time, and checks where it
 * comes to rest. The view's callbacks fill two logs, `asked` for the contents it requested and
 * `told` for the turns it reported. `open` has to come first, since it builds a fresh view and
 * empties both logs. A gesture or a call then starts a glide, and half a second passes before the
 * outcome is read.
 */
#include "libs/UI/scrolling/UIPageView.h"

#include "engine/text/Label.h"
#include "tests/libs/ScrollStage.h"

namespace {

using Places = std::vector<std::pair<int, int>>;

struct PageViewTest : ScrollTest {
    void open(std::vector<int> rows, int page, std::optional<UIPageView::Links> links = {}) {
        if (view) view->removeFromParent();
        // Emptied before the view is made, because creating it already asks for contents and
        // reports its starting place.
        asked.clear();
        told.clear();
        view = show(UIPageView::create({.size = {400, 300},
                                        .count = [=] { return rows.size(); },
                                        .make =
                                            [this](int itsPage, int row) {
                                                asked.push_back({itsPage, row});
                                                return nullptr;
                                            },
                                        .turned =
                                            [this](int itsPage, int row) {
                                                told.push_back({itsPage, row});
                                            },
                                        .page = page,
                                        .fontSize = 20,
                                        .rows = [=](int itsPage) { return rows[itsPage]; },
                                        .links = std::move(links)}));
        EXPECT_EQ(told, (Places{{page, 0}}));
        told.clear();
    }
    // The first move only decides between sideways and upright.
    void drag(Vec2 way, int framesPerSecond = 60) {
        down({200, 150});
        move(way.x != 0 ? Vec2{1, 0} : Vec2{0, 1}, framesPerSecond);
        move(way, framesPerSecond);
    }
    // Of the current page, which is the first that was asked for.
    float shift() const { return view->children()[0]->children()[0]->position().x; }

    Places asked, told;
    UIPageView* view = nullptr;
};

TEST_F(PageViewTest, TurnsHalfwayOrWhenQuick) {
    struct Case {
        float slowly, lastMove;
        int page;
    };
    // A slow drag must pass half the width: 199 + 1 = 200 stays, 200 + 1 = 201 turns. After -250 a
    // quick 40 back keeps page 1, though 210 points are still more than half. 380 + 39 = 419 is
    // more than a whole page and still turns just one.
    for (auto [slowly, lastMove, page] : {Case{0, 39.9f, 1},
                                          {0, 40, 0},
                                          {0, -39.9f, 1},
                                          {0, -40, 2},
                                          {199, 1, 1},
                                          {200, 1, 0},
                                          {-200, -1, 2},
                                          {-250, 40, 1},
                                          {380, 39, 0}}) {
        open({1, 1, 1}, 1);
        drag({slowly, 0}, 10);  // A tenth of a second for each move: 40 points are 400 a second.
        move({lastMove, 0}, 10);
        up();
        pass(0.5);
        EXPECT_EQ(view->page(), page) << slowly << " then " << lastMove;
        EXPECT_EQ(told, page == 1 ? Places{} : (Places{{page, 0}}));
    }
}

// A long frame may hold all of it.
TEST_F(PageViewTest, ASwipeBetweenTwoFramesIsAsFastAsTheFingerWas) {
    using Kind = FingerEvent::Kind;
    // All three cases move 120 points, less than half of 400, so speed decides: 100 points in 0.1
    // s turn the page, in 0.5 s they do not. In the third the finger was fast but lay still for
    // 0.2 s before it left.
    for (const auto& [seconds, rest, page] : {std::tuple(0.1, 0., 2), {0.5, 0., 1}, {0.01, 0.2, 1}}) {
        open({1, 1, 1}, 1);
        const Vec2 start = view->toWorld({300, 150});
        const double at = Clock::steady();
        // These events arrive in one dispatch, so only their time stamps can tell the speed.
        director.touches().dispatch({{Kind::Began, 1, start, at},
                                     {Kind::Moved, 1, start - Vec2{20, 0}, at},
                                     {Kind::Moved, 1, start - Vec2{120, 0}, at + seconds}});
        pass(rest);
        director.touches().dispatch({{Kind::Ended, 1, start - Vec2{120, 0}, at + seconds + rest}});
        pass(0.5);
        EXPECT_EQ(view->page(), page) << seconds << " s, then at rest for " << rest;
    }
}

TEST_F(PageViewTest, GivesWayALittleAtItsEnds) {
    open({1, 1}, 0);
    drag({100, 0});
    // Beyond the end the page follows at a quarter, 100 / 4 = 25. Twenty more moves would make
    // 525, but it stops at 100.
    EXPECT_NEAR(shift(), 25, 0.01);
    for (int i = 0; i < 20; ++i) move({100, 0});
    EXPECT_NEAR(shift(), 100, 0.01);
    up();
    pass(0.5);
    EXPECT_EQ(shift(), 0);
    EXPECT_EQ(view->page(), 0);
    open({1}, 0);
    drag({-300, 0});
    EXPECT_EQ(shift(), 0);
    up();
    pass(0.5);
    EXPECT_TRUE(told.empty());
}

TEST_F(PageViewTest, MakesOnlyThePagesThatAreMissing) {
    open({1, 3, 1, 1}, 1);
    // The current place comes first, then the neighbours at both sides, then the row below.
    EXPECT_EQ(asked, (Places{{1, 0}, {0, 0}, {2, 0}, {1, 1}}));
    asked.clear();
    view->toNextRow();
    view->toNextPage();  // Refused: a glide runs.
    pass(0.5);
    EXPECT_EQ(asked, (Places{{1, 2}}));
    EXPECT_EQ(told, (Places{{1, 1}}));
    view->toNextPage();
    pass(0.5);
    view->toNextPage();
    pass(0.5);
    view->toNextPage();  // There is none.
    pass(0.5);
    // Goes back by one page, not to the end: from 3 to 2 here, and to 1 with the next call.
    view->toLastPage();
    pass(0.5);
    view->toLastPage();
    pass(0.5);
    EXPECT_EQ(told.back(), (std::pair{1, 1}));  // The row that the page had.
    drag({0, 200});
    up();
    pass(0.5);
    EXPECT_EQ(view->row(), 2);
}

TEST_F(PageViewTest, LabelsTellWhereThePlayerIs) {
    open({1, 2}, 0);
    const auto labels = [&] {
        std::string texts;
        for (const Ref<Node>& node : view->children()[0]->children())
            if (node->isVisible()) texts += "[" + node->shownText() + "]";
        return texts;
    };
    // The first page has a single row and tells only the page. The second has two rows, so "1 / 2"
    // for the row follows "2 / 2" for the page.
    EXPECT_EQ(labels(), "[][1 / 2]");
    view->toNextPage();
    pass(0.5);
    EXPECT_EQ(labels(), "[][2 / 2][1 / 2]");
    view->setIndexesInvisible(false);
    view->toLastPage();
    pass(0.5);
    EXPECT_EQ(labels(), "[]");
}

TEST_F(PageViewTest, ButtonsLeadToThePages) {
    const auto button = [](int) -> Ref<MenuItem> {
        const Ref<Node> face = make<Node>();
        face->setSize({20, 20});
        return make<MenuItem>(face);
    };
    // 10 points aside of the view's left border; 24 points a step, then the pages in what is left.
    open({1, 1, 1, 1, 1}, 0,
         UIPageView::Links{.width = 380,
                           .count = 4,
                           .page = button,
                           .first = button(0),
                           .previous = button(0),
                           .next = button(0),
                           .last = button(0)});
    // The numbered buttons share 380 - 4 * 24 = 284 points, 71 for each from x = 58 on, so 165
    // hits the second and 235 the third. The cases run on one view, each starting from the page
    // that the one before it left.
    struct Case {
        float x;
        int page;
    };
    // The last page has no button of its own; a tap on the present page's does nothing.
    for (auto [x, page] : {Case{235, 2}, {235, 2}, {380, 4}, {45, 3}, {355, 4}, {20, 0}, {45, 0}, {165, 1}}) {
        told.clear();
        const int before = view->page();
        tap({x, 10});
        pass(0.5);
        EXPECT_EQ(view->page(), page) << x;
        EXPECT_EQ(told, page == before ? Places{} : (Places{{page, 0}})) << x;
    }
}

}  // namespace
