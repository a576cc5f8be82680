/*
 * Lays out a scrolling grid and fills it with cells as they come into sight. create() maps a flat
 * list of items onto rows and columns; revalidate() measures these with two rulers and starts
 * afresh. After each move place() gives the visible spans to showCells(), which hides what has
 * left and shows what has come. If the source can refill, cells that leave become spares for other
 * places, and a press on a cell that is lost or looks different is cancelled.
 */
#include "libs/UI/scrolling/UITable.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include "engine/Director.h"
#include "engine/Sprite.h"
#include "engine/scene/SceneFile.h"
#include "engine/time/Actions.h"
#include "libs/UI/UITool.h"

namespace {

constexpr int EntranceTag = 9001;

// All that tells one row from another.
std::string looksOf(Node& cell) {
    std::string looks;
    UITool::walk(cell, [&](Node& node) {
        const auto* sprite = dynamic_cast<Sprite*>(&node);
        // The address of the picture stands for the picture itself. Each visible node adds at
        // least a line break and a number, so hiding one changes the result as well.
        if (node.isVisible())
            looks += node.shownText() + '\n' +
                     std::to_string(reinterpret_cast<std::uintptr_t>(sprite ? sprite->picture() : nullptr));
    });
    return looks;
}

// A sideways list has no bar to tell that it goes on: where it would end exactly at a cell, the cells stand
// farther apart, and the last in sight is cut in two.
float columnWidth(const UITable::Grid& grid) {
    constexpr float Least = 3, Hardly = 0.15f;
    // With a view of 600 and cells of 198, 3.03 cells are in sight. If there are more than three
    // items the width becomes 600 / 2.5 = 240 and the third is cut; with exactly three it stays
    // 198.
    const float inSight = grid.size.width / grid.cell.width, whole = std::round(inSight);
    const bool endsAtCell = whole >= Least && std::abs(inSight - whole) < Hardly;
    return endsAtCell && static_cast<float>(grid.count()) > whole ? grid.size.width / (whole - 0.5f)
                                                                  : grid.cell.width;
}

}  // namespace

Ref<UITable> UITable::create(Grid form) {
    // The callbacks below share this one form, and they ask its count() anew at each call, so a
    // list that has grown is seen at the next refresh.
    const auto grid = std::make_shared<const Grid>(std::move(form));
    const bool oneRow = grid->columns == OneRow;
    const auto columns = [grid, oneRow] { return oneRow ? grid->count() : grid->columns; };
    const auto refill = [grid, columns](UITableCell& cell, int row, int column) {
        // In a grid of four columns, row 2 and column 1 give item 9.
        const int index = row * columns() + column;
        Node* content = cell.childCount() > 0 ? cell.children()[0].get() : nullptr;
        if (!content) return;
        content->setVisible(index < grid->count());  // The last row may end early.
        if (content->isVisible() && grid->fill) grid->fill(content, index);
    };
    // The number of rows is rounded up: ten items in four columns need (10 + 3) / 4 = 3 rows, and
    // the last two places are hidden by refill.
    Ref<UITable> table = make<UITable>(
        Source{.rows = [=] { return oneRow ? 1 : (grid->count() + grid->columns - 1) / grid->columns; },
               .columns = columns,
               .heightOfRow = [grid](int) { return grid->cell.height; },
               .widthOfColumn = [=](int) { return oneRow ? columnWidth(*grid) : grid->cell.width; },
               .cell =
                   [=](int row, int column) {
                       Ref<UITableCell> cell = UITableCell::create();
                       cell->addChild(grid->make ? grid->make() : SceneFile::load(grid->file));
                       // A new cell must be filled here, because showCell() calls refill only for
                       // spares.
                       refill(*cell, row, column);
                       return cell;
                   },
               .refill = refill},
        grid->size, grid->style);
    table->enableScrollX(oneRow);
    table->enableScrollY(!oneRow);
    if (!grid->bar.empty()) table->setScrollBarY(NineSlice::create(grid->bar), grid->barOffset);
    return table;
}

UITable::UITable(Source source, Size size, UITableStyle style)
    : ScrollList(size), m_source(std::move(source)), m_style(style) {
    setPlacedByAnchor(true);
    m_slack = 5;
    // The rulers are looked up at the time of settling, so these rules hold after each rebuild.
    m_x.rules().settle = [this](double) { return settle(m_columns, m_x); };
    m_y.rules().settle = [this](double) { return settle(m_rows, m_y); };
}

void UITable::onEnter() {
    // Only the first entry builds; later ones find the cells and the position as they were left.
    if (!m_built) revalidate(true);
    ScrollList::onEnter();
}

void UITable::revalidate(bool keepPosition) {
    stopScrolling();
    // The old cells go first, while each still knows its row and column, so that takeSpare() can
    // give them back to the same places.
    for (Ref<UITableCell>& cell : m_cells) retire(cell);
    m_built = true;
    // With the old spans kept, showCells() could find nothing changed and leave the new, empty
    // slots unfilled.
    m_shownRows = m_shownColumns = {};
    m_rows = CellRuler(m_source.rows(), m_source.heightOfRow);
    m_columns = CellRuler(m_source.columns(), m_source.widthOfColumn);
    m_cells.assign(static_cast<std::size_t>(m_rows.count()) * m_columns.count(), nullptr);

    const double width = m_columns.length(), height = m_rows.length();
    content().setAnchor({0, 1});
    content().setSize(
        {width > 0 ? static_cast<float>(width) : 1, height > 0 ? static_cast<float>(height) : 1});
    // Negative where the cells don't fill the window: 300 in 400 gives -100.
    m_x.setEnds(0, width - size().width);
    m_y.setEnds(0, height - size().height);
    m_x.setPosition(keepPosition ? m_x.within(m_x.position()) : 0);
    m_y.setPosition(keepPosition ? m_y.within(m_y.position()) : 0);

    // Cells are made ahead and hidden again; place() then shows those in sight. A slot may stay
    // empty if the source gives no cell.
    if (m_preLoading)
        for (int row = 0; row < m_rows.count(); ++row)
            for (int column = 0; column < m_columns.count(); ++column) {
                showCell(row, column);
                if (slot(row, column)) slot(row, column)->setVisible(false);
            }
    place();
    // showCells() returns early if the spans don't differ, and then the presses on cells retired
    // above still have to end.
    endLostPresses();
    showBars();
    go();  // Nothing moves: the bars fade.
    playEntrance();
}

void UITable::refresh() {
    // Filling in place needs the same numbers of rows and columns. Sizes aren't measured again on
    // this way, so changed heights or widths call for revalidate().
    if (!m_source.refill || m_source.rows() != m_rows.count() || m_source.columns() != m_columns.count())
        return revalidate(true);
    for (const Ref<UITableCell>& cell : m_cells)
        if (cell) refill(*cell, cell->row, cell->column);
}

void UITable::refill(UITableCell& cell, int row, int column) {
    Touches& touches = Director::instance().touches();
    // Only a cell under a finger is compared. If it now shows something else the press ends, so
    // that letting go doesn't act on another item than the one pressed; if it looks the same the
    // press goes on.
    const std::string before = touches.isHeldBelow(cell) ? looksOf(cell) : "";
    m_source.refill(cell, row, column);
    if (!before.empty() && looksOf(cell) != before) touches.cancelBelow(cell);
}

At UITable::contentAt(int index) const {
    // The lower bound of 1 keeps the division valid before the first build and for an empty table.
    // With four columns, index 9 is row 2, column 1.
    const int columns = std::max(1, m_columns.count());
    const UITableCell* cell = cellAt(index / columns, index % columns);
    return cell && cell->childCount() > 0 ? cell->children()[0].get() : nullptr;
}

UITableCell* UITable::cellAt(int row, int column) const {
    const bool isThere = row >= 0 && row < m_rows.count() && column >= 0 && column < m_columns.count();
    return isThere ? m_cells[row * m_columns.count() + column].get() : nullptr;
}

void UITable::place() {
    const float x = static_cast<float>(m_x.position()), y = static_cast<float>(m_y.position());
    // The content hangs from its upper left corner, so at y 0 its top meets the window's top, and
    // a larger y lifts it.
    content().setPosition(-x, size().height + y);
    // Above, below, left and right, the same order as Borders in setArrow().
    const bool more[] = {y > 0, m_y.last() > y, x > 0, m_x.last() > x};
    for (int side = 0; side < 4; ++side)
        if (m_arrows[side]) m_arrows[side]->setVisible(more[side]);
    ScrollList::place();
    showCells(m_rows.shown(m_y.position(), size().height), m_columns.shown(m_x.position(), size().width));
}

void UITable::showCells(CellSpan rows, CellSpan columns) {
    if (rows == m_shownRows && columns == m_shownColumns) return;
    const CellSpan oldRows = std::exchange(m_shownRows, rows);
    const CellSpan oldColumns = std::exchange(m_shownColumns, columns);
    // Hiding comes before showing, so that cells that leave are spares by the time new ones are
    // wanted. Going from rows 0 to 4 to rows 1 to 5, row 5 can take the cell of row 0.
    for (int row = oldRows.first; row <= oldRows.last; ++row)
        for (int column = oldColumns.first; column <= oldColumns.last; ++column)
            if (!rows.has(row) || !columns.has(column)) hideCell(row, column);
    for (int row = rows.first; row <= rows.last; ++row)
        for (int column = columns.first; column <= columns.last; ++column)
            if (!oldRows.has(row) || !oldColumns.has(column)) showCell(row, column);
    endLostPresses();
}

void UITable::endLostPresses() {
    Touches& touches = Director::instance().touches();
    if (!touches.isDown()) return;
    // Cells still among the spares are out of sight and can't keep a press. The copy holds its own
    // references, so the loop stays valid should m_spares change during a cancel.
    const std::vector<Ref<UITableCell>> spares = m_spares;
    for (const Ref<UITableCell>& spare : spares) touches.cancelBelow(*spare);
}

void UITable::showCell(int row, int column) {
    Ref<UITableCell>& cell = slot(row, column);
    // A filled slot holds a hidden cell that only has to be shown. Otherwise a spare is refilled,
    // and only without spares is a new cell made.
    if (!cell) {
        if (m_spares.empty()) {
            cell = m_source.cell(row, column);
            // The slot stays empty, and the source is asked again the next time this place comes
            // into sight.
            if (!cell) return;
        } else {
            cell = takeSpare(row, column);
            refill(*cell, row, column);
        }
        // Must be set before straighten(), which works out the place from them.
        cell->row = row;
        cell->column = column;
        cell->setSize({m_source.widthOfColumn(column), m_source.heightOfRow(row)});
        straighten(*cell);
        // A spare was only hidden and is still a child of the content.
        if (!cell->parent()) content().addChild(cell);
    }
    cell->setVisible(true);
}

// After a rebuild each row gets its own cell back, and with it a finger that rests there.
Ref<UITableCell> UITable::takeSpare(int row, int column) {
    auto own = std::ranges::find_if(
        m_spares, [&](const auto& spare) { return spare->row == row && spare->column == column; });
    // Without a cell of its own the place gets the newest spare. The list must not be empty, which
    // showCell() checks beforehand.
    if (own == m_spares.end()) own = std::prev(m_spares.end());
    const Ref<UITableCell> cell = *own;
    m_spares.erase(own);
    return cell;
}

// To its place, also from the midst of an entrance.
void UITable::straighten(UITableCell& cell) {
    cell.stopByTag(EntranceTag);
    cell.setRotation(0);
    cell.setAnchor({0, 1});
    // Rows count from the top but places from the bottom: of 500 in all, a row that starts at 100
    // hangs from y 400.
    cell.setPosition(static_cast<float>(m_columns.start(cell.column)),
                     static_cast<float>(m_rows.length() - m_rows.start(cell.row)));
}

void UITable::hideCell(int row, int column) {
    Ref<UITableCell>& cell = slot(row, column);
    if (!cell) return;
    // Without refill and m_autoClear the cell stays in its slot, hidden, and comes back as it was.
    if (m_source.refill || m_autoClear) return retire(cell);
    straighten(*cell);
    cell->setVisible(false);
}

void UITable::retire(Ref<UITableCell>& slot) {
    // The slot is emptied first, and the local reference keeps the cell alive until it is removed
    // or stored.
    const Ref<UITableCell> cell = std::exchange(slot, nullptr);
    if (!cell) return;
    if (!m_source.refill) return cell->removeFromParent();
    // A waiting entrance ends by showing the cell, which would bring a spare back into sight.
    cell->stopByTag(EntranceTag);
    cell->setVisible(false);
    m_spares.push_back(cell);
}

// A cell stands at the upper left corner, unless the end is nearer than the next cell's edge.
double UITable::settle(const CellRuler& ruler, const ScrollAxis& axis) const {
    // With rows of 100, a last position of 150 and the table at 130, the edge at 100 is 30 away
    // but the end only 20, so it settles at 150.
    const double here = axis.position(), edge = ruler.edgeNear(here);
    return std::abs(axis.last() - here) < std::abs(edge - here) ? axis.last() : edge;
}

void UITable::letGo() {
    // What is smaller than the window never hangs above its place; from below it glides back.
    if (m_columns.length() < size().width) m_x.setPosition(std::min(0.0, m_x.position()));
    if (m_rows.length() < size().height) m_y.setPosition(std::min(0.0, m_y.position()));
    ScrollList::letGo();
}

void UITable::forceScroll(int rowStep, int columnStep, bool animated) {
    if (isForced()) return;
    const auto aim = [](const CellRuler& ruler, CellSpan shown, int step, const ScrollAxis& axis,
                        float window) {
        if (step == 0 || ruler.count() == 0) return axis.position();
        // Forward steps count from the first cell in sight, backward ones from the last. With rows
        // 2 to 5 shown, a step of 1 brings row 3 to the top edge, and a step of -1 brings the end
        // of row 4 to the bottom edge.
        const int cell = std::clamp((step > 0 ? shown.first : shown.last) + step, 0, ruler.count() - 1);
        return axis.within(step > 0 ? ruler.start(cell) : ruler.end(cell) - window);
    };
    // The sign is turned round: a positive columnStep leads to earlier columns, while a positive
    // rowStep leads to later rows.
    const double x =
        m_scrollsX ? aim(m_columns, m_shownColumns, -columnStep, m_x, size().width) : m_x.position();
    const double y = m_scrollsY ? aim(m_rows, m_shownRows, rowStep, m_y, size().height) : m_y.position();
    // At an end there is nowhere to go, and a movement under way isn't stopped for it.
    if (x == m_x.position() && y == m_y.position()) return;
    stopScrolling();
    for (const auto& [axis, target] : {std::pair(&m_x, x), std::pair(&m_y, y)})
        animated ? axis->moveTo(target, 0.2) : axis->setPosition(target);
    place();
    go(animated);
}

void UITable::setArrow(int side, Ref<Node> node, Vec2 shift) {
    // An earlier arrow on this side is replaced, and null just takes it away. The side must be
    // from 0 to 3, as it is used unchecked as an index.
    if (m_arrows[side]) m_arrows[side]->removeFromParent();
    m_arrows[side] = node;
    if (!node) return;
    constexpr Vec2 Borders[] = {{0.5f, 1}, {0.5f, 0}, {0, 0.5f}, {1, 0.5f}};
    node->setPosition(size().at(Borders[side]) + shift);
    // A child of the table and not of the content, so it stays put while the cells scroll.
    addChild(node);
    // Before the first build there are no measured ends to judge the arrow by; revalidate() calls
    // place() later.
    if (m_built) place();
}

void UITable::playEntrance() {
    struct Entrance {
        bool fromBelow;
        Vec2 pivot;
        float tilt;
        double seconds, pause;
    };
    constexpr Entrance Entrances[] = {{false, {0, 1}, 0, 0.1, 0.05},
                                      {false, {0, 0}, 10, 0.1, 0.05},
                                      {true, {0, 1}, -10, 0.2, 0.1},
                                      {false, {1, 0}, -10, 0.2, 0.1},
                                      {true, {1, 1}, 10, 0.2, 0.1}};
    // A style outside 1 to 5 has no entrance, and the cells simply stand there.
    if (m_style < 1 || m_style > 5) return;
    const Entrance& entrance = Entrances[m_style - 1];
    double delay = 0;
    for (int i = m_shownRows.first; i <= m_shownRows.last; ++i)
        for (int column = m_shownColumns.first; column <= m_shownColumns.last; ++column) {
            // Mirrors the order: with rows 2 to 5 in sight, i = 2 gives row 5 and i = 5 gives row
            // 2.
            const int row = entrance.fromBelow ? m_shownRows.first + m_shownRows.last - i : i;
            Node* cell = cellAt(row, column);
            if (!cell) continue;
            const Vec2 place = cell->position(), rise{0, cell->size().height};
            cell->setAnchor(entrance.pivot);
            // Moves the position to the pivot, so that the cell covers the same area when upright.
            // A cell of 200 by 100 at (0, 400) with pivot (1, 0) gets (200, 300), its lower right
            // corner.
            cell->setPosition(place + cell->size().at(entrance.pivot) - rise);
            cell->setRotation(entrance.tilt);
            cell->setVisible(false);
            // Turning back by the tilt ends at 0. The pivot remains as anchor until straighten()
            // sets the corner again.
            act::Step come = act::rotateBy(entrance.seconds, -entrance.tilt);
            // This style slides up from one cell height below and doesn't turn.
            if (m_style == 1) {
                cell->setPosition(place - rise);
                come = act::moveBy(entrance.seconds, rise);
            }
            // Each cell stays hidden until its turn, so with a pause of 0.05 the third begins
            // after 0.1 seconds. The tag lets straighten() and retire() stop it midway.
            cell->run(act::sequence({act::wait(delay), act::show(), come}))->setTag(EntranceTag);
            delay += entrance.pause;
        }
}
