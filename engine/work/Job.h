#pragma once

#include <atomic>
#include <functional>
#include <memory>

// A piece of work beside the main thread, such as unpacking a file. The work owns all that it needs; what
// it finds out comes back to the main thread. A job that is dropped, or begins anew, is cancelled: its work
// ends soon, and nobody hears of it. Main thread.
class Job {
    struct State;
    struct Running;

public:
    // What the work has in hand.
    class Worker {
    public:
        const std::atomic<bool>& isCancelled() const;
        // Runs it on the main thread, unless the job was cancelled. It may use whoever owns the job, but
        // carries no Ref: threads don't share those.
        void post(std::function<void()> news) const;

    private:
        friend class Job;
        explicit Worker(std::shared_ptr<State> state) : m_state(std::move(state)) {}
        std::shared_ptr<State> m_state;
    };

    Job() = default;
    Job(const Job&) = delete;
    Job& operator=(const Job&) = delete;
    ~Job() { cancel(); }

    void start(std::function<void(const Worker&)> work);
    void cancel();

private:
    std::shared_ptr<State> m_state;
};
