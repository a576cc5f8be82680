/*
 * Moves a scroll area by finger and by program inside a window of 1280 by 720 points and compares
 * where its content ends up. `scrollOf` shows a new area with content of a given size, and `place`
 * reads where the content's corner lies, which is negative once it is scrolled.
 */
#include "libs/UI/scrolling/UIScroll.h"

#include "tests/libs/ScrollStage.h"

namespace {

struct UIScrollTest : ScrollTest {
    UIScroll* scrollOf(Size content) {
        Ref<UIScroll> made = UIScroll::create();
        made->setContainerSize(content);
        made->addNode(make<Node>(), 0, 1);
        return scroll = show(made);
    }
    Vec2 place() const { return scroll->convertToScrollSpace({0, 0}); }
    UIScroll* scroll = nullptr;
};

TEST_F(UIScrollTest, StopsAtItsEnds) {
    scrollOf({2000, 720});
    put({1100, 300}, {-1000, 50});
    EXPECT_EQ(place(), (Vec2{-720, 0}));
    put({1100, 300}, {-100, 0});
    EXPECT_EQ(place(), (Vec2{-720, 0}));
    EXPECT_EQ(scroll->getScrollProgressX(), 1);
    // Switched off, the axis ignores the program as well as the finger.
    scroll->enableScrollX(false);
    scroll->setScrollProgressX(0);
    put({100, 300}, {500, 0});
    EXPECT_EQ(place(), (Vec2{-720, 0}));

    // Less than the window: to the right and to the top, at the first move.
    scrollOf({600, 400});
    put({100, 300}, {3, -2});
    EXPECT_EQ(place(), (Vec2{680, 320}));
}

TEST_F(UIScrollTest, AFlickAddsAShortGlide) {
    struct Case {
        float speed, factor, glide;
    };
    // The glide depends on the finger's own speed, not the content's: with a factor of 0.5 the
    // content moves at 350, yet it still glides, by half of 30. At 5000 the move ends 20 points
    // before the edge, which cuts the glide to 20.
    for (int framesPerSecond : {10, 60, 1000})
        for (auto [speed, factor, glide] :
             {Case{700, 1, 30}, {600, 1, 0}, {700, 0.5f, 15}, {-700, 1, -30}, {5000, 1, 20}}) {
            scrollOf({2000, 720});
            scroll->setScrollFactorX(factor);
            const float way = speed / static_cast<float>(framesPerSecond),
                        before = speed > 1000 ? -20 - way : -300;
            scroll->setContainerPosition({before, 0});
            down({600, 300});
            move({way, 0}, framesPerSecond);
            EXPECT_NEAR(place().x, before + way * factor, 0.01);
            up();
            pass(0.1, framesPerSecond);
            EXPECT_NEAR(place().x, before + way * factor + glide / 2, 0.01) << speed;
            pass(0.2, framesPerSecond);
            EXPECT_NEAR(place().x, before + way * factor + glide, 0.01) << speed;
            scroll->removeFromParent();
        }
}

TEST_F(UIScrollTest, MovesByProgramAlone) {
    scrollOf({2280, 1720});
    scroll->setScrollProgressY(0);
    EXPECT_EQ(place(), (Vec2{0, -1000}));
    EXPECT_EQ(scroll->getScrollProgressY(), 0);
    scroll->scrollToProgressX(1, 0.5, 0.1);
    // Had this been obeyed, the content would rest at -200 instead of -1000.
    scroll->scrollToProgressX(0.2f, 0.1, 0);  // Ignored, as are fingers.
    put({600, 300}, {100, 0});
    pass(0.1);
    EXPECT_GT(place().x, -1000);
    pass(0.5);
    EXPECT_EQ(place(), (Vec2{-1000, -1000}));
    put({600, 300}, {100, 0});
    EXPECT_EQ(place(), (Vec2{-900, -1000}));
    struct Case {
        Vec2 middle;
        float corner;
    };
    // The given point goes to the window's middle, as far as the ends allow: 640 - 1140 = -500 and
    // 360 - 860 = -500. For 100 that would be 540, held at 0; for 1700 it would be -1060, held at
    // -1000.
    for (auto [middle, corner] : {Case{{1140, 860}, -500}, {{100, 100}, 0}, {{1700, 1700}, -1000}}) {
        scroll->scrollToPositionX(middle.x, 0.1, 0.1);
        scroll->scrollToPositionY(middle.y, 0.1, 0.1);
        pass(0.3);
        EXPECT_NEAR(place().x, corner, 0.01) << middle.x;
        EXPECT_NEAR(place().y, corner, 0.01) << middle.y;
    }
}

}  // namespace
