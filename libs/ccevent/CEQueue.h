#pragma once

#include <functional>
#include <map>
#include <vector>

#include "engine/core/Ref.h"
#include "libs/ccevent/CArray.h"

namespace ccevent {

// Calls at once, in the order of their registration, all functions that want to hear of an event. For
// what may wait there is the CLooper. Main thread.
class CEQueue {
public:
    static CEQueue* sharedEQueue();

    // One function for each target and event: the last. Ends with the target.
    template <class T>
    void registerEventHandler(int id, T* target, void (T::*function)(int id, const CArray& arguments)) {
        set(id, target, [target, function](int event, const CArray& arguments) {
            (target->*function)(event, arguments);
        });
    }
    void unRegisterEventHandler(int id, const Object* target);
    void postEvent(int id, const CArray& arguments = {});

private:
    using Function = std::function<void(int, const CArray&)>;
    struct Entry {
        Weak<Object> target;
        Function function;
    };

    void set(int id, Object* target, Function function);

    std::map<int, std::vector<Entry>> m_entries;
};

}  // namespace ccevent
