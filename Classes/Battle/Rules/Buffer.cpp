#include "Classes/Battle/Rules/Buffer.h"

#include "Classes/Battle/Rules/Numbers.h"

namespace rules {
namespace {

constexpr int endlessRounds = 9'999'999;
constexpr int sharedTag = 999;
constexpr int whileHealthIsLow = 1;

// An effect's tag is its place in this list.
// clang-format off
constexpr std::string_view namesByTag[] = {
    "", "god", "", "antiFire", "antiWater", "antiWood", "evasion", "attack", "set_attr", "debuff",
    "lucky", "velocity", "defense", "skip_def", "buf_add_hp", "treat_addition", "death_resist", "sick_void",
    "sub_attr_void", "poison_void",
    "cold_void", "kill_void", "double_hit", "rebound", "seal_skill_void", "reduce_wu_harm", "reduce_hao_harm",
    "reduce_an_harm", "reduce_jun_harm", "reduce_fire_harm",
    "reduce_water_harm", "reduce_wood_harm", "hp_max", "add_atk_dmg", "sub_atk_dmg", "add_def_dmg", "sub_def_dmg",
    "de_attack", "de_defense", "de_velocity",
    "de_lucky", "de_poison", "de_evasion", "sick", "seal_skill", "kill", "poison", "pure", "add_on_wu_harm",
    "add_on_hao_harm",
    "add_on_an_harm",
};
// clang-format on

}  // namespace

Buffer Buffer::createBuffer(std::string_view name, const JsonValue& record) {
    const int rounds = scriptInt(record["round"]);
    return {
        .name = std::string(name),
        .effectType = record["effect"].isNull() ? std::string(name) : record["effect"].asText(),
        .value = scriptInt(record["value"]),
        .round = rounds < 1 ? endlessRounds : rounds,
        .isHelpful = record["helpful"].asInt32() == 1,
    };
}

int Buffer::getBufTag() const {
    const auto found = std::ranges::find(namesByTag, name);
    return found == std::end(namesByTag) ? sharedTag : static_cast<int>(found - std::begin(namesByTag));
}

PassvieBuffer PassvieBuffer::createBuf(std::string_view name, const JsonValue& record) {
    return {
        .name = std::string(name),
        .value = scriptInt(record["value"]),
        .passiveType = scriptInt(record["condition_type"]),
        .passiveValue = scriptInt(record["condition_val"]),
    };
}

int PassvieBuffer::getValue(double hpPercent) const {
    return passiveType == whileHealthIsLow && passiveValue >= roundedUp(hpPercent) ? value : 0;
}

}  // namespace rules
