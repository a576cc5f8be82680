#pragma once

#include <vector>

#include "Canvas.h"

// Many small pictures laid out in rows on one.
class Sheet {
public:
    struct Place {
        int x, y, width, height;
    };

    explicit Sheet(int width) : m_width(width) {}
    Place add(Canvas picture);
    Canvas joined() const;

private:
    static constexpr int gap = 2;

    int m_width, m_x = gap, m_y = gap, m_rowHeight = 0;
    std::vector<std::pair<Canvas, Place>> m_pictures;
};
