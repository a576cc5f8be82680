#pragma once

#include "Classes/Modules/Social/Friend/MFriend.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

struct FriendLine;
class Tabs;

// The friends, those who ask to become one, and the day's gifts, each under a tab.
class VFriend : public VScene {
public:
    static Ref<VFriend> createFromCCB() { return loadView<VFriend>("friend.ccbi"); }
    static const ViewBindings<VFriend> bindings;

    VFriend();
    ~VFriend() override;
    void onEnter() override;
    std::string music() const override { return Music::City; }

private:
    enum Tab { Friends, Requests, Gifts };

    void list();
    FriendLine lineOf(const std::string& uid);
    void askToRemove(const std::string& uid);
    void collect(const std::string& uid);
    void onMenuAdd();
    void onMenuOne();
    void onMenuBack();

    Ref<Node> m_pNodeTabs, m_pNodeTable, m_pNodeEmpty, m_pMenuItemOne;
    Ref<Label> m_pLabelCount, m_pLabelPrompt;
    Ref<Tabs> m_tabs;
    Ref<UITable> m_table;
    MFriend::Uids m_uids;
    bool m_hasList = false;  // Before, the names of those whom the player's record lists are unknown.
};
