#include "Classes/Modules/Activities/Activity/Hall/ActivityEntry.h"
#include "Classes/ViewBase/Pieces/RowList.h"

Ref<UITable> listEntries(Node& holder, std::function<int()> count,
                         std::function<ActivityEntry(int)> entryAt) {
    constexpr float EntryHeight = 84;
    const auto fill = [entryAt](At cell, int row) {
        enum { Button, Picked, Emblem, Name, Badge, NewMark };
        const ActivityEntry entry = entryAt(row);
        cell.child(Button).pressed(entry.pressed);
        cell.child(Picked).visible(entry.isPicked);
        cell.child(Emblem).picture(entry.emblem);
        cell.child(Name).text(entry.name);
        cell.child(Badge).visible(entry.hasBadge);
        cell.child(NewMark).visible(entry.isNew);
    };
    const Ref<UITable> list = listRows(&holder, {.cell = {0, EntryHeight},
                                                 .count = std::move(count),
                                                 .file = "city_hd_left_cell",
                                                 .fill = fill,
                                                 .barOffset = 4});
    return list;
}
