#include "Classes/ModuleBase/Session.h"

#include "engine/core/Log.h"

namespace {
Session* current = nullptr;
}

Session::Session() { current = this; }

Session::~Session() {
    // Managers may still ask each other while they go, the youngest first.
    while (!m_managers.empty()) {
        m_managers.back() = nullptr;
        m_managers.pop_back();
    }
    current = nullptr;
}

std::vector<Module*> Session::managers() {
    std::vector<Module*> alive;
    for (const Ref<Module>& manager : current->m_managers)
        if (manager) alive.push_back(manager.get());
    return alive;
}

std::size_t Session::nextSlot() {
    static std::size_t next = 0;
    return next++;
}

Ref<Module>& Session::place(std::size_t slot) {
    CHECK(current);
    if (current->m_managers.size() <= slot) current->m_managers.resize(slot + 1);
    return current->m_managers[slot];
}
