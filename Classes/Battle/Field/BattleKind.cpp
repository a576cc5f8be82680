/*
 * Keeps one constant row for each kind of battle and finds it by the enum's value.
 */
#include "Classes/Battle/Field/BattleKind.h"

#include <iterator>

// The rows live as long as the program, so the reference may be kept.
const BattleKind& BattleKind::of(Battle_Pattern kind) {
    using enum Ending;
    using enum Title;
    // Names for the two flags at the end of a row. They are filled by position, so a row that
    // leaves must state the gifts too, as in `keeps, leaves`; a row that ends earlier has false
    // for both. A new kind needs its row at the same place as in the enum, or all later kinds read
    // the wrong one.
    constexpr bool drops = true, keeps = false, leaves = true;
    // In the order of Battle_Pattern.
    // clang-format off
    static constexpr BattleKind kinds[] = {
        {Waves,     BossOnLastWave, "normal_battle_speed",       "", "", "", "", drops},
        {DriftBoss, BossOnLastWave, "piaoliu_battle_speed",      "piaoliu", "piaoliu", "", ""},
        {Guard,     BossOnLastWave, "defend_battle_speed",       "guard", "guard", "DEFEND_", "bg_zdcj_4"},
        {Waves,     BossOnLastWave, "",                          "", "", "", ""},
        {Duel,      Start,          "pvp_battle_speed",          "arena", "arena", "", "bg_pk", keeps, leaves},
        {Stamp,     Boss,           "SUPER_BOSS_battle_speed",   "spboss", "spboss", "", "", keeps, leaves},
        {Duel,      Start,          "chess_robber_battle_speed", "fight_chess_robber", "fight_chess_robber", "", ""},
        {Stamp,     BossOnLastWave, "chess_boss_battle_speed",   "fight_chess_boss", "fight_chess_boss", "", ""},
        {TowerBoss, BossOnLastWave, "fight_tower_boss_speed",    "fight_tower_boss", "tower_boss", "tower_boss", "bg_wjt", drops},
        {Duel,      BossOnLastWave, "fight_tower_owner_speed",   "fight_tower_owner", "towerowner", "Tower_owner", "bg_wjt"},
        {Waves,     BossOnLastWave, "guild_level_speed",         "", "", "", "", drops},
        {Duel,      Start,          "trial_fight_speed",         "trial", "trial", "", "bg_pk", keeps, leaves},
        {Guard,     BossOnLastWave, "trial_defend_speed",        "", "", "TRIAL_DEFEND_", "bg_pk"},
        {Stamp,     Boss,           "trial_spboss_speed",        "trial_spboss", "trial_spboss", "", "bg_pk", keeps, leaves},
        {Duel,      Start,          "versus_battle_speed",       "versus", "battle", "versus", "bg_pk", keeps, leaves},
    };
    // clang-format on
    const auto index = static_cast<std::size_t>(kind);
    // There are 15 rows, for the values 0 to 14. Anything else, such as 15, gets the first row
    // instead of reading past the end.
    return kinds[index < std::size(kinds) ? index : 0];
}
