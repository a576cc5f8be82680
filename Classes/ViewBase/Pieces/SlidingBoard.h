#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// A board that slides over the page and away again, while a backdrop darkens what lies below. In its scene
// file the backdrop has the tag 10 and the board the tag 0.
class SlidingBoard : public VWidget {
public:
    void onEnter() override;
    void exit() override;

protected:
    explicit SlidingBoard(int priority = -128) : VWidget({.swallow = true, .priority = priority}) {}

    bool isSlidingAway() const { return m_isSlidingAway; }
    virtual void onSlidIn() {}  // The board is at rest: a guide may point at it.

private:
    bool m_isSlidingAway = false;
};
