#pragma once

#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/Shared/GuildPage.h"

// All badges. An officer picks the guild's among those that its level allows.
class VGuildBadges : public GuildDialog {
public:
    static Ref<VGuildBadges> createFromCCB() { return loadView<VGuildBadges>("guild_sz_hz.ccbi"); }
    static const ViewBindings<VGuildBadges> bindings;

private:
    void build() override;
    bool isForMembers() const override { return true; }
    void fill(At row, const MGuild::Badge& badge);

    Ref<Node> m_pNodeTable;
    std::vector<MGuild::Badge> m_badges;
};
