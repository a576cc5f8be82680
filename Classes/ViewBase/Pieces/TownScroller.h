#pragma once

#include <vector>

#include "libs/UI/scrolling/UIScroll.h"

// A landscape wider than the window, in depths: a finger moves the front layer, and with it those behind,
// each by what it has to spare. The layers have their sizes and no parent yet.
class TownScroller : public UIScroll {
public:
    TownScroller(Node& front, std::vector<Weak<Node>> behind);

    void scrollTo(float progress);  // 0 to 1, at once.

private:
    void place() override;
    void follow();

    std::vector<Weak<Node>> m_behind;
};
