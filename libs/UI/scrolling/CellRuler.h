#pragma once

#include <functional>
#include <vector>

// From the first to the last, both included; none when the last comes before the first.
struct CellSpan {
    int first = 0;
    int last = -1;

    bool has(int cell) const { return cell >= first && cell <= last; }
    bool operator==(const CellSpan&) const = default;
};

// Where cells lie that follow each other in one direction. Finds them by place without walking through all.
class CellRuler {
public:
    CellRuler() = default;
    CellRuler(int count, const std::function<float(int cell)>& length);

    int count() const { return static_cast<int>(m_edges.size()) - 1; }
    double start(int cell) const { return m_edges[cell]; }
    double end(int cell) const { return m_edges[cell + 1]; }
    double length() const { return m_edges.back(); }
    // The first cell that reaches as far as this place; the last one for what lies behind them all.
    int at(double place) const;
    // The cells of which more than a tenth lies in the window.
    CellSpan shown(double from, double window) const;
    // The edge that a list aligns with its window: of the cell that lies across this place the nearer one.
    double edgeNear(double place) const;

private:
    std::vector<double> m_edges{0};
};
