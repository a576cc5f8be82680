#pragma once

#include <functional>

#include "engine/Layer.h"

// Turns through pages that are all shown by one node: it slides that out, has it filled anew, and slides it
// in from the other side. A finger drags it inside `area`; steps that are asked for during a turn wait for
// its end.
class PageTurner : public Layer {
public:
    struct Form {
        Weak<Node> sheet;  // Rests at x = 0.
        Rect area;
        int count = 1;
        int page = 0;
        std::function<void()> turned;   // The sheet is out of sight, and is to show page().
        std::function<void()> settled;  // The last turn is over.
    };

    // Where a drag leads that was let go so far from its start and so fast (points a second, negative to the
    // left): 1 to the next page, -1 to the one before, or 0.
    static int stepOfDrag(float distance, float speed);

    explicit PageTurner(Form form);

    void turn(int step);
    void dropDrag();  // The touch was meant for something on the sheet.

    int page() const { return m_form.page; }  // During a turn, the one that comes.
    bool canTurn(int step) const { return page() + step >= 0 && page() + step < m_form.count; }
    bool isTurning() const { return m_isTurning; }

    bool touchBegan(Touch& touch) override;
    void touchMoved(Touch& touch) override;
    void touchEnded(Touch& touch) override;
    void touchCancelled(Touch&) override { dropDrag(); }
    void onExit() override;

private:
    struct Drag {
        Weak<Touch> touch;
        float speed = 0;
        float timedPlace = 0;  // Where and when the speed was last taken.
        double timedAt = 0;
    };

    void slide(int step);
    void switchFinished();

    Form m_form;
    Drag m_drag;
    bool m_isTurning = false;
    int m_waitingSteps = 0;
};
