#pragma once

#include "engine/Node.h"

// Stands its visible children side by side, or from the top down, and is just as large as they are. It
// follows by itself when one is hidden, added or changes its size; one without a size takes no room.
class Row : public Node {
public:
    enum class Direction { Across, Down };

    explicit Row(Direction direction = Direction::Across);

    void setGap(float gap) { m_gap = gap; }
    // Where a child stands that is lower than the row, or narrower than the column: 0 to 1 along each axis.
    void setAlign(Vec2 share) { m_align = share; }
    // At once, for whoever needs a child's place before the next frame.
    void arrange();

    void onEnter() override;
    void visit(Canvas& canvas) const override;

private:
    Direction m_direction;
    float m_gap = 0;
    Vec2 m_align{0.5f, 0.5f};
};
