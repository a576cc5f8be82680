#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

class EditBox;

// Asks for a player's name or uid. When somebody is found, their list takes its place.
class VWFriendSearch : public VWidget {
public:
    static Ref<VWFriendSearch> createFromCCB() { return loadView<VWFriendSearch>("friend_search.ccbi"); }
    static const ViewBindings<VWFriendSearch> bindings;

    VWFriendSearch();
    ~VWFriendSearch() override;
    void onEnter() override;

private:
    void onMenuSearch();
    void showFound(const std::vector<std::string>& uids);

    Ref<EditBox> m_pEditBox;
    Ref<Label> m_pLabelId, m_pLabelNone;
};
