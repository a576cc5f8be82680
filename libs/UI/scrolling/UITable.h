#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/At.h"
#include "libs/UI/scrolling/CellRuler.h"
#include "libs/UI/scrolling/ScrollList.h"

class UITableCell : public Node {
public:
    static Ref<UITableCell> create() { return make<UITableCell>(); }

    int row = 0;
    int column = 0;
};

// A list or a grid. Its cells are made as they come into sight, and it rests with a cell at its upper left
// corner. A press belongs to what it began on: it ends when its cell goes, or comes to show something else.
// Most tables are a Grid:
//     m_table = UITable::create({.size = {680, 400}, .cell = {680, 120},
//                                .count = [this] { return m_mails.size(); }, .file = "mail_cell",
//                                .fill = [this](At cell, int i) { cell.child(1).text(m_mails[i].title); },
//                                .bar = "ui/common/tdt.png"});
//     m_table->addTo(m_pNodeList);
class UITable : public ScrollList {
public:
    // How cells come in after a rebuild: 0 at once, 1 rising one after the other, 2 to 5 tilting in.
    using UITableStyle = int;
    static constexpr int OneRow = 0;

    // Cells of one size. Those that leave the view serve again for others, so that `fill` sets all that
    // differs between two of them.
    struct Grid {
        Size size;
        Size cell;
        int columns = 1;  // Or OneRow, which scrolls sideways.
        std::function<int()> count;
        std::string file;                 // A cell's scene file,
        std::function<Ref<Node>()> make;  // or what makes a cell's content.
        std::function<void(At cell, int index)> fill;
        UITableStyle style = 0;
        std::string bar;      // Picture of an upright scroll bar,
        float barOffset = 3;  // and how far beyond the right border it stands.
    };

    // What every table is made of; asked anew at each rebuild.
    struct Source {
        std::function<int()> rows, columns;
        std::function<float(int)> heightOfRow, widthOfColumn;
        std::function<Ref<UITableCell>(int row, int column)> cell;  // Null: an empty place.
        // If given, cells that left the view are kept and come back through it.
        std::function<void(UITableCell& used, int row, int column)> refill;
    };

    static Ref<UITable> create(Grid grid);
    UITable(Source source, Size size, UITableStyle style = 0);

    // After the data changed.
    void revalidate(bool keepPosition);
    // After only what the cells show changed: they neither move nor come in again.
    void refresh();
    // Null when it isn't there, or was not made yet.
    UITableCell* cellAt(int row, int column) const;
    // What `fill` was given for it; none while it is out of sight.
    At contentAt(int index) const;
    // The rows and columns in sight.
    CellSpan shownRows() const { return m_shownRows; }
    CellSpan shownColumns() const { return m_shownColumns; }

    void setStyle(UITableStyle style) { m_style = style; }
    void setPreLoading(bool all) { m_preLoading = all; }      // Make all cells at once.
    void setAutoClear(bool clears) { m_autoClear = clears; }  // Drop cells that leave the view.

    // By whole cells: later rows come in for a positive step, but earlier columns.
    void forceScroll(int rowStep, int columnStep, bool animated);

    void setScrollBarX(Ref<NineSlice> sprite, float offset) { setBar(false, sprite, offset); }
    void setScrollBarY(Ref<NineSlice> sprite, float offset) { setBar(true, sprite, offset); }
    // Seen while there is more in their direction; `out` points away from the table, `along` its border.
    void setUp(Ref<Node> node, float out, float along) { setArrow(0, node, {along, out}); }
    void setDown(Ref<Node> node, float out, float along) { setArrow(1, node, {along, out}); }
    void setLeft(Ref<Node> node, float out, float along) { setArrow(2, node, {out, along}); }
    void setRight(Ref<Node> node, float out, float along) { setArrow(3, node, {out, along}); }

    void onEnter() override;

protected:
    void place() override;
    void letGo() override;

private:
    Ref<UITableCell>& slot(int row, int column) { return m_cells[row * m_columns.count() + column]; }
    void setArrow(int side, Ref<Node> node, Vec2 shift);
    void showCells(CellSpan rows, CellSpan columns);
    void showCell(int row, int column);
    void hideCell(int row, int column);
    void refill(UITableCell& cell, int row, int column);
    Ref<UITableCell> takeSpare(int row, int column);
    void endLostPresses();
    void straighten(UITableCell& cell);
    void retire(Ref<UITableCell>& slot);
    void playEntrance();
    double settle(const CellRuler& ruler, const ScrollAxis& axis) const;

    Source m_source;
    UITableStyle m_style;
    CellRuler m_rows, m_columns;
    CellSpan m_shownRows, m_shownColumns;
    std::vector<Ref<UITableCell>> m_cells;   // Row by row; null: not made yet.
    std::vector<Ref<UITableCell>> m_spares;  // Hidden, for re-use.
    Ref<Node> m_arrows[4];
    bool m_built = false;
    bool m_preLoading = false;
    bool m_autoClear = false;
};
