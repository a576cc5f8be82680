/*
 * Declares a dialog that is given a guard window and a callback for the own guild's rank, which it
 * calls once its list has arrived.
 */
#pragma once

#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/Shared/GuildPage.h"

// The guilds of a guard, over its battle.
class VWGuildGuardGuild : public GuildDialog {
public:
    static Ref<VWGuildGuardGuild> createFromCCB(MGuild::Window guard, ForView<int> ranked) {
        return loadView<VWGuildGuardGuild>("guild_guard_guild_small.ccbi", guard, std::move(ranked));
    }
    static const ViewBindings<VWGuildGuardGuild> bindings;
    // The defaults allow a dialog without arguments, which then takes the window from
    // dayTimeOfGuard.
    explicit VWGuildGuardGuild(MGuild::Window guard = MGuild::dayTimeOfGuard(), ForView<int> ranked = {})
        : m_guard(guard), m_ranked(std::move(ranked)) {}

    static void fill(At row, const std::string& guild);

private:
    void build() override;
    void showGuilds();

    Ref<Node> m_pNodeTable, m_pNodeEmpty;
    MGuild::Window m_guard;
    ForView<int> m_ranked;
    MGuild::Ids m_guilds;
};
