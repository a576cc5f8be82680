/*
 * Makes tables that fill their holder, and resizes dialogs around a part whose height changes.
 * fitRows() and fitLines() work out the new height; fitDialog() passes the difference on to the
 * part's siblings and the dialog.
 */
#include "Classes/ViewBase/Pieces/RowList.h"

#include <algorithm>

#include "engine/text/Label.h"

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
    const int columns = std::max(1, grid.columns);
    // Rounded up: 7 entries in 3 columns give (7 + 2) / 3 = 3 rows. It comes before listRows(),
    // which takes the holder's size as it is then.
    fitRows(holder, (grid.count() + columns - 1) / columns, grid.cell.height);
    return listRows(holder, std::move(grid));
}

// The present height is the upper bound, so a later call can't make the holder higher again. It
// must be at least 128 for the clamp.
void fitRows(Node* holder, int rows, float height) {
    constexpr float Least = 128;
    if (holder && rows > 0)
        fitDialog(holder, std::clamp(static_cast<float>(rows) * height, Least, holder->size().height));
}

void fitLines(At node, std::string_view text) {
    auto* label = node.text(text).as<Label>();
    if (!label) return;
    const Size box = label->style().box;
    // Without a height the box grows to all lines and can be measured. The old one returns before
    // fitDialog(), which reckons the difference from it.
    label->setBox({box.width, 0});
    const float height = std::max(box.height, label->size().height);
    label->setBox(box);
    if (height == box.height) return;
    fitDialog(label, height);
    label->setBox({box.width, height});
}

void fitDialog(Node* list, float height) {
    Node* const dialog = list ? list->parent() : nullptr;
    if (!dialog) return;
    const auto boxOf = [](const Node& part) {
        return part.toParent() * Rect{0, 0, part.size().width, part.size().height};
    };
    const Rect old = boxOf(*list);
    const float more = height - old.height;
    // If the list shrinks from 300 to 200, what spans its whole height, itself included, loses
    // 100; what has its middle above the list's middle moves down 100; the rest stays.
    for (const Ref<Node>& part : dialog->children()) {
        const Rect box = boxOf(*part);
        const bool reachesOver = box.y <= old.y && box.top() >= old.top();
        if (reachesOver) part->setSize({part->size().width, part->size().height + more});
        const float foot = box.y + (!reachesOver && box.y + box.top() > old.y + old.top() ? more : 0);
        part->setPosition(part->position() + Vec2{0, foot - boxOf(*part).y});
    }
    const float outer = dialog->size().height + more;
    if (dynamic_cast<NineSlice*>(dialog))
        fitDialog(dialog, outer);  // It was only a hollow in the dialog.
    else
        dialog->setSize({dialog->size().width, outer});
}
