#include "libs/UI/UIPageView.h"

#include "engine/text/Label.h"
#include "tests/libs/ScrollStage.h"

namespace {

struct Pages : Object, UIPageViewDelegate {
    explicit Pages(std::vector<int> eachPage) : rows(std::move(eachPage)) {}
    int UIPageView_numberOfPage(UIPageView*) override { return static_cast<int>(rows.size()); }
    int UIPageView_numberOfRow(UIPageView*, int page) override { return rows[page]; }
    Size UIPageView_sizeOfPage(UIPageView*) override { return {400, 300}; }
    Ref<UIPage> UIPageView_pageOfRowOfPage(UIPageView*, int page, int row) override {
        asked.push_back({page, row});
        return latest = UIPage::create();
    }
    void UIPageView_didSelect(UIPageView*, int page, int row) override { selected.push_back({page, row}); }

    using Places = std::vector<std::pair<int, int>>;
    std::vector<int> rows;
    Places asked, selected;
    Ref<UIPage> latest;
};

struct PageViewTest : ScrollTest {
    void open(std::vector<int> rows, int page) {
        if (view) view->removeFromParent();
        pages = make<Pages>(rows);
        Ref<UIPageView> made = UIPageView::create(page, 0, 20);
        made->setDelegate(pages);
        view = show(made);
        pages->selected.clear();
    }
    // The first move only decides between sideways and upright.
    void drag(Vec2 way, int framesPerSecond = 60) {
        down({200, 150});
        move(way.x != 0 ? Vec2{1, 0} : Vec2{0, 1}, framesPerSecond);
        move(way, framesPerSecond);
    }
    // Of the current page, which is the first that was asked for.
    float shift() const { return view->children()[0]->children()[0]->position().x; }

    Ref<Pages> pages;
    UIPageView* view = nullptr;
};

TEST_F(PageViewTest, TurnsHalfwayOrWhenQuick) {
    struct Case {
        float slowly, lastMove;
        int page;
    };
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
        const Pages::Places told = page == 1 ? Pages::Places{} : Pages::Places{{page, 0}};
        EXPECT_EQ(pages->selected, told);
    }
}

TEST_F(PageViewTest, GivesWayALittleAtItsEnds) {
    open({1, 1}, 0);
    drag({100, 0});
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
    EXPECT_TRUE(pages->selected.empty());
}

TEST_F(PageViewTest, MakesOnlyThePagesThatAreMissing) {
    open({1, 3, 1, 1}, 1);
    EXPECT_EQ(pages->asked, (Pages::Places{{1, 0}, {0, 0}, {2, 0}, {1, 1}}));
    pages->asked.clear();
    view->toNextRow();
    view->toNextPage();  // Refused: a glide runs.
    pass(0.5);
    EXPECT_EQ(pages->asked, (Pages::Places{{1, 2}}));
    EXPECT_EQ(pages->selected, (Pages::Places{{1, 1}}));
    view->toNextPage();
    pass(0.5);
    view->toNextPage();
    pass(0.5);
    view->toNextPage();  // There is none.
    pass(0.5);
    view->toLastPage();
    pass(0.5);
    view->toLastPage();
    pass(0.5);
    EXPECT_EQ(pages->selected.back(), (std::pair{1, 1}));  // The row that the page had.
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
    EXPECT_EQ(labels(), "[][1 / 2]");
    view->toNextPage();
    pass(0.5);
    EXPECT_EQ(labels(), "[][2 / 2][1 / 2]");
    view->setIndexesInvisible(false);
    view->toLastPage();
    pass(0.5);
    EXPECT_EQ(labels(), "[]");
}

}  // namespace
