#pragma once

#include "Classes/Models/Element.h"
#include "Classes/ViewBase/Doors.h"

// Gives a kind of elements the answers of a manager, until the end of the test.
class LentKind {
public:
    explicit LentKind(int type) : m_row(ElementKind::of(type)), m_before(m_row) {}
    LentKind(const LentKind&) = delete;
    ~LentKind() { m_row = m_before; }

    ElementKind* operator->() { return &m_row; }

private:
    ElementKind& m_row;
    const ElementKind m_before;
};

// Doors that only write down who went through, until the end of the test.
class WatchedDoors {
public:
    WatchedDoors() { went().clear(); }
    WatchedDoors(const WatchedDoors&) = delete;
    ~WatchedDoors() {
        for (int door = 0; door <= static_cast<int>(Door::Drift); ++door)
            setDoor(static_cast<Door>(door), nullptr);
    }

    template <Door door>
    void watch() {
        setDoor(door, [](const JsonValue& to, View*) {
            went() += std::to_string(static_cast<int>(door)) + to.write() + ' ';
            return true;
        });
    }
    std::string take() { return std::exchange(went(), ""); }

private:
    static std::string& went() {
        static std::string text;
        return text;
    }
};
