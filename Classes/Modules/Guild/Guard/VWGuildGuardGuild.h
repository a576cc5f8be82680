#pragma once

#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/Shared/GuildPage.h"

// The guilds of the guard that runs, over its battle.
class VWGuildGuardGuild : public GuildDialog {
public:
    static Ref<VWGuildGuardGuild> createFromCCB(ForView<int> ranked) {
        return loadView<VWGuildGuardGuild>("guild_guard_guild_small.ccbi", std::move(ranked));
    }
    static const ViewBindings<VWGuildGuardGuild> bindings;
    explicit VWGuildGuardGuild(ForView<int> ranked = {}) : m_ranked(std::move(ranked)) {}

    static void fill(At row, const std::string& guild);

private:
    void build() override;
    void showGuilds();

    Ref<Node> m_pNodeTable, m_pNodeEmpty;
    ForView<int> m_ranked;
    MGuild::Ids m_guilds;
};
