/*
 * Draws a ground under the label's text, measured anew at each draw, so that changes of text or
 * style need no extra step.
 */
#include "engine/text/Plaque.h"

#include <algorithm>

Plaque::Plaque(Ref<Picture> ground, Size padding) : m_ground(make<NineSlice>(ground)), m_padding(padding) {}

void Plaque::draw(Canvas& canvas) const {
    if (m_ground->picture() && !text().empty()) {
        const Size least = m_ground->picture()->size();
        m_ground->setSize({std::max(least.width, size().width + 2 * m_padding.width),
                           std::max(least.height, size().height + 2 * m_padding.height)});
        m_ground->setPosition(size().middle());
        // Passed on by hand, because the ground is not in the node tree.
        m_ground->setOpacity(opacity());
        m_ground->visit(canvas);
    }
    Label::draw(canvas);
}
