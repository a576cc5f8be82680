#pragma once

#include <functional>
#include <vector>

#include "engine/core/JsonValue.h"

// One way to make a lineup stronger.
struct Advice {
    // The keys of "json/fight_fail_ex.json".
    enum Id {
        None,
        FillLineup,
        Awaken,
        WearBetter,
        GiveSpirit,
        InlayGems,
        StrongerLineup,
        LevelUp,
        ExpStage,
        SecondExpStage,
        Summon,
        ArenaExchange,
        Potential,
        StrengthenEquip,
        ComposeEquip,
        ComposeGems,
        RaiseSkill,
        SkillStage,
        FeedSpirit,
        Expedition
    };

    Id id = None;
    int score = 0;             // Up to 100; the lower, the more urgent.
    std::function<void()> go;  // To the page that helps.
    bool liesOver = false;     // That page lies over the one with the advice, which comes back.
};

// At most five, from the server's scores and what the player has. Team -1 is the strongest.
std::vector<Advice> adviceFor(const JsonValue& scores, int team);
