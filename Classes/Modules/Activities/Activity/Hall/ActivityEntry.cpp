#include "Classes/Modules/Activities/Activity/Hall/ActivityEntry.h"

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
    const Ref<UITable> list = UITable::create({.size = holder.size(),
                                               .cell = {holder.size().width, EntryHeight},
                                               .count = std::move(count),
                                               .file = "city_hd_left_cell",
                                               .fill = fill,
                                               .style = 1,
                                               .bar = "ui/common/tdt.png",
                                               .barOffset = 4});
    list->addTo(&holder);
    return list;
}
