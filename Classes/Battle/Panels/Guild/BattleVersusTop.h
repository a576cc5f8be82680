#pragma once

#include "Classes/Battle/Panels/Guild/GuildMeters.h"
#include "Classes/Battle/Scene/BattleEvent.h"

// The top of a fight between two guilds: the guild's meters, whose counter follows the damage done.
class BattleVersusTop : public Node {
public:
    static Ref<BattleVersusTop> createPannel() { return make<BattleVersusTop>(); }

    BattleVersusTop();

private:
    Ref<GuildMeters> m_meters = GuildMeters::create();
    BattleListener m_events{*this};
};
