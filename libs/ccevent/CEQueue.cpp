/*
 * Keeps, for each event id, the targets with their functions, and calls them within postEvent
 * itself. Targets are held weakly: ended ones are passed over when an event is posted and swept at
 * the next registration for that id.
 */
#include "libs/ccevent/CEQueue.h"

#include <algorithm>

namespace ccevent {

CEQueue* CEQueue::sharedEQueue() {
    static CEQueue queue;
    return &queue;
}

void CEQueue::set(int id, Object* target, Function function) {
    auto& entries = m_entries[id];
    std::erase_if(entries, [](const Entry& entry) { return !entry.target; });
    const auto known =
        std::ranges::find(entries, target, [](const Entry& entry) { return entry.target.get(); });
    // A target that registers again keeps its place in the order and changes only its function.
    if (known == entries.end())
        entries.push_back({target, std::move(function)});
    else
        known->function = std::move(function);
}

void CEQueue::unRegisterEventHandler(int id, const Object* target) {
    const auto entries = m_entries.find(id);
    if (entries == m_entries.end()) return;
    std::erase_if(entries->second, [&](const Entry& entry) { return entry.target.get() == target; });
    if (entries->second.empty()) m_entries.erase(entries);
}

void CEQueue::postEvent(int id, const CArray& arguments) {
    const auto entries = m_entries.find(id);
    if (entries == m_entries.end()) return;
    // A copy: functions may come and go meanwhile.
    const std::vector<Entry> called = entries->second;
    // Tested just before each call, as an earlier function may have ended this target.
    for (const Entry& entry : called)
        if (entry.target) entry.function(id, arguments);
}

}  // namespace ccevent
