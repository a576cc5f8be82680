#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

class VWHero;

// Sends the request, or says why there can be none; either way the dialog is done.
void askForFriendship(VWidget& dialog, const std::string& uid);

// Shows another player and offers to ask for their friendship. Parameters: the "uid", and whatever is known
// better than from their summary: "leader_id", "leader_lv", "name", "level", "guild_name", "signature".
class VWFriendResult : public VWidget {
public:
    static Ref<VWFriendResult> createFromCCB() { return loadView<VWFriendResult>("friend_result.ccbi"); }

    void onEnter() override;

    VWFriendResult();
    ~VWFriendResult() override;
    static const ViewBindings<VWFriendResult> bindings;

private:
    std::string uid() const { return value()["uid"].asText(); }
    void onMenuApply() { askForFriendship(*this, uid()); }

    Ref<VWHero> m_pHero;
    Ref<Label> m_pLabelID, m_pLabelLevel, m_pLabelUnion, m_pLabelSignature;
};
