#pragma once

#include <array>

#include "engine/Sprite.h"
#include "libs/UI/scrolling/ScrollPane.h"

// A pane that shows where its content goes on: its borders are shaded where more lies behind them, and bars,
// if it was given any, tell place and share. The bars fade soon after the content rests.
class ScrollList : public ScrollPane {
public:
    using ScrollPane::ScrollPane;

    void setEdgeWidth(float width);

    // From 0, the content's start, to 1, its end; 0 where all of it is seen.
    double getScrollProgressX() const { return progress(m_x); }
    double getScrollProgressY() const { return progress(m_y); }
    // Anything but 0 to 1 is ignored.
    void setScrollProgressX(double progress);
    void setScrollProgressY(double progress);

    void onEnter() override;

protected:
    // The offset is the bar's height over the lower border, or its distance from the right one.
    void setBar(bool upright, Ref<NineSlice> sprite, float offset);
    void showBars();
    void place() override;
    void dragged() override;
    void settled(bool byProgram) override;
    // How far the content reaches beyond its window, without what an axis allows beside it.
    virtual double rest(const ScrollAxis& axis) const { return axis.last(); }

private:
    struct ScrollBar {
        Ref<NineSlice> sprite;
        float offset = 0;
    };

    double progress(const ScrollAxis& axis) const;
    void makeEdges();
    void showEdges();
    void placeBar(bool upright);

    std::array<Ref<Node>, 4> m_edges;
    ScrollBar m_bars[2];  // Lying, upright.
    float m_edgeWidth = 32;
};
