#pragma once

#include "Classes/Battle/Panels/BattleTop.h"
#include "Classes/Battle/Panels/Guild/GuildMeters.h"

// The top of a duel between two guilds: the guild's meters, whose counter follows the damage done.
class BattleVersusTop : public BattleTop {
public:
    static Ref<BattleVersusTop> createPannel() { return loadView<BattleVersusTop>("battle_guild_pk.ccbi"); }

    BattleVersusTop();

    void onWaveCame() override;

private:
    bool isSpeedOffered() const override { return true; }

    Ref<GuildMeters> m_meters = GuildMeters::create();
    BattleListener m_events{*this};
};
