/*
 * Builds the hall's left list on its holder, with a bobbing arrow at either end when there are
 * more entries than fit. The rows keep no state: entryAt is asked whenever a row is filled, so
 * refreshing the table is enough to show a change.
 */
#include "Classes/Modules/Activities/Activity/Hall/ActivityEntry.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "engine/Sprite.h"
#include "engine/time/Actions.h"

namespace {

// Old arrows are removed by tag first, so a repeated call does not pile them up.
void showThatThereIsMore(Node& list, bool isMore) {
    constexpr int ArrowTag = 1000;
    for (const int end : {0, 1}) {
        list.removeChild(ArrowTag + end);
        const Ref<Sprite> arrow = isMore ? Sprite::create("ui/kit/down.png") : nullptr;
        if (!arrow) continue;
        // Makes each arrow bob away from the list: by -5 at the lower end, by 5 at the upper.
        const float out = end == 0 ? -1 : 1;
        arrow->setScale(0.5f);
        arrow->setRotation(end == 0 ? 0 : 180);
        arrow->setPosition(list.size().width / 2, end == 0 ? -6 : list.size().height + 6);
        arrow->run(act::bob(0.2, {0, 5 * out}));
        list.addChild(arrow, 1, ArrowTag + end);
    }
}

}  // namespace

Ref<UITable> listEntries(Node& holder, std::function<int()> count,
                         std::function<ActivityEntry(int)> entryAt) {
    constexpr float EntryHeight = 84;
    constexpr int EntriesInSight = 4;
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
    // Four entries fit, so arrows come from the fifth on. The count is called here before it is
    // moved into the table below.
    showThatThereIsMore(holder, count() > EntriesInSight);
    return listRows(&holder, {.cell = {0, EntryHeight},
                              .count = std::move(count),
                              .file = "city_hd_left_cell",
                              .fill = fill,
                              .barOffset = 4});
}
