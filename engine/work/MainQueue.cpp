/*
 * Workers put closures into one deque under a mutex, and the main thread takes them out and runs
 * them. Beside the deque stands a count of the Busy tokens alive, and waitForResult() weighs the
 * two against each other. A new result and a token let go both wake that wait.
 */
#include "engine/work/MainQueue.h"

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <utility>

namespace {

struct Result {
    std::function<void()> run;
    bool isForStopped = false;
};

struct Queue {
    std::mutex mutex;
    std::condition_variable changed;
    std::deque<Result> results;
    int busy = 0;
};

// Never destroyed: workers may still post while the process ends.
Queue& queue() {
    static Queue* const queue = new Queue;
    return *queue;
}

void add(Result result) {
    std::lock_guard lock(queue().mutex);
    queue().results.push_back(std::move(result));
    queue().changed.notify_all();
}

bool runOldest(bool isStopped) {
    std::function<void()> result;
    {
        std::lock_guard lock(queue().mutex);
        std::deque<Result>& results = queue().results;
        // The deque is in order of posting, so the first match is the oldest. While stopped,
        // unmarked results are passed over and keep their places.
        const auto oldest =
            std::ranges::find_if(results, [=](const Result& one) { return !isStopped || one.isForStopped; });
        if (oldest == results.end()) return false;
        result = std::move(oldest->run);
        results.erase(oldest);
    }
    // Called with the lock released: the mutex isn't recursive, and a result that posts another
    // locks it again.
    result();
    return true;
}

}  // namespace

MainQueue::Busy::Busy() {
    std::lock_guard lock(queue().mutex);
    ++queue().busy;
}

MainQueue::Busy::~Busy() {
    std::lock_guard lock(queue().mutex);
    --queue().busy;
    queue().changed.notify_all();
}

void MainQueue::post(std::function<void()> result) { add({std::move(result)}); }
void MainQueue::postForStopped(std::function<void()> news) { add({std::move(news), true}); }

bool MainQueue::runOne() { return runOldest(false); }
bool MainQueue::runOneForStopped() { return runOldest(true); }

void MainQueue::clear() {
    std::deque<Result> dropped;  // Destroyed outside the lock: what it owned may post.
    std::lock_guard lock(queue().mutex);
    dropped.swap(queue().results);
    // Marked news goes back in its old order.
    for (Result& result : dropped)
        if (result.isForStopped) queue().results.push_back(std::move(result));
}

bool MainQueue::waitForResult(double seconds, int slowOnes) {
    std::unique_lock lock(queue().mutex);
    // One worker and an empty queue give 1 <= 0, so it waits; its post gives 1 <= 1, even while
    // its Busy is still held.
    return queue().changed.wait_for(lock, std::chrono::duration<double>(seconds),
                                    [=] { return queue().busy <= slowOnes + std::ssize(queue().results); });
}

bool MainQueue::isBusy() {
    std::lock_guard lock(queue().mutex);
    return queue().busy > 0 || !queue().results.empty();
}
