#pragma once

#include <deque>
#include <vector>

#include "engine/core/Ref.h"
#include "libs/ccevent/CArray.h"

namespace ccevent {

// Hears the events of the shared looper for as long as it lives.
class CHandler {
public:
    CHandler();
    CHandler(const CHandler&) = delete;
    virtual ~CHandler();

    // True when those who joined later shall not see the event.
    virtual bool handleEvent(int /*id*/, const CArray& /*arguments*/) { return false; }
    // After the events of each run.
    virtual void handleFrame(float /*seconds*/) {}
};

// Parts those who decide from those who show: events wait here until the next run, every 0.1 s of the
// stage's time, and are then offered to the handlers in the order in which these joined. Main thread.
class CLooper : public Object {
public:
    static CLooper* sharedLooper();

    // One posted by a handler is still handled in the same run.
    void postEvent(int id, CArray arguments = {});

    // Handlers join and leave by themselves. Both may happen during a run.
    void addListener(CHandler* handler);
    void removeListener(const CHandler* handler);

private:
    struct Event {
        int id;
        CArray arguments;
    };

    void startRuns();
    void run(float seconds);

    std::vector<CHandler*> m_handlers;  // Null: has left; swept after a run.
    std::deque<Event> m_events;
};

}  // namespace ccevent
