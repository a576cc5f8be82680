#pragma once

#include <vector>

#include "Classes/ModuleBase/Module.h"

// Owns every manager. Made once by the start-up and anew by each test, so that nothing of one reaches the
// next. A manager comes to life when it is first asked for:
//     MStore* MStore::instance() { return Session::manager<MStore>(); }
class Session {
public:
    Session();
    ~Session();
    Session(const Session&) = delete;

    template <class T>
    static T* manager() {
        static const std::size_t slot = nextSlot();
        if (!place(slot)) {
            Ref<Module> made = make<T>();  // It may ask for others, and so move every place.
            place(slot) = std::move(made);
        }
        return static_cast<T*>(place(slot).get());
    }
    // Those that have come to life.
    static std::vector<Module*> managers();

private:
    static std::size_t nextSlot();
    static Ref<Module>& place(std::size_t slot);

    std::vector<Ref<Module>> m_managers;
};
