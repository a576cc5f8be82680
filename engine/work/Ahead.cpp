/*
 * Runs work on a few background threads, or on the caller's if it is needed sooner. The object and
 * the queue share one State, and whoever sets isClaimed first decides its fate: a worker or
 * finish() does the work, the destructor cancels it.
 */
#include "engine/work/Ahead.h"

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

struct AheadWork::State {
    std::function<void()> work;
    std::atomic<bool> isClaimed = false, isDone = false;

    void runUnlessClaimed() {
        if (isClaimed.exchange(true)) return;
        work();
        isDone = true;
        isDone.notify_all();
    }
};

// In the order of asking. One core is left to the main thread.
class AheadWork::Workers {
public:
    static Workers& instance() {
        static Workers workers;
        return workers;
    }

    void add(std::shared_ptr<State> state) {
        std::unique_lock lock(m_mutex);
        m_waiting.push_back(std::move(state));
        // Counted under the lock, before a worker can take it and count it down.
        ++m_unfinished;
        lock.unlock();
        m_added.notify_one();
    }

    void waitUntilIdle() {
        while (const int count = m_unfinished) m_unfinished.wait(count);
    }

    ~Workers() {
        std::unique_lock lock(m_mutex);
        // Set under the lock, or a worker about to sleep could miss it. Work still queued is left
        // undone.
        m_isEnding = true;
        lock.unlock();
        m_added.notify_all();
        for (std::thread& thread : m_threads) thread.join();
    }

private:
    Workers() {
        // Eight cores give 4 threads, four give 3; one, or an unknown number (0), gives 1.
        const unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 5u) - 1;
        for (unsigned i = 0; i < count; ++i) m_threads.emplace_back([this] { serve(); });
    }

    void serve() {
        while (std::shared_ptr<State> state = next()) {
            state->runUnlessClaimed();
            // Let go before the count falls, so that finishAll() doesn't return while this thread
            // still holds the work.
            state = nullptr;
            --m_unfinished;
            m_unfinished.notify_all();
        }
    }

    std::shared_ptr<State> next() {
        std::unique_lock lock(m_mutex);
        m_added.wait(lock, [this] { return m_isEnding || !m_waiting.empty(); });
        if (m_isEnding) return nullptr;
        std::shared_ptr<State> state = std::move(m_waiting.front());
        m_waiting.pop_front();
        return state;
    }

    std::mutex m_mutex;
    std::condition_variable m_added;
    std::deque<std::shared_ptr<State>> m_waiting;
    std::atomic<int> m_unfinished = 0;
    bool m_isEnding = false;
    std::vector<std::thread> m_threads;
};

AheadWork::AheadWork(std::function<void()> work) : m_state(std::make_shared<State>(std::move(work))) {
    Workers::instance().add(m_state);
}

AheadWork& AheadWork::operator=(AheadWork other) noexcept {
    // The old state leaves with other, whose destructor cancels it if it hasn't begun.
    m_state.swap(other.m_state);
    return *this;
}

AheadWork::~AheadWork() {
    // Work already running goes on, as the worker holds a share of the state.
    if (m_state) m_state->isClaimed = true;
}

bool AheadWork::isDone() const { return m_state->isDone; }

void AheadWork::finish() const {
    m_state->runUnlessClaimed();
    m_state->isDone.wait(false);
}

void AheadWork::finishAll() { Workers::instance().waitUntilIdle(); }
