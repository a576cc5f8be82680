#include "libs/UI/CCLabelCountTo.h"

#include "engine/At.h"
#include "engine/Node.h"
#include "engine/core/Text.h"

void CCLabelCountTo::begin() {
    TimedAction::begin();
    m_start = leadingInt(node().shownText());
}

void CCLabelCountTo::step(float t) {
    const double way = static_cast<double>(m_target - m_start) * t;
    at(&node()).text(t < 1 ? static_cast<long long>(static_cast<double>(m_start) + way) : m_target);
}
