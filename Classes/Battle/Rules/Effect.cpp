/*
 * Keeps the table of effects and finds a row by name and look. The rules ask for effects by the
 * same names, such as "rebound" in the damage rules or "sick" in the healing rules, so a name
 * changed in one place alone makes an effect silently do nothing. The order of rows matters where
 * a name occurs twice: "cold" and "de_poison" each have a row with a look before the general one.
 * A script name doesn't pick out a row by itself, since "poison" stands in two of them.
 */
#include "Classes/Battle/Rules/Effect.h"

#include <algorithm>

namespace rules {
namespace {

// Shared by the five stat losses, so one immunity covers them all and just the tip differs. A Ward
// holds views, so the tip has to be a literal or something else that lives as long as the table.
constexpr Effect::Ward againstLoss(std::string_view tip) {
    return {"sub_attr_void", tip, " 武将具有免疫降低属性BUFF"};
}
// The frozen and the plain "cold" ask for the same immunity, so a unit warded against one is
// warded against the other.
constexpr Effect::Ward againstCold(std::string_view tip) {
    return {"cold_void", tip, " 武将具有免疫麻痹BUFF 无视麻痹效果"};
}
// Burning counts as poison here: both rows of "de_poison" depend on "poison_void".
constexpr Effect::Ward againstPoison(std::string_view tip) {
    return {"poison_void", tip, " 武将具有免疫中毒UFF 无视中毒效果"};
}

// clang-format off
constexpr Effect effects[] = {
    // Stats
    {.name = "attack", .tag = 7},
    {.name = "defense", .tag = 12},
    {.name = "velocity", .tag = 11},
    {.name = "lucky", .tag = 10},
    {.name = "evasion", .tag = 6},
    {.name = "hp_max", .tag = 32},
    {.name = "de_attack", .isHelpful = false, .inScript = "attack", .tag = 37, .ward = againstLoss("免疫降低攻击")},
    {.name = "de_defense", .isHelpful = false, .inScript = "defense", .tag = 38, .ward = againstLoss("免疫降低防御")},
    {.name = "de_velocity", .isHelpful = false, .inScript = "velocity", .tag = 39, .ward = againstLoss("免疫降低速度")},
    {.name = "de_lucky", .isHelpful = false, .inScript = "lucky", .tag = 40, .ward = againstLoss("免疫降低幸运")},
    {.name = "de_evasion", .isHelpful = false, .inScript = "evasion", .tag = 42, .ward = againstLoss("免疫降低闪避")},

    // What hinders, and what acts at the start of the unit's turn
    {.name = "cold", .look = "frozen", .isHelpful = false, .tip = "冰冻", .ward = againstCold("免疫冰冻")},
    {.name = "cold", .isHelpful = false, .tip = "麻痹", .ward = againstCold("免疫麻痹")},
    {.name = "seal_skill", .isHelpful = false, .tag = 44, .tip = "封技",
     .ward = {"seal_skill_void", "免疫封技", " 武将具有免疫降低属性BUFF 封技 免疫"}},
    {.name = "de_poison", .look = "burn", .isHelpful = false, .inScript = "poison", .tag = 41, .tip = "灼烧",
     .ward = againstPoison("免疫灼烧")},
    {.name = "de_poison", .isHelpful = false, .inScript = "poison", .tag = 41, .tip = "中毒",
     .ward = againstPoison("免疫中毒")},
    {.name = "buf_add_hp", .inScript = "add_hp", .tag = 14},

    // Life and death
    {.name = "god", .tag = 1, .tip = "无敌"},
    {.name = "death_resist", .tag = 16},
    {.name = "zombie"},
    {.name = "treat_addition", .tag = 15},
    {.name = "sick", .isHelpful = false, .tag = 43,
     .ward = {"sick_void", "免疫病痛", " 武将具有免疫病痛BUFF 无视病痛效果"}},

    // Blows and damage
    {.name = "skip_def", .tag = 13},
    {.name = "double_hit", .tag = 22},
    {.name = "rebound", .tag = 23},
    {.name = "add_atk_dmg", .tag = 33},
    {.name = "sub_atk_dmg", .isHelpful = false, .tag = 34},
    {.name = "add_def_dmg", .isHelpful = false, .tag = 35},
    {.name = "sub_def_dmg", .tag = 36},

    // Against an element or a career
    {.name = "antiFire", .inScript = "immune_by_stype_1", .tag = 3},
    {.name = "antiWater", .inScript = "immune_by_stype_2", .tag = 4},
    {.name = "antiWood", .inScript = "immune_by_stype_3", .tag = 5},
    {.name = "antiLight", .inScript = "immune_by_stype_6"},
    {.name = "antiDark", .inScript = "immune_by_stype_7"},
    {.name = "reduce_fire_harm", .inScript = "sub_dmg_by_stype_s1", .tag = 29},
    {.name = "reduce_water_harm", .inScript = "sub_dmg_by_stype_s2", .tag = 30},
    {.name = "reduce_wood_harm", .inScript = "sub_dmg_by_stype_s3", .tag = 31},
    {.name = "reduce_light_harm", .inScript = "sub_dmg_by_stype_s6"},
    {.name = "reduce_dark_harm", .inScript = "sub_dmg_by_stype_s7"},
    {.name = "reduce_wu_harm", .inScript = "sub_dmg_by_occupation_o1", .tag = 25},
    {.name = "reduce_hao_harm", .inScript = "sub_dmg_by_occupation_o2", .tag = 26},
    {.name = "reduce_an_harm", .inScript = "sub_dmg_by_occupation_o3", .tag = 27},
    {.name = "reduce_jun_harm", .inScript = "sub_dmg_by_occupation_o4", .tag = 28},
    {.name = "add_on_wu_harm", .isHelpful = false, .inScript = "add_dmg_by_occupation_o1", .tag = 48},
    {.name = "add_on_hao_harm", .isHelpful = false, .inScript = "add_dmg_by_occupation_o2", .tag = 49},
    {.name = "add_on_an_harm", .isHelpful = false, .inScript = "add_dmg_by_occupation_o3", .tag = 50},

    // Immunities
    {.name = "sick_void", .tag = 17},
    {.name = "sub_attr_void", .tag = 18},
    {.name = "poison_void", .tag = 19},
    {.name = "cold_void", .tag = 20},
    {.name = "kill_void", .tag = 21},
    {.name = "seal_skill_void", .tag = 24},
};
// clang-format on

}  // namespace

// Gives the rows in table order. A caller that walks them meets "cold" and "de_poison" twice.
std::span<const Effect> Effect::all() { return effects; }

// Takes the first row with this name whose look is empty or the one asked for. With "cold" and
// "frozen" that is the frozen row; with "cold" alone, or with a look that no "cold" row has, it is
// the general one. If the general row stood first, it would match every time and hide the other.
// For an effect without special rows the look makes no difference.
const Effect* Effect::find(std::string_view name, std::string_view look) {
    const auto found = std::ranges::find_if(effects, [&](const Effect& effect) {
        return effect.name == name && (effect.look.empty() || effect.look == look);
    });
    // The pointer leads into the constant table, so it stays valid throughout the run and nobody
    // has to free it.
    return found == std::end(effects) ? nullptr : &*found;
}

}  // namespace rules
