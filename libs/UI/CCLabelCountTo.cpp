/*
 * Runs a label's number from what it shows to a target. The start is taken from the label's own
 * text when the action begins.
 */
#include "libs/UI/CCLabelCountTo.h"

#include "engine/At.h"
#include "engine/core/JsonValue.h"
#include "engine/text/Label.h"

void CCLabelCountTo::begin() {
    TimedAction::begin();
    const auto* label = dynamic_cast<Label*>(&node());
    m_start = JsonValue(label ? label->text() : node().shownText()).toAmount();
}

void CCLabelCountTo::step(float t) {
    const double way = static_cast<double>(m_target - m_start) * t;
    // Cuts off fractions: from 0 to 10, t = 0.25 shows 2. The end writes m_target itself, which
    // rounding could miss.
    at(&node()).text(t < 1 ? static_cast<long long>(static_cast<double>(m_start) + way) : m_target);
}

void countTo(Label* label, long long balance, double seconds) {
    if (!label) return;
    // An older run would write to the same label. Its last text stays and is where the new run
    // starts.
    label->stopActions();
    if (seconds <= 0)
        at(label).text(balance);
    else if (label->text() != std::to_string(balance))
        label->run(CCLabelCountTo::create(seconds, balance));
}
