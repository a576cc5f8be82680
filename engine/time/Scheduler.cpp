/*
 * Moves a clock forward in steps and calls timers and actions at their due moments on the way.
 * step() puts what falls due up to the target into a heap; runDue() takes the earliest, sets the
 * clock to its moment, fires it and puts it back if it is due again. finishFrame() then brings the
 * every-frame timers and the remaining actions up to the target. Tasks count in their owner's
 * clock, and onStage() translates. m_tasks holds the Refs, the heap and m_owners only raw
 * pointers, so end() merely marks a task and sweep() drops it once the step is over.
 */
#include "engine/time/Scheduler.h"

#include <algorithm>
#include <utility>

#include "engine/Node.h"
#include "engine/time/Action.h"

namespace {
constexpr double SameMoment = Action::SameMoment;
constexpr double Never = Action::Never;
}  // namespace

struct Scheduler::Task : Object {
    // The stage's time of a moment on the owner's own clock, which stands while a node rests.
    double onStage(double own) const { return node ? node->stageTimeAt(own) : own; }
    double ownNow(const Scheduler& scheduler) const { return node ? node->ownTime() : scheduler.now(); }
    // The owner is asked first: node is a plain pointer to the same object and dangles once that
    // is gone.
    bool isReady() const { return !ended && owner.get() && (!node || node->isActive()); }

    virtual double due() const = 0;
    virtual void fire(Scheduler& scheduler) = 0;
    virtual void finishFrame(Scheduler& scheduler) = 0;
    virtual void ending() {}

    Weak<Object> owner;
    const Object* key = nullptr;
    Node* node = nullptr;
    double time = 0;  // Up to where it has come, by the owner's clock.
    long serial = 0;
    long frame = 0;  // Of its latest turn.
    bool ended = false;
};

struct Scheduler::TimerTask : Scheduler::Task {
    bool isEveryFrame() const { return timer.interval <= 0 && timer.times == Timer::Endless; }
    double due() const override { return isEveryFrame() ? Never : onStage(time + wait); }

    void fire(Scheduler& scheduler) override {
        time += wait;  // Not now: an interval below a frame catches up, and none drifts.
        wait = timer.interval;
        // Ended before its last call, so the function finds the name free and can start it anew.
        // The task itself lives on until the sweep.
        if (timer.times != Timer::Endless && --timer.times <= 0) scheduler.end(*this);
        function(timer.interval);
    }

    void finishFrame(Scheduler& scheduler) override {
        if (!isEveryFrame()) return;
        const double now = ownNow(scheduler);
        function(now - std::exchange(time, now));
    }

    Timer timer;
    double wait = 0;  // From there to the next call.
    std::function<void(double)> function;
};

struct Scheduler::ActionTask : Scheduler::Task {
    double due() const override { return onStage(time + action->untilEvent()); }
    void fire(Scheduler& scheduler) override { advance(scheduler); }
    void finishFrame(Scheduler& scheduler) override {
        // An action that had its turn and is already due again was held back for the next frame,
        // so it must not slip in here. One that fired at 0.51 in a frame up to 0.52, with its next
        // event later, still gets the remaining 0.01.
        const bool hadItsTurn = frame == scheduler.frame() && due() <= scheduler.now();
        if (ownNow(scheduler) > time && !hadItsTurn) advance(scheduler);
    }
    void ending() override { action->stop(); }

    void advance(Scheduler& scheduler) {
        // The action may take its node from the stage; this keeps the node alive until the task
        // has been ended.
        const Ref<Node> keep(node);
        const double now = ownNow(scheduler);
        // A negative result means that the action goes on. time is already set to now when the
        // action runs.
        if (action->advance(now - std::exchange(time, now)) >= 0) scheduler.end(*this);
    }

    Ref<Action> action;
};

bool Scheduler::Due::operator<(const Due& other) const {
    return micros != other.micros ? micros > other.micros : task->serial > other.task->serial;
}

Scheduler::Scheduler() = default;
Scheduler::~Scheduler() = default;

void Scheduler::step(double seconds) {
    // A callback that calls step() again changes nothing.
    if (m_stepping) return;
    m_stepping = true;
    ++m_frame;
    // realNow() still needs the old frame start and the old pace, so this comes before both
    // change.
    m_frameStart = {m_now, realNow()};
    m_pace = m_speed;
    m_target = m_now + seconds * m_pace;
    m_due.clear();
    for (const auto& task : m_tasks) enqueueIfDue(*task);
    runDue();
    m_now = m_target;
    finishFrame();
    m_stepping = false;
    sweep();
}

void Scheduler::enqueueIfDue(Task& task) {
    if (!task.isReady()) return;
    const double due = task.due();
    if (due > m_target + SameMoment) return;
    // What is due again at the same moment waits for the next frame: no callback can hold up the clock.
    if (task.frame == m_frame && due <= task.onStage(task.time) + SameMoment) return;
    m_due.push_back({std::llround(due * 1e6), due, &task});
    std::push_heap(m_due.begin(), m_due.end());
}

void Scheduler::runDue() {
    while (!m_due.empty()) {
        std::pop_heap(m_due.begin(), m_due.end());
        const Due next = m_due.back();
        m_due.pop_back();
        if (!next.task->isReady()) continue;
        // A task that isn't ready has left the heap for this frame; the next step() looks at it
        // again.
        if (next.task->due() > next.time + SameMoment) {  // It rested in the meantime.
            enqueueIfDue(*next.task);
            continue;
        }
        // What was held back from an earlier frame is due in the past, and must not turn the clock
        // back.
        m_now = std::max(m_now, next.time);
        next.task->frame = m_frame;
        next.task->fire(*this);
        enqueueIfDue(*next.task);
    }
}

void Scheduler::finishFrame() {
    // Callbacks may add tasks, which lie beyond this count and wait for the next frame. Nothing is
    // removed during a step, so the indices hold.
    const std::size_t count = m_tasks.size();
    for (std::size_t i = 0; i < count; ++i) {
        Task& task = *m_tasks[i];
        if (task.isReady())
            task.finishFrame(*this);
        else if (!task.ended && !task.owner.get())
            end(task);
    }
}

void Scheduler::add(Object& owner, Ref<Task> task) {
    Owned& owned = m_owners[&owner];
    if (owned.owner.get() != &owner) owned = {&owner, {}};  // The address served another object before.
    task->owner = &owner;
    task->key = &owner;
    task->node = dynamic_cast<Node*>(&owner);
    // During a step this is the moment of the running callback, not the frame's end. For an owner
    // that is no node, a wait of 0.015 begun at 0.10 is due at 0.115, still within a frame that
    // ends at 0.12.
    task->time = task->ownNow(*this);
    task->serial = ++m_serial;
    owned.tasks.push_back(task);
    m_tasks.push_back(task);
    // Counts as a turn, so that a task without any wait, started by a callback, can't run in the
    // same frame.
    task->frame = m_frame;
    if (m_stepping) enqueueIfDue(*task);
}

void Scheduler::end(Task& task) {
    if (task.ended) return;
    // Marked first, so that an action whose stop() leads back here is not ended twice.
    task.ended = true;
    task.ending();
    ++m_endedCount;
    const auto owned = m_owners.find(task.key);
    if (owned == m_owners.end()) return;
    // The address may serve a new object by now; then this task is not in its list and nothing is
    // erased.
    std::erase(owned->second.tasks, &task);
    if (owned->second.tasks.empty()) m_owners.erase(owned);
}

void Scheduler::sweep() {
    if (m_endedCount == 0) return;
    // Reset before anything is destroyed, so that tasks ended by the destruction count for the
    // next sweep.
    m_endedCount = 0;
    // Destroying a task may destroy nodes, and these end tasks of their own.
    std::vector<Ref<Task>> ended;
    std::erase_if(m_tasks, [&](Ref<Task>& task) {
        if (task->ended) ended.push_back(std::move(task));
        return !task;
    });
}

template <class Kind, class Match>
void Scheduler::endTasks(const Object& owner, Match match) {
    const auto owned = m_owners.find(&owner);
    if (owned == m_owners.end()) return;
    // A copy, because end() erases from the list and, with the last task, the whole entry.
    const std::vector<Task*> tasks = owned->second.tasks;
    for (Task* task : tasks)
        if (auto* found = dynamic_cast<Kind*>(task); found && match(*found)) end(*found);
    // Between frames only now and then: each time costs a look at all.
    if (!m_stepping && m_endedCount > 64 && m_endedCount > m_tasks.size() / 2) sweep();
}

template <class Kind, class Match>
Kind* Scheduler::findTask(const Object& owner, Match match) const {
    const auto owned = m_owners.find(&owner);
    if (owned == m_owners.end() || owned->second.owner.get() != &owner) return nullptr;
    for (Task* task : owned->second.tasks)
        if (auto* found = dynamic_cast<Kind*>(task); found && match(*found)) return found;
    return nullptr;
}

void Scheduler::start(Object& owner, Timer timer, std::function<void(double)> function) {
    stop(owner, timer.name);
    Ref<TimerTask> task = make<TimerTask>();
    // With an interval of 2 and a first of 0.5 the calls come after 0.5, 2.5 and 4.5 seconds. A
    // first of 0 calls in the next frame.
    task->wait = timer.first >= 0 ? timer.first : timer.interval;
    task->timer = std::move(timer);
    task->function = std::move(function);
    add(owner, task);
}

void Scheduler::stop(const Object& owner, std::string_view name) {
    endTasks<TimerTask>(owner, [&](const TimerTask& task) { return task.timer.name == name; });
}

void Scheduler::stopTimers(const Object& owner) {
    endTasks<TimerTask>(owner, [](const TimerTask&) { return true; });
}

bool Scheduler::hasTimer(const Object& owner, std::string_view name) const {
    return findTask<TimerTask>(owner, [&](const TimerTask& task) { return task.timer.name == name; });
}

void Scheduler::run(Node& node, Ref<Action> action) {
    if (!action) return;
    Ref<ActionTask> task = make<ActionTask>();
    task->action = action;
    // Started before it is added, since add() may ask at once when its next event is due.
    action->startAlone(node);
    add(node, task);
}

void Scheduler::stopAction(const Node& node, const Action& action) {
    endTasks<ActionTask>(node, [&](const ActionTask& task) { return task.action.get() == &action; });
}

void Scheduler::stopActions(const Node& node) {
    endTasks<ActionTask>(node, [](const ActionTask&) { return true; });
}

void Scheduler::stopActionsByTag(const Node& node, int tag) {
    endTasks<ActionTask>(node, [&](const ActionTask& task) { return task.action->tag() == tag; });
}

bool Scheduler::isActing(const Node& node) const {
    return findTask<ActionTask>(node, [](const ActionTask&) { return true; });
}
