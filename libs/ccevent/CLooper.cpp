/*
 * Queues events and hands them out from a timer on the Director's scheduler, which postEvent and
 * addListener start when it isn't running. A run first empties the queue, handler by handler, then
 * gives each handler its frame.
 */
#include "libs/ccevent/CLooper.h"

#include <algorithm>

#include "engine/Director.h"

namespace ccevent {

CHandler::CHandler() { CLooper::sharedLooper()->addListener(this); }

CHandler::~CHandler() { CLooper::sharedLooper()->removeListener(this); }

CLooper* CLooper::sharedLooper() {
    static const Ref<CLooper> looper = make<CLooper>();
    return looper;
}

void CLooper::postEvent(int id, CArray arguments) {
    startRuns();
    m_events.push_back({id, std::move(arguments)});
}

void CLooper::addListener(CHandler* handler) {
    startRuns();
    if (std::ranges::find(m_handlers, handler) == m_handlers.end()) m_handlers.push_back(handler);
}

// Nulled, not erased: a run may be walking the list by index, and erasing would make it skip a
// handler.
void CLooper::removeListener(const CHandler* handler) { std::ranges::replace(m_handlers, handler, nullptr); }

void CLooper::startRuns() {
    Scheduler& scheduler = Director::instance().scheduler();
    if (scheduler.hasTimer(*this, "run")) return;
    m_events.clear();  // Of an earlier stage.
    scheduler.start(*this, {.name = "run", .interval = 0.1},
                    [this](double seconds) { run(static_cast<float>(seconds)); });
}

void CLooper::run(float seconds) {
    while (!m_events.empty()) {
        // Taken out before the handlers are called, since they may post further events to the
        // queue.
        const Event event = std::move(m_events.front());
        m_events.pop_front();
        // By index and with the size read anew, because a handler that joins during the call may
        // move the vector's storage.
        for (std::size_t i = 0; i < m_handlers.size(); ++i)
            if (m_handlers[i] && m_handlers[i]->handleEvent(event.id, event.arguments)) break;
    }
    for (std::size_t i = 0; i < m_handlers.size(); ++i)
        if (m_handlers[i]) m_handlers[i]->handleFrame(seconds);
    std::erase(m_handlers, nullptr);
}

}  // namespace ccevent
