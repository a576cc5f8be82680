/*
 * Checks that what the worker of a job posts runs on the main thread and in order, and that
 * nothing is heard of a job once it is cancelled. The test itself is the main thread, so posts
 * wait until runUntilIdle() runs them.
 */
#include "engine/work/Job.h"

#include <gtest/gtest.h>

#include <string>
#include <thread>

#include "engine/work/MainQueue.h"

namespace {

void runUntilIdle() {
    while (MainQueue::isBusy())
        if (!MainQueue::runOne()) std::this_thread::yield();
}

TEST(JobTest, newsComeToTheMainThreadInOrder) {
    std::string heard;
    const auto here = std::this_thread::get_id();
    Job job;
    job.start([&](const Job::Worker& worker) {
        EXPECT_NE(std::this_thread::get_id(), here);
        for (const char letter : {'a', 'b', 'c'})
            worker.post([&, letter] {
                EXPECT_EQ(std::this_thread::get_id(), here);
                heard += letter;
            });
    });
    runUntilIdle();
    EXPECT_EQ(heard, "abc");
}

TEST(JobTest, nobodyHearsOfACancelledJob) {
    std::string heard;
    const auto untilCancelled = [&](const Job::Worker& worker) {
        worker.post([&] { heard += "old "; });
        while (!worker.isCancelled()) std::this_thread::yield();
        worker.post([&] { heard += "cancelled "; });
    };
    Job job;
    job.start(untilCancelled);
    // A second start() cancels the first worker, whose "old" already waits in the queue and is
    // dropped there.
    job.start([&](const Job::Worker& worker) { worker.post([&] { heard += "new "; }); });
    {
        Job dropped;
        // The end of the block destroys the job, which has to cancel it, or its worker would loop
        // for ever.
        dropped.start(untilCancelled);
    }
    runUntilIdle();
    EXPECT_EQ(heard, "new ");
}

}  // namespace
