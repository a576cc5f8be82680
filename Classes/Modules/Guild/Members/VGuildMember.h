#pragma once

#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/Shared/GuildPage.h"
#include "Classes/ViewBase/Pieces/ListChoice.h"
#include "engine/text/Label.h"

// The members of the own guild, or of the one that "guild_id" names. An officer picks an action first, and
// then the member whom it is for.
class VGuildMember : public GuildPage {
public:
    static Ref<VGuildMember> createFromCCB() { return loadView<VGuildMember>("guild_member.ccbi"); }
    static const ViewBindings<VGuildMember> bindings;

private:
    void build() override;
    bool isForMembers() const override { return myGuild(); }
    bool myGuild() const;
    std::string guild() const;
    void renew() override { MGuild::renewMembers(guild()); }
    void relist(bool keepsPosition);
    void fill(At row, const std::string& uid);
    void toggle(MGuild::Action action);
    void askAbout(const std::string& uid);
    void carryOut(MGuild::Action action, const std::string& uid);
    void onMenuChairman();
    void onMenuVice();
    void onMenuExpel();
    void onMenuOrder();
    void onMenuBack() override;

    Ref<MenuItem> m_pMenuItemOrder, m_pMenuItemChairman, m_pMenuItemVice, m_pMenuItemExpel;
    Ref<Node> m_pNodeTable;
    Ref<Label> m_pLabelPrompt;
    ListChoice m_order{
        {.key = "guild_member_order", .names = namesOf(MGuild::ORDER_COUNT, MGuild::nameOfOrder)}};
    MGuild::Action m_action = MGuild::Action::None;
    MGuild::Ids m_members;
    Ref<UITable> m_table;
};
