/*
 * Keeps the running sums of cell lengths as sorted edges, so that a place is matched to its cell
 * by binary search.
 */
#include "libs/UI/scrolling/CellRuler.h"

#include <algorithm>

namespace {
constexpr double LeastShown = 0.1;
constexpr double Rounding = 0.001;  // Places come from fingers, as floats.
}  // namespace

CellRuler::CellRuler(int count, const std::function<float(int cell)>& length) {
    m_edges.reserve(std::max(0, count) + 1);
    // The list begins with a 0: lengths 10, 20 and 30 give the edges 0, 10, 30 and 60. Negative
    // lengths count as 0, or the edges would not stay sorted.
    for (int cell = 0; cell < count; ++cell) m_edges.push_back(m_edges.back() + std::max(0.f, length(cell)));
}

int CellRuler::at(double place) const {
    // With those edges, place 10 is still cell 0, 10.5 is cell 1 and 100 is cell 2. Without cells
    // the result is -1.
    const auto edge = std::lower_bound(m_edges.begin() + 1, m_edges.end(), place);
    return std::min(static_cast<int>(edge - m_edges.begin()), count()) - 1;
}

CellSpan CellRuler::shown(double from, double window) const {
    if (count() == 0) return {};
    const auto least = [this](int cell) { return LeastShown * (end(cell) - start(cell)); };
    CellSpan span{at(from), at(from + window)};
    while (span.first < count() && end(span.first) - from <= least(span.first)) ++span.first;
    while (span.last >= 0 && from + window - start(span.last) <= least(span.last)) --span.last;
    return span.first <= span.last ? span : CellSpan{};
}

double CellRuler::edgeNear(double place) const {
    if (count() == 0) return 0;
    const int cell = at(place);
    const double hidden = place - start(cell), shown = end(cell) - place;
    return hidden <= shown + Rounding ? start(cell) : end(cell);
}
