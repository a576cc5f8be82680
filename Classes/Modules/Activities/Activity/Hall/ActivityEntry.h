#pragma once

#include "libs/UI/scrolling/UITable.h"

// A line of the hall's left list.
struct ActivityEntry {
    std::string name, emblem;
    bool isPicked = false, hasBadge = false, isNew = false;
    std::function<void()> pressed;
};

// The list, on its holder.
Ref<UITable> listEntries(Node& holder, std::function<int()> count,
                         std::function<ActivityEntry(int row)> entryAt);
