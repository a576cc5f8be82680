#include "engine/work/Job.h"

#include <thread>
#include <utility>

#include "engine/work/MainQueue.h"

namespace {

// Work that still runs when the process ends is waited for: it uses what would be torn down.
std::atomic<int> running = 0;

struct WaitAtTheEnd {
    ~WaitAtTheEnd() {
        while (const int count = running) running.wait(count);
    }
};

}  // namespace

struct Job::State {
    std::atomic<bool> isCancelled = false;
};

const std::atomic<bool>& Job::Worker::isCancelled() const { return m_state->isCancelled; }

void Job::Worker::post(std::function<void()> news) const {
    MainQueue::post([state = m_state, news = std::move(news)] {
        if (!state->isCancelled) news();
    });
}

void Job::start(std::function<void(const Worker&)> work) {
    static const WaitAtTheEnd wait;
    cancel();
    m_state = std::make_shared<State>();
    ++running;
    std::thread([worker = Worker(m_state), work = std::move(work), busy = MainQueue::Busy()]() mutable {
        work(worker);
        work = nullptr;  // What it owned may have files to clear away.
        --running;
        running.notify_all();
    }).detach();
}

void Job::cancel() {
    if (const auto state = std::exchange(m_state, nullptr)) state->isCancelled = true;
}
