/*
 * Selects a cell by scrolling it onto a line. The axis position divided by the cell length is the
 * row on the line, and edge() turns that position into the place where row 0 begins. Each call of
 * place() lays out the content, makes or drops cells, and lets tellProgress() update m_selected
 * and tell the owner. Taps and album drags go through scrollToCell(), and settled() tells the
 * choice at the end of such a glide.
 */
#include "libs/UI/scrolling/UISelector.h"

#include "engine/input/Touch.h"

UISelector::UISelector(Strip strip)
    : ScrollPane(strip.size, {.fastestThrow = 800, .slowing = 45, .returning = 1600}),
      m_strip(std::move(strip)) {
    // It is a divisor throughout, so it must not be 0.
    m_strip.cell = std::max(1.f, m_strip.cell);
    m_slack = 5;
    m_sense = 1;
    enableScrollX(!isUpright());
    enableScrollY(isUpright());
    // The nearest cell; of two equally near ones the earlier.
    axis().rules().settle = [this](double position) {
        // With cells of 100, position 150 settles at 100 and 151 at 200.
        return axis().within(std::ceil(position / m_strip.cell - 0.5) * m_strip.cell);
    };
}

void UISelector::onEnter() {
    ScrollPane::onEnter();
    revalidate();
}

void UISelector::revalidate() {
    stopScrolling();
    content().removeAllChildren();
    const int count = std::max(0, m_strip.count());
    m_ruler = CellRuler(count, [this](int) { return m_strip.cell; });
    m_cells.assign(count, nullptr);
    axis().setEnds(0, (count - 1) * m_strip.cell);
    const float strip = static_cast<float>(m_ruler.length());
    // Anchored at the end where row 0 begins, so that edge() can serve directly as the content's
    // position.
    content().setAnchor(isUpright() ? Vec2{0, 1} : Vec2{1, 0});
    content().setSize(isUpright() ? Size{size().width, strip} : Size{strip, size().height});
    // The selection survives a rebuild where it can: row 7 becomes row 4 if only five are left.
    select(std::clamp(m_selected, 0, std::max(0, count - 1)));
}

At UISelector::cellAt(int row) const {
    const Node* cell = row >= 0 && row < m_ruler.count() ? m_cells[row].get() : nullptr;
    return cell && cell->childCount() > 0 ? cell->children()[0].get() : nullptr;
}

void UISelector::select(int row) {
    // Set before place(), so that tellProgress() doesn't report this row as a new choice. A row
    // set before the first entry is kept, and revalidate() moves to it.
    m_selected = row;
    if (row < 0 || row >= m_ruler.count()) return;
    axis().setPosition(row * m_strip.cell);
    place();
}

void UISelector::scrollToCell(int row) {
    if (m_ruler.count() == 0) return;
    stopScrolling();
    axis().moveTo(std::clamp(row, 0, m_ruler.count() - 1) * m_strip.cell, m_forceSeconds);
    go(true);
}

void UISelector::scrollToCellAt(float place) {
    // With row 0 beginning at 500 and cells of 100, a tap at 320 gives 1.8 and so row 1. The clamp
    // comes before the cast, as a huge double doesn't fit an int.
    const double row = std::floor((edge() - place) / m_strip.cell);
    // A dialog that has shrunk to nothing under the finger has no places.
    if (std::isfinite(row)) scrollToCell(static_cast<int>(std::clamp<double>(row, 0, m_ruler.count())));
}

double UISelector::edge() {
    // A strip of 400 in a view of 600 begins at 500, leaving 100 free on both sides.
    if (standsStill()) return (length() + m_ruler.length()) / 2;
    // In a view of 600 with the line at 0.5 and cells of 100, row 0 begins at 350 and its middle
    // lies on 300. Position 100 moves the edge to 450 and puts row 1 there.
    if (!m_strip.lineTravels) return length() * m_strip.line + m_strip.cell / 2 + axis().position();
    const double passed = axis().position() / ((m_ruler.count() - 1) * m_strip.cell);
    // At the first row the strip's beginning meets the view's end; at the last row its far end
    // meets 0.
    return length() + passed * (m_ruler.length() - length());
}

void UISelector::place() {
    if (m_ruler.count() == 0) return;
    if (!isUpright() && m_strip.maxPosition != -1) {
        const double low = m_strip.minPosition * length(), high = m_strip.maxPosition * length(), at = edge();
        // Where edge() follows the axis one to one, moving the axis by the excess puts the right
        // end on its limit. The inner max keeps the bounds in order.
        m_x.setPosition(m_x.position() + std::clamp(at, low, std::max(low, high)) - at);
    }
    const float at = static_cast<float>(edge());
    content().setPosition(isUpright() ? Vec2{0, at} : Vec2{at, 0});
    showCells();
    tellProgress();
}

void UISelector::showCells() {
    const CellSpan shown = m_ruler.shown(edge() - length(), length());
    const bool keeps = m_strip.keepsCells && !isUpright();
    for (int row = 0; row < m_ruler.count(); ++row) {
        if (!shown.has(row) && m_cells[row] && !keeps)
            std::exchange(m_cells[row], nullptr)->removeFromParent();
        if (!shown.has(row) || m_cells[row]) continue;
        Ref<Node> cell = ::make<Node>();
        if (const Ref<Node> made = m_strip.make(row)) cell->addChild(made);
        // Counted from the content's far end: of five cells of 100, row 0 hangs from 500 and row 1
        // from 400.
        const float from = static_cast<float>(m_ruler.length() - m_ruler.start(row));
        cell->setAnchor(content().anchor());
        cell->setSize(isUpright() ? Size{size().width, m_strip.cell} : Size{m_strip.cell, size().height});
        cell->setPosition(isUpright() ? Vec2{0, from} : Vec2{from, 0});
        content().addChild(cell);
        m_cells[row] = cell;
    }
}

void UISelector::tellProgress() {
    // The owner may select or rebuild when it is told.
    for (int row = 0; row < m_ruler.count(); ++row) {
        // The reference keeps the cell alive through the callbacks, even if a rebuild drops it
        // from m_cells.
        const Ref<Node> cell = m_cells[row];
        if (!cell) continue;
        const double away = axis().position() - row * m_strip.cell;  // Upwards, or to the right.
        // At position 130 with cells of 100, row 1 has 0.7 and row 2 has 0.3.
        const float nearness = static_cast<float>(std::max(0.0, 1 - std::abs(away) / m_strip.cell));
        if (m_strip.moved) m_strip.moved(cellAt(row), row, nearness, isUpright() ? away >= 0 : away < 0);
        // Exactly between two cells neither passes 0.5, and the old selection stays.
        if (nearness <= 0.5f || row == m_selected) continue;
        m_selected = row;
        // Rows passed during a forced glide are selected silently; settled() tells the last one.
        if (!isForced() && m_strip.chosen) m_strip.chosen(row);
    }
}

bool UISelector::touchBegan(Touch& touch) {
    return m_enabled && m_ruler.count() > 0 && ScrollPane::touchBegan(touch);
}

// What stands still can't follow the finger: the line does.
void UISelector::drag(Vec2 way, double now) {
    ScrollPane::drag(way * (standsStill() ? -m_factor : m_factor), now);
}

void UISelector::letGo() {
    const double at = axis().position(), speed = axis().speed();
    // Only a moving release within the ends steps on. With cells of 100, position 230 goes to row
    // 3 if the speed is positive and to row 2 if negative.
    if (!m_album || isUpright() || at != axis().within(at) || speed == 0) return ScrollPane::letGo();
    // On to the next cell in the finger's direction.
    scrollToCell(static_cast<int>(std::floor(at / m_strip.cell)) + (speed > 0 ? 1 : 0));
}

void UISelector::tapped(Touch& touch) {
    const Vec2 place = fromWorld(touch.place());
    scrollToCellAt(isUpright() ? place.y : place.x);
}

void UISelector::settled(bool byProgram) {
    if (byProgram && m_strip.chosen) m_strip.chosen(m_selected);
}
