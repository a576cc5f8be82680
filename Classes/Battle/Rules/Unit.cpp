/*
 * Turns the records of units and spirits into fighters, and works out what follows from their
 * present values and buffs. Fighter reads what both share and starts dumpAtLoad, which the Spirit
 * and Unit constructors complete. Stats are summed anew at each call from base value, buffers,
 * gifts and passives, so a changed buffer needs no update elsewhere. state() and getInfoToJson()
 * hand the results on, one as a UnitState, the other as a document for the script.
 */
#include "Classes/Battle/Rules/Unit.h"

#include "Classes/Battle/Rules/Numbers.h"

namespace rules {
namespace {

constexpr int powerNeverReached = 9'999'990;

// By Stat.
constexpr struct {
    // The rows must keep the order of Stat, which is their index. The value under `debuff` is
    // added like the other, so it lowers a stat only when it is negative.
    std::string_view name, debuff;
} statNames[statCount] = {
    {"attack", "de_attack"}, {"defense", "de_defense"}, {"velocity", "de_velocity"},
    {"lucky", "de_lucky"},   {"evasion", "de_evasion"},
};

}  // namespace

Fighter::Fighter(TeamType side, int position, const JsonValue& values, SkillSet::Owner owner)
    : team(side),
      pos(position),
      record(values),
      sid(values["sid"].asText()),
      style(values["stype"].asInt32()),
      occupation(values["occupation"].asInt32()),
      skills(values["skills"], owner),
      dumpAtLoad(JsonValue::object({{"skills", values["skills"]}})) {
    for (int stat = 0; stat < statCount; ++stat) stats[stat] = values[statNames[stat].name].asInt32();
    for (const char* name : {"level", "exp", "status", "hp", "attack", "defense", "lucky", "stype",
                             "velocity", "occupation", "evasion", "skill_size", "hp_max", "energy"})
        dumpAtLoad.set(name, values[name].asInt32());
}

// A "power" below 1 is replaced by powerNeverReached. Kept as 0, it would make a spirit ready
// without gathering anything, since isSpiritReady() asks for power >= fullPower.
Spirit::Spirit(TeamType side, int position, const JsonValue& values)
    : Fighter(side, position, values, SkillSet::Owner::Spirit),
      power(values["now_power"].asInt32()),
      fullPower(values["power"].asInt32() < 1 ? powerNeverReached : values["power"].asInt32()) {
    // Scripts know a spirit by its empty type.
    dumpAtLoad.set("sid", "");
    dumpAtLoad.set("nature", values["nature"].asInt32());
}

Unit::Unit(TeamType side, int position, const JsonValue& values)
    : Fighter(side, position, values, SkillSet::Owner::Unit),
      onlyKey(values["id"].isNull() ? "000" : values["id"].asText()),
      fightTimes(values["fight_times"].asInt32()),
      hp(values["hp"].asInt32()),
      hpMax(values["hp_max"].asInt32()),
      energy(values["energy"].asInt32()),
      energyMax(values["skill_size"].asInt32()),
      isDead(hp <= 0) {
    dumpAtLoad.set("onlyId", onlyKey);
    dumpAtLoad.set("sid", sid);
    if (values["spirit"].isObject() && !values["spirit"].empty())
        spirit.emplace(side, position, values["spirit"]);
}

// `skillStatus` looks at the ultimate and the energy alone. Silence has its own field, so a
// silenced unit can be Ready here while isCastSkill() says no.
UnitState Unit::state() const {
    const SkillStatus whenFull = isCastBiSkill ? SkillStatus::Ordered : SkillStatus::Ready;
    return {
        .hp = std::max(hp, 0),
        .hpMax = hpMax,
        .energy = energy,
        .energyMax = energyMax,
        .isDead = isDead,
        .isZombie = isDead && isCanAction(),
        .isSilenced = isSilenced(),
        .skillStatus = getCastableUltimate() && isEnergyFull() ? whenFull : SkillStatus::NotReady,
        .spiritPower = spirit ? spirit->power : 0,
        .spiritPowerMax = spirit ? spirit->fullPower : 0,
        .isSpiritReady = isSpiritReady(),
    };
}

bool Unit::isCastSkill() const {
    return isEnergyFull() && getCastableUltimate() && isCanAction() && !isSilenced();
}

double Unit::getHpPercent() const {
    // Multiplied in 64 bits, for 30,000,000 hp times 100 is more than an int holds.
    return hpMax < 1 ? 0 : static_cast<float>(std::int64_t{hp} * 100) / static_cast<float>(hpMax);
}

int Unit::getStat(Stat stat) const {
    const auto [name, debuff] = statNames[stat];
    // Base 200, a gift of 30, a timed 50 and a debuff of -300 make -20, which is returned as 0.
    // Passives depend on the hp percent, so a stat may change when only hp does.
    std::int64_t total = stats[stat] + getAllBufValue(name) + getAllBufValue(debuff);
    for (const PassvieBuffer& passive : passives)
        if (passive.name == name) total += passive.getValue(getHpPercent());
    return std::max(narrowed(total), 0);
}

bool Unit::isGiftAttrExist(std::string_view name) const {
    return std::ranges::find(giftAttrs, name, &Buffer::name) != giftAttrs.end();
}

const Buffer* Unit::getBufOfList(std::string_view name) const {
    const auto found = std::ranges::find(buffers, name, &Buffer::name);
    return found == buffers.end() ? nullptr : &*found;
}

std::int64_t Unit::getGiftAttr(std::string_view name) const {
    std::int64_t sum = 0;
    for (const Buffer& gift : giftAttrs)
        if (gift.name == name) sum += gift.value;
    return sum;
}

std::int64_t Unit::getAllBufValue(std::string_view name) const {
    // Gifts of one name add up; of the timed buffers only the first match counts.
    const Buffer* timed = getBufOfList(name);
    return getGiftAttr(name) + (timed ? timed->value : 0);
}

std::string_view Unit::getRoundSkill(int round) const {
    const auto found = skillRecord.find(round);
    return found == skillRecord.end() ? std::string_view() : found->second;
}

JsonValue Unit::getInfoToJson() const {
    JsonValue dump = getDefaultToJson();
    // Through getHp(), so the script sees -1 for a unit with "zombie", whatever its hp.
    dump.set("hp", getHp());
    dump.set("energy", energy);
    for (int stat = 0; stat < statCount; ++stat) dump.set(statNames[stat].name, getStat(Stat(stat)));
    return dump;
}

JsonValue Unit::getDefaultToJson() const {
    JsonValue dump = dumpAtLoad;
    if (dump["hp_max"].asInt32() != hpMax) dump.set("hp_max", hpMax);
    return dump;
}

}  // namespace rules
