#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// The players whose uids stand under "search_result"; one of them may be asked for their friendship.
class VWFriendSearchResult : public VWidget {
public:
    static Ref<VWFriendSearchResult> createFromCCB() {
        return loadView<VWFriendSearchResult>("friend_search_result.ccbi");
    }
    static const ViewBindings<VWFriendSearchResult> bindings;

    VWFriendSearchResult() : VWidget(heard(modalDialog())) {}
    void onEnter() override;

private:
    Ref<Node> m_pNodeTable;
};
