#pragma once

#include "Classes/Modules/Social/Bathhouse/Model/ChatLog.h"
#include "Classes/Modules/Social/Bathhouse/Model/WhisperLine.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

class EditBox;
class Sprite;
class Tabs;
class UIChat;
class VWBathhouseFriends;

// The hot spring: what the stay has brought, the chat under three tabs, and the friends at the side. Its
// parameters are those of MBathhouse::enterBathhouse().
class VBathhouse : public VScene {
public:
    static Ref<VBathhouse> createFromCCB() { return loadView<VBathhouse>("bathhouse.ccbi"); }
    static const ViewBindings<VBathhouse> bindings;

    VBathhouse();
    ~VBathhouse() override;
    void onEnter() override;
    std::string music() const override { return Music::City; }

    void showEntry(const ChatEntry& entry, ChatLog::Arrival arrival);

private:
    void onSceneWillBeReplaced() override;

    // --- The page (VBathhouse.cpp)
    void showPoints();
    void showAttachments(bool shown);
    void teach();
    void onMenuFriend();
    void onMenuElement();
    void onMenuBack();
    void onMenuCity();

    // --- The chat (VBathhouseChat.cpp)
    void setUpChat();
    void enterRoom();
    void explainFailure(int code);
    void offerRetry(int code);
    ChatEntry::Channel channel() const;
    void loadMessages();
    void showNews();
    void append(const ChatEntry& entry);
    void tapName(const std::string& uid, const Node& name);
    void beginPrivateChat(const std::string& uid);
    bool send(const ChatContent& content, std::function<void(bool hasArrived)> ended);
    void sendLine();
    void onLineSent(const std::string& line, bool hasArrived);
    template <class Picker, ChatContent::Kind kind>
    void onMenuPick();
    void onMenuFace();

    Ref<Sprite> m_pSpriteGround;
    Ref<Node> m_pNodeBg, m_pNodeTabs, m_pNodeChat, m_pLabelEntering, m_pNodeSilence, m_pNodeElement;
    Ref<Node> m_pNodePoints, m_pNodeAP, m_pNodeDP;
    Ref<EditBox> m_pEditBox;
    Ref<Tabs> m_tabs;
    Ref<UIChat> m_chat;
    Weak<VWBathhouseFriends> m_friends;
    WhisperLine m_whisper;
    std::vector<ChatEntry> m_news;  // Until the next frame.
    bool m_isHistoryKnown = false;  // Before that nobody can tell whether it is silent.
    bool m_isSending = false;       // What stands in the field.
    Guide m_guide;
};
