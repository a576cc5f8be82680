#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

class EditBox;
class UIChat;

// The messages between the player and the friend of the parameter "uid", and a line for a new one.
class VWFriendMessage : public VWidget {
public:
    static Ref<VWFriendMessage> createFromCCB() { return loadView<VWFriendMessage>("friend_message.ccbi"); }
    static const ViewBindings<VWFriendMessage> bindings;

    VWFriendMessage();
    ~VWFriendMessage() override;
    void onEnter() override;

private:
    std::string uid() const { return value()["uid"].asText(); }
    void fetch();
    void showMessages();
    void onMenuRefresh();
    void onMenuSend();

    Ref<Label> m_pLabelName;
    Ref<Node> m_pNodeTable, m_pNodeEmpty;
    Ref<EditBox> m_pEditBox;
    Ref<UIChat> m_chat;
};
