#include "Classes/ViewBase/Pieces/RowList.h"

Ref<UITable> listRows(Node* holder, UITable::Grid grid) {
    if (holder) grid.size = holder->size();
    if (grid.cell.width == 0) grid.cell.width = grid.size.width;
    grid.style = 1;
    grid.bar = "ui/common/tdt.png";
    const Ref<UITable> table = UITable::create(std::move(grid));
    table->addTo(holder);
    return table;
}
