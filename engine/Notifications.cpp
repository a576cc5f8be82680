/*
 * Holds one list of handlers for the whole program and calls those of a name in the order in which
 * they began to observe. Posting walks a copy of the matching entries, so a handler may observe,
 * drop or post itself.
 */
#include "engine/Notifications.h"

#include <memory>
#include <utility>
#include <vector>

#include "engine/core/Ref.h"

namespace {

struct Entry {
    Weak<Object> observer;
    std::string name;
    Notifications::Handler handler;
    // Reaches the copies that post() is walking: an entry already erased from the list is still
    // not called there.
    bool dropped = false;
};

std::vector<std::shared_ptr<Entry>>& entries() {
    static std::vector<std::shared_ptr<Entry>> entries;
    return entries;
}

template <class Test>
void dropWhere(Test test) {
    std::vector<std::shared_ptr<Entry>> gone;  // Destroyed last: what a handler owned may drop others.
    std::erase_if(entries(), [&](const std::shared_ptr<Entry>& entry) {
        // Whatever the test says, every pass also sweeps out entries whose observer has gone.
        entry->dropped = !entry->observer || test(*entry);
        if (entry->dropped) gone.push_back(entry);
        return entry->dropped;
    });
}

}  // namespace

void Notifications::observe(Object* observer, std::string_view name, Handler handler) {
    // Without this an observer would hear the same news twice. The new handler goes to the end of
    // the order.
    drop(observer, name);
    entries().push_back(std::make_shared<Entry>(Entry{observer, std::string(name), std::move(handler)}));
}

void Notifications::drop(Object* observer, std::string_view name) {
    dropWhere([&](const Entry& entry) { return entry.observer == observer && entry.name == name; });
}

void Notifications::dropAll(Object* observer) {
    dropWhere([&](const Entry& entry) { return entry.observer == observer; });
}

void Notifications::post(std::string_view name, const std::string& text) {
    std::vector<std::shared_ptr<Entry>> listening;
    for (const auto& entry : entries())
        if (entry->name == name) listening.push_back(entry);
    for (const auto& entry : listening) {
        const Ref<Object> observer = entry->observer.get();  // Lives until its handler has returned.
        if (observer && !entry->dropped) entry->handler(text);
    }
}
