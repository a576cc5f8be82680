#pragma once

#include <functional>
#include <limits>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/core/Ref.h"

class Action;
class Node;

struct Timer {
    static constexpr int Endless = std::numeric_limits<int>::max();

    std::string name;
    double interval = 0;  // 0: every frame.
    int times = Endless;
    double first = -1;  // Until the first call; negative: one whole interval.
};

// The one clock of the stage. Timers and actions due in a frame run in order of due time, then of
// scheduling, so that the frame rate changes nothing but smoothness. What belongs to a node rests while
// that node is off the stage or paused; what belongs to an object ends with it.
class Scheduler {
public:
    Scheduler();
    ~Scheduler();

    void step(double seconds);

    // A timer is known by its name on its owner; the same name again replaces it.
    void start(Object& owner, Timer timer, std::function<void(double seconds)> function);
    void stop(const Object& owner, std::string_view name);
    void stopTimers(const Object& owner);
    bool hasTimer(const Object& owner, std::string_view name) const;

    void run(Node& node, Ref<Action> action);
    void stopAction(const Node& node, const Action& action);
    void stopActions(const Node& node);
    void stopActionsByTag(const Node& node, int tag);
    bool isActing(const Node& node) const;

    double now() const { return m_now; }
    // The clock of nodes that keep real time, and what the stage's shows at a moment of it in this frame.
    double realNow() const { return m_frameStart.real + (m_now - m_frameStart.stage) / m_pace; }
    double stageTimeAt(double real) const { return m_frameStart.stage + (real - m_frameStart.real) * m_pace; }
    long frame() const { return m_frame; }
    // Serves the battle's fast play; 1 is real time. Counts from the next frame on.
    double speed() const { return m_speed; }
    void setSpeed(double factor) { m_speed = factor; }
    int taskCount() const { return static_cast<int>(m_tasks.size()); }

private:
    struct Task;
    struct TimerTask;
    struct ActionTask;
    struct Due {
        long long micros;  // Rounded, so that 0.1 + 0.2 and 0.3 are the same moment.
        double time;
        Task* task;
        bool operator<(const Due& other) const;  // Later first, as the heap wants it.
    };
    struct Owned {
        Weak<Object> owner;
        std::vector<Task*> tasks;
    };

    void add(Object& owner, Ref<Task> task);
    void end(Task& task);
    void enqueueIfDue(Task& task);
    void runDue();
    void finishFrame();
    void sweep();
    template <class Kind, class Match>
    void endTasks(const Object& owner, Match match);
    template <class Kind, class Match>
    Kind* findTask(const Object& owner, Match match) const;

    std::vector<Ref<Task>> m_tasks;
    std::unordered_map<const Object*, Owned> m_owners;
    std::vector<Due> m_due;  // Heap of what is still to come in this frame.
    double m_now = 0;
    double m_target = 0;
    double m_speed = 1;
    double m_pace = 1;  // The speed of this frame.
    struct {
        double stage = 0, real = 0;
    } m_frameStart;
    long m_frame = 0;
    long m_serial = 0;
    std::size_t m_endedCount = 0;  // Of the tasks.
    bool m_stepping = false;
};
