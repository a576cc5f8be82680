#pragma once

#include <functional>
#include <memory>
#include <optional>

// The part of Ahead that does not depend on the value.
class AheadWork {
public:
    explicit AheadWork(std::function<void()> work);
    AheadWork(AheadWork&&) = default;
    AheadWork& operator=(AheadWork other) noexcept;
    ~AheadWork();

    bool isDone() const;
    void finish() const;

    // Until the workers have nothing left to do.
    static void finishAll();

private:
    struct State;
    class Workers;
    std::shared_ptr<State> m_state;
};

// A value that a worker prepares ahead of need, such as a decoded file. Unlike a Job it tells nobody: who
// needs it asks, and gets the same whether the workers were fast or slow, so a run can be repeated. One that
// is dropped before its turn is never worked out. The work owns all that it needs, and no Ref that the main
// thread has too.
template <class T>
class Ahead {
public:
    explicit Ahead(std::function<T()> work)
        : m_work([value = m_value, work = std::move(work)] { *value = work(); }) {}

    bool isReady() const { return m_work.isDone(); }
    // Waits for the worker; if none has begun yet, the caller does the work.
    T& get() const { return m_work.finish(), **m_value; }

private:
    std::shared_ptr<std::optional<T>> m_value = std::make_shared<std::optional<T>>();
    AheadWork m_work;
};
