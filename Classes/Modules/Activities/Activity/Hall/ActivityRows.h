#pragma once

#include "Classes/Modules/Activities/Activity/Hall/ActivityPanel.h"
#include "Classes/Widgets/Awards/ClaimRow.h"
#include "libs/UI/scrolling/UITable.h"

// A row for each step of an activity, first those that can be claimed; or for each of the arena's rank bands.
class ActivityRows : public ActivityPanel {
public:
    static const ViewBindings<ActivityRows> bindings;

    static Claim::State stateOf(const Activity& activity, int step);

private:
    void refresh() override;
    bool showsBands() const { return formOf(activity()) == Bands; }
    Claim claimOf(int step);

    Ref<Node> m_pNodeList;
    Ref<UIMenuItemImage> m_pMenuItemArena;  // Below the bands.
    Ref<UITable> m_table;
    std::vector<int> m_steps;  // By row.
};
