#pragma once

#include <functional>

#include "engine/Node.h"

// Seven days side by side across their holder, of which one is lit. Days count from 1.
class DayStrip : public Node {
public:
    static constexpr int Days = 7;
    static DayStrip* on(Node& holder, std::function<void()> selected);

    void select(int day);  // Beyond the week its first or last.
    void showDots(const std::function<bool(int day)>& hasNews);
    int day() const { return m_day; }

private:
    std::function<void()> m_selected;
    int m_day = 1;
};
