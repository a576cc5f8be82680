#pragma once

#include <string>

// A feature opens at the player level that the configuration table names under its key:
//     if (!Gates::Arena.isOpen()) return toast(Gates::Arena.prompt());
// A gate that the table lacks is open.
struct Gate {
    const char* key;

    int level() const;
    bool isOpen() const;
    std::string prompt() const;  // What the player reads while it is closed.
};

struct Gates {
    static constexpr Gate Arena{"gn_arena"};
    static constexpr Gate Bathhouse{"gn_chat"};
    static constexpr Gate BattleSpeed{"fight_2speed"};
    static constexpr Gate Campaign{"gn_war"};
    static constexpr Gate Drift{"gn_drift"};
    static constexpr Gate EquipMerge{"gn_equip"};
    static constexpr Gate Event888{"gold_888"};
    static constexpr Gate Expeditions{"explore"};
    static constexpr Gate Farm{"gn_farm"};
    static constexpr Gate FirstField{"gn_farm_1"};
    static constexpr Gate GrowthTasks{"growup_task"};
    static constexpr Gate Guild{"gn_guard"};
    static constexpr Gate GuildActivities{"guild_activity_open"};
    static constexpr Gate House{"gn_home"};
    static constexpr Gate Kitchen{"gn_food"};
    static constexpr Gate LimitedStages{"activity_stage"};
    static constexpr Gate Menu{"gn_menu"};
    static constexpr Gate Potential{"gn_miyao"};
    static constexpr Gate SmithyMerge{"gn_equip_1"};
    static constexpr Gate Spirits{"spirit"};
    static constexpr Gate Store{"gn_shop"};
    static constexpr Gate Summoning{"gn_gacha"};
    static constexpr Gate Titles{"title"};
};
