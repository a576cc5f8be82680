#include "engine/work/Job.h"

#include <thread>
#include <utility>
#include <vector>

#include "engine/work/MainQueue.h"

namespace {

std::atomic<int> running = 0;

}  // namespace

struct Job::State {
    std::atomic<bool> isCancelled = false;
};

// Work that still runs when the process ends is cancelled and waited for: it uses what would be torn down.
struct Job::Running {
    std::vector<std::weak_ptr<State>> jobs;

    void add(const std::shared_ptr<State>& job) {
        std::erase_if(jobs, [](const auto& each) { return each.expired(); });
        jobs.push_back(job);
    }
    ~Running() {
        for (const auto& each : jobs)
            if (const auto job = each.lock()) job->isCancelled = true;
        while (const int count = running) running.wait(count);
    }
};

const std::atomic<bool>& Job::Worker::isCancelled() const { return m_state->isCancelled; }

void Job::Worker::post(std::function<void()> news) const {
    MainQueue::post([state = m_state, news = std::move(news)] {
        if (!state->isCancelled) news();
    });
}

void Job::start(std::function<void(const Worker&)> work) {
    static Running all;
    cancel();
    m_state = std::make_shared<State>();
    all.add(m_state);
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
