#include "Classes/ViewBase/Pieces/RowList.h"

#include <algorithm>

Ref<UITable> listRows(Node* holder, UITable::Grid grid) {
    if (holder) grid.size = holder->size();
    if (grid.cell.width == 0) grid.cell.width = grid.size.width;
    grid.style = 1;
    grid.bar = "ui/common/tdt.png";
    const Ref<UITable> table = UITable::create(std::move(grid));
    table->addTo(holder);
    return table;
}

Ref<UITable> listFitting(Node* holder, UITable::Grid grid) {
    const float rows = static_cast<float>(grid.count()) * grid.cell.height;
    if (holder && rows > 0) fitDialog(holder, std::min(rows, holder->size().height));
    return listRows(holder, std::move(grid));
}

void fitDialog(Node* list, float height) {
    Node* const dialog = list ? list->parent() : nullptr;
    if (!dialog) return;
    const auto boxOf = [](const Node& part) {
        return part.toParent() * Rect{0, 0, part.size().width, part.size().height};
    };
    const Rect old = boxOf(*list);
    const float more = height - old.height;
    for (const Ref<Node>& part : dialog->children()) {
        const Rect box = boxOf(*part);
        const bool reachesOver = box.y <= old.y && box.top() >= old.top();
        if (reachesOver) part->setSize({part->size().width, part->size().height + more});
        const float foot = box.y + (!reachesOver && box.y + box.top() > old.y + old.top() ? more : 0);
        part->setPosition(part->position() + Vec2{0, foot - boxOf(*part).y});
    }
    dialog->setSize({dialog->size().width, dialog->size().height + more});
}
