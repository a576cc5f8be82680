#include "engine/work/MainQueue.h"

#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <utility>

namespace {

struct Queue {
    std::mutex mutex;
    std::condition_variable changed;
    std::deque<std::function<void()>> results;
    int busy = 0;
};

// Never destroyed: workers may still post while the process ends.
Queue& queue() {
    static Queue* const queue = new Queue;
    return *queue;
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

void MainQueue::post(std::function<void()> result) {
    std::lock_guard lock(queue().mutex);
    queue().results.push_back(std::move(result));
    queue().changed.notify_all();
}

bool MainQueue::runOne() {
    std::function<void()> result;
    {
        std::lock_guard lock(queue().mutex);
        if (queue().results.empty()) return false;
        result = std::move(queue().results.front());
        queue().results.pop_front();
    }
    result();
    return true;
}

void MainQueue::clear() {
    std::deque<std::function<void()>> dropped;  // Destroyed outside the lock: what it owned may post.
    std::lock_guard lock(queue().mutex);
    dropped.swap(queue().results);
}

bool MainQueue::waitForResult(double seconds, int slowOnes) {
    std::unique_lock lock(queue().mutex);
    return queue().changed.wait_for(lock, std::chrono::duration<double>(seconds),
                                    [=] { return queue().busy <= slowOnes + std::ssize(queue().results); });
}

bool MainQueue::isBusy() {
    std::lock_guard lock(queue().mutex);
    return queue().busy > 0 || !queue().results.empty();
}
