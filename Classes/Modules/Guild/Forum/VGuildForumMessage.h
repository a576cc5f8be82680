#pragma once

#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/Shared/GuildPage.h"

// The latest messages of all boards. No page leads here.
class VGuildForumMessage : public GuildPage {
public:
    static Ref<VGuildForumMessage> createFromCCB() {
        return loadView<VGuildForumMessage>("guild_forum_message.ccbi");
    }
    static const ViewBindings<VGuildForumMessage> bindings;

private:
    void build() override;
    void onMenuForum();

    Ref<Node> m_pNodeTable, m_pNodeEmpty;
    MGuild::Ids m_messages;
};
