/*
 * Declares the page whose table is backed by m_guilds, filled in build, and whose row buttons and
 * onMenuGP share showMembersOf, with the guard's id taken from the page's own value.
 */
#pragma once

#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/Shared/GuildPage.h"
#include "engine/text/Label.h"

// The guilds of one guard, {"day": …, "guard": id}, by their points.
class VGuildGuardGuild : public GuildPage {
public:
    static Ref<VGuildGuardGuild> createFromCCB() {
        return loadView<VGuildGuardGuild>("guild_guard_guild.ccbi");
    }
    static const ViewBindings<VGuildGuardGuild> bindings;

private:
    void build() override;
    void showMembersOf(const std::string& guild);
    void onMenuGP();
    void onMenuBack() override;

    Ref<Node> m_pNodeTable, m_pNodeEmpty;
    Ref<Label> m_pLabelGP;
    Ref<MenuItem> m_pMenuItemGP;
    MGuild::Ids m_guilds;
};
