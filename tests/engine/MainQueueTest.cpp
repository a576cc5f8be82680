/*
 * Checks the order in which posted work runs, when the queue counts as busy, and which work may
 * run while the game is stopped. Each call runs one piece at most.
 */
#include "engine/work/MainQueue.h"

#include <gtest/gtest.h>

#include <string>
#include <thread>

namespace {

TEST(MainQueue, runsOneResultAtATimeInOrderAndKnowsWhetherMoreWillCome) {
    std::string ran;
    // The Busy is made before the thread starts, so the queue is busy even if the worker has
    // posted nothing yet.
    std::thread worker([&, busy = MainQueue::Busy()] {
        MainQueue::post([&] {
            ran += "a";
            MainQueue::post([&] { ran += "c"; });
        });
        MainQueue::post([&] { ran += "b"; });
    });
    EXPECT_TRUE(MainQueue::isBusy());
    worker.join();
    for (const char* expected : {"a", "ab", "abc"}) {
        EXPECT_TRUE(MainQueue::isBusy());
        EXPECT_TRUE(MainQueue::runOne());
        EXPECT_EQ(ran, expected);
    }
    EXPECT_FALSE(MainQueue::runOne());
    EXPECT_FALSE(MainQueue::isBusy());
}

TEST(MainQueue, onlyWhatIsForAStoppedGameIsHeardWhileItRests) {
    std::string ran;
    MainQueue::post([&] { ran += "a"; });
    MainQueue::postForStopped([&] { ran += "b"; });
    MainQueue::postForStopped([&] { ran += "c"; });
    EXPECT_TRUE(MainQueue::runOneForStopped());
    EXPECT_EQ(ran, "b");
    // The plain call takes both kinds, a and then c, in the order of posting.
    EXPECT_TRUE(MainQueue::runOne() && MainQueue::runOne());
    EXPECT_EQ(ran, "bac");
    EXPECT_FALSE(MainQueue::runOneForStopped());
}

}  // namespace
