/*
 * Checks a chat list that grows at both ends, asks for more when it is pulled past an end and
 * glides after a fling. The fixture shows a list of 200 by 300 at the scene's corner, so its lower
 * edge is at 0 and its upper one at 300. Tests move a finger or scroll by call, then compare where
 * the outermost cells stand.
 */
#include "libs/UI/scrolling/UIChat.h"

#include "engine/Sprite.h"
#include "tests/libs/ScrollStage.h"

namespace {

constexpr Vec2 Middle{100, 150};

struct ChatTest : ScrollTest {
    ChatTest() {
        // The callbacks read onTop and accepts when they are called, so a test can change the
        // answers at any time. The scene owns the list; the pointer is only borrowed.
        chat = show(UIChat::create({200, 300}, {.top =
                                                    [this] {
                                                        ++askedTop;
                                                        if (onTop) onTop();
                                                        return accepts;
                                                    },
                                                .bottom = [this] { return ++askedBottom, accepts; }}));
    }
    static Ref<Node> cell(float height) {
        Ref<Node> made = make<Node>();
        made->setSize({200, height});
        return made;
    }
    // Cells are 100 high, so three fill the list exactly.
    void fill(int count) {
        chat->clean();
        for (int i = 0; i < count; ++i) chat->push_back(cell(100));
    }
    float top() const { return chat->topCell()->worldBox().top(); }
    float bottom() const { return chat->bottomCell()->worldBox().y; }

    std::function<void()> onTop;
    int askedTop = 0, askedBottom = 0;
    bool accepts = true;
    UIChat* chat = nullptr;
};

TEST_F(ChatTest, GrowsAtBothEndsAroundWhatIsSeen) {
    fill(10);
    chat->setScrollProgress(0.5);
    fling(Middle, {0, 60}, 600);
    const Ref<Node> seen = chat->topCell();
    for (int i = 0; i < 20; ++i) {  // Also while it glides, and while a finger holds it.
        if (i == 10) down(Middle);
        const float before = seen->worldBox().y;
        chat->push_front(cell(70));
        chat->push_back(cell(30));
        // Cells put in above or below must not shift what the reader sees.
        EXPECT_NEAR(seen->worldBox().y, before, 0.01);
        pass(0.02);
    }
    up();
    pass(2);
    // Ten from the start and two in each of the 20 rounds.
    EXPECT_EQ(chat->size(), 50);
    chat->scrollToBottom(true);
    pass(0.1);
    // After 0.1 seconds it is still on its way; after 0.25 it has to be there.
    EXPECT_LT(bottom(), -1);
    pass(0.15);
    EXPECT_NEAR(bottom(), 0, 0.01);
    EXPECT_TRUE(chat->bottomCell()->isVisible());
    // Cells far outside the list are hidden.
    EXPECT_FALSE(seen->isVisible());
    chat->scrollToTop(false);
    EXPECT_NEAR(top(), 300, 0.01);
}

TEST_F(ChatTest, AsksForMoreUntilSomeoneFetches) {
    fill(10);
    accepts = false;
    down(Middle);
    move({0, -150});  // 30 points, not more.
    EXPECT_EQ(askedTop, 0);
    for (int i = 0; i < 3; ++i) move({0, -5});
    // A refusal leaves the question open, so each further move asks again.
    EXPECT_EQ(askedTop, 3);
    accepts = true;
    for (int i = 0; i < 3; ++i) move({0, -5});
    // The first of these moves is accepted, and the other two no longer ask.
    EXPECT_EQ(askedTop, 4);
    up();
    pass(0.5);
    EXPECT_NEAR(top(), 300, 0.01);
    put(Middle, {0, -200});
    // A new pull asks again, though nobody has reported the earlier fetch as finished.
    EXPECT_EQ(askedTop, 5);

    fill(2);  // Fewer than fill the list: both ends can be pulled.
    put(Middle, {0, 200});
    EXPECT_EQ(askedBottom, 1);
    pass(0.5);
    EXPECT_NEAR(top(), 300, 0.01);

    // The messages were there already.
    onTop = [&] {
        // The answer comes inside the question: the cell is added and the refresh finished before
        // the callback returns. The size of 3 shows that it was asked once.
        chat->push_front(cell(50));
        chat->finishRefreshingTop();
    };
    down(Middle);
    move({0, -200});
    up();
    pass(0.5);
    EXPECT_EQ(chat->size(), 3);
    EXPECT_NEAR(top(), 300, 0.01);
}

TEST_F(ChatTest, KeepsAGapWhileItRefreshes) {
    struct Case {
        int cells;
        float bottomWhile, bottomAfter;
    };
    // Ten fill the list and more, three fill it exactly, one hangs at the top.
    for (auto [cells, bottomWhile, bottomAfter] : {Case{10, 30, 0}, {3, 30, 0}, {1, 200, 200}}) {
        fill(cells);
        chat->scrollToBottom(false);
        chat->refreshBottom();
        pass(0.3);
        // Starting to refresh moves nothing by itself; the gap of 30 opens when the list is
        // scrolled to that end.
        EXPECT_NEAR(bottom(), cells == 10 ? 0 : bottomAfter, 0.01);
        chat->scrollToBottom(true);
        pass(0.3);
        EXPECT_NEAR(bottom(), bottomWhile, 0.01) << cells;
        chat->finishRefreshingBottom();
        pass(0.3);
        EXPECT_NEAR(bottom(), bottomAfter, 0.01) << cells;
        chat->scrollToTop(false);
        chat->refreshTop();
        chat->scrollToTop(true);
        pass(0.3);
        // The same gap at the top: 300 - 30.
        EXPECT_NEAR(top(), 270, 0.01) << cells;
        chat->finishRefreshingTop();
        pass(0.3);
        EXPECT_NEAR(top(), 300, 0.01) << cells;
    }
}

TEST_F(ChatTest, FlingsTheSameWayAtEveryFrameRate) {
    for (int framesPerSecond : {10, 60, 1000}) {
        fill(30);
        // The drag takes a tenth of a second, which is 1, 6 or 100 moves at these rates, and
        // brings the top from 300 to 600.
        fling(Middle, {0, 300}, 3000, framesPerSecond);
        EXPECT_NEAR(top(), 600, 0.5);
        pass(0.3, framesPerSecond);
        // The glide has to slow down by time and not by frame, or the three rates would part by
        // more than 0.01. By now it has covered 231.45 of the 325.95 points it reaches in the end.
        EXPECT_NEAR(top(), 831.45, 0.01) << framesPerSecond;
        pass(2, framesPerSecond);
        EXPECT_NEAR(top(), 925.95, 0.01) << framesPerSecond;
    }
}

}  // namespace
