/*
 * Lays pictures out in rows from left to right; placed pictures never move, so each Place stays
 * true as more are added.
 */
#include "Sheet.h"

#include <algorithm>

Sheet::Place Sheet::add(Canvas picture) {
    // A picture too wide for the sheet widens it instead of failing.
    m_width = std::max(m_width, picture.width() + 2 * gap);
    if (m_x + picture.width() + gap > m_width) {
        m_x = gap;
        m_y += m_rowHeight + gap;
        m_rowHeight = 0;
    }
    const Place place{m_x, m_y, picture.width(), picture.height()};
    m_x += picture.width() + gap;
    m_rowHeight = std::max(m_rowHeight, picture.height());
    m_pictures.emplace_back(std::move(picture), place);
    return place;
}

Canvas Sheet::joined() const {
    Canvas all(m_width, m_y + m_rowHeight + gap);
    for (const auto& [picture, place] : m_pictures) all.draw(picture, place.x, place.y);
    return all;
}
