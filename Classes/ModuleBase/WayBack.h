#pragma once

#include <concepts>
#include <functional>
#include <utility>

// Where a page leads when the player leaves it. Whoever opens a page may hand it one; without it the page has
// its usual way. It is a value: a page that gives way to another hands on the way to itself, and gets it
// back.
//     MHero::instance()->showAwakeHero(m_heroKey, wayHere());
class WayBack {
public:
    WayBack() = default;
    template <std::invocable Go>
    WayBack(Go go) : m_go(std::move(go)) {}

    explicit operator bool() const { return m_go != nullptr; }
    void operator()() const { m_go(); }
    WayBack orElse(WayBack usual) const { return m_go ? *this : usual; }

private:
    std::function<void()> m_go;
};
