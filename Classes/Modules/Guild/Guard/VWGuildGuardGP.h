#pragma once

#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/Shared/GuildPage.h"

// What each member of a guild has earned in one guard. Without a guild, as over its battle, those of the own
// one, and nobody is marked as gone.
class VWGuildGuardGP : public GuildDialog {
public:
    static Ref<VWGuildGuardGP> createFromCCB(std::string guard, std::string guild = {}) {
        return loadView<VWGuildGuardGP>("guild_guard_gp.ccbi", std::move(guard), std::move(guild));
    }
    static const ViewBindings<VWGuildGuardGP> bindings;
    explicit VWGuildGuardGP(std::string guard = {}, std::string guild = {})
        : m_guard(std::move(guard)), m_guild(std::move(guild)) {}

private:
    void build() override;
    void showMembers();

    Ref<Node> m_pNodeTable, m_pNodeEmpty;
    std::string m_guard, m_guild;
    MGuild::Ids m_members;
};
