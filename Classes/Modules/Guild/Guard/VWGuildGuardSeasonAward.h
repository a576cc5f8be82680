#pragma once

#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/Shared/GuildPage.h"
#include "engine/text/Label.h"

// What the season pays for each range of ranks, and where the own guild stands.
class VWGuildGuardSeasonAward : public GuildDialog {
public:
    static Ref<VWGuildGuardSeasonAward> createFromCCB() {
        return loadView<VWGuildGuardSeasonAward>("guild_guard_season_award.ccbi");
    }
    static const ViewBindings<VWGuildGuardSeasonAward> bindings;

private:
    void build() override;

    Ref<Label> m_pLabelRank, m_pLabelDesc;
    Ref<Node> m_pNodeTable;
    std::vector<MGuild::Prize> m_prizes;
};
