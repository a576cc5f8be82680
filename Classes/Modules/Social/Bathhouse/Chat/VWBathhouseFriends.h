#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"
#include "libs/UI/scrolling/UITable.h"

// The player's friends, those in the spring first, to whisper to one. A touch beside the list closes it.
class VWBathhouseFriends : public VWidget {
public:
    static Ref<VWBathhouseFriends> createFromCCB(ForView<std::string> chosen);
    static const ViewBindings<VWBathhouseFriends> bindings;

    VWBathhouseFriends();
    void list();
    void touchEnded(Touch& touch) override;

private:
    void fill(At row, const std::string& uid);

    ForView<std::string> m_chosen;
    std::vector<std::string> m_uids;
    Ref<Node> m_pNodePanel, m_pNodeTable, m_pNodeEmpty;
    Ref<UITable> m_table;
};
