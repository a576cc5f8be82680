#pragma once

#include "Classes/Modules/Guild/Shared/GuildPage.h"
#include "Classes/Modules/Guild/Shared/ThreadList.h"
#include "engine/Sprite.h"
#include "engine/input/EditBox.h"
#include "engine/text/Label.h"

// The messages of the board that "post" names, a line to write one, and tabs to the other boards.
class VGuildForumPost : public GuildPage {
public:
    static Ref<VGuildForumPost> createFromCCB() { return loadView<VGuildForumPost>("guild_forum_post.ccbi"); }
    static const ViewBindings<VGuildForumPost> bindings;

private:
    void build() override;
    void initPost(const std::string& post);
    void showRoomLeft();
    void fill(At row, const std::string& thread);
    void onMenuPublish();
    void onMenuBack() override;

    Ref<Label> m_pLabelTitle, m_pLabelDesc, m_pLabelCount;
    Ref<Node> m_pNodeTabs, m_pNodeTable, m_pNodeEmpty;
    Ref<Sprite> m_pSpriteTopic;
    Ref<EditBox> m_pEditBox;
    Ref<ThreadList> m_list;
};
