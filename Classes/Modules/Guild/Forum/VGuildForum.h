#pragma once

#include "Classes/Modules/Guild/Shared/GuildPage.h"

// The three boards, each with its latest message.
class VGuildForum : public GuildPage {
public:
    static Ref<VGuildForum> createFromCCB() { return loadView<VGuildForum>("guild_forum.ccbi"); }
    static const ViewBindings<VGuildForum> bindings;

private:
    void build() override;

    Ref<Node> m_pNodeBoards;
};
