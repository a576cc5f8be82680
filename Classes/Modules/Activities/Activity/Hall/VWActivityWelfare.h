#pragma once

#include "Classes/Modules/Activities/Activity/Hall/ActivityEntry.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"
#include "libs/UI/scrolling/UITable.h"

// The hall's five fixed entries: the fund, the level packs, the first days, gift codes and the month's
// sign-ins. An entry that has no rows left goes from the list. No page leads here.
class VWActivityWelfare : public VWidget {
public:
    VWActivityWelfare() : VWidget(modalDialog()) {}
    static const ViewBindings<VWActivityWelfare> bindings;

    void onEnter() override;

private:
    void relist();
    ActivityEntry entryOf(int entry);
    void pick(int entry);
    void onMenuGet();

    Ref<Node> m_pNodeTableLeft, m_pNodePage, m_pNodeCode;
    Ref<EditBox> m_pEditCode;
    Ref<UITable> m_pTableLeft;
    std::vector<int> m_entries;
    int m_picked = -1;
};
