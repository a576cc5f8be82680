#pragma once

#include "engine/At.h"
#include "engine/Node.h"

class Label;
class NineSlice;

// Says that something waits behind a button or tab, and how much. It stands on its middle, widens with its
// figure, and is unseen while nothing waits. A scene file says "RedDot m_pDot pin=top,right".
class RedDot : public Node {
public:
    RedDot();

    void setCount(int count);  // Above 99 "99+".
    void setLit(bool lit);     // A small one, without a figure.

private:
    void show(const std::string& figure, float height);

    Ref<NineSlice> m_ground;
    Ref<Label> m_figure;
};

// On the upper right corner of any button, which gets its dot with the first call; of a tab:
//     showDotCount(m_tabs->buttonAt(1), MTask::numofGrowReward());
void showDotCount(At button, int count);
void showDot(At button, bool lit);
