#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"
#include "engine/input/EditBox.h"

class ClaimList;

// The player's own code to pass on, the field for somebody else's, and the awards for both.
class VInviteCode : public VScene {
public:
    static Ref<VInviteCode> createFromCCB() { return loadView<VInviteCode>("invite_new"); }
    static const ViewBindings<VInviteCode> bindings;

    void onEnter() override;
    std::string music() const override { return Music::City; }

private:
    void showAwards();
    void onMenuCopy();
    void onMenuGetRewardByCode();
    void onMenuBack();

    Ref<Node> m_pNodeUsed, m_pNodeNoUsed, m_pNodeTable;
    Ref<Label> m_pLabelInviteCode, m_pLableInviteNum, m_pLabelUsedCode;
    Ref<EditBox> m_pEditCode;
    ClaimList* m_list = nullptr;  // Belongs to its holder.
};
