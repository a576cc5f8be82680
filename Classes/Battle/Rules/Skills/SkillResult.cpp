#include "Classes/Battle/Rules/Skills/SkillResult.h"

#include "Classes/Battle/Rules/Buffs.h"
#include "Classes/Battle/Rules/Health.h"
#include "Classes/Battle/Rules/Numbers.h"

namespace rules {
namespace {

// Effects that always land, and without a word.
// clang-format off
constexpr std::string_view plainEffects[] = {
    "attack", "defense", "evasion", "lucky", "velocity", "hp_max",
    "buf_add_hp", "treat_addition", "skip_def", "double_hit", "rebound", "death_resist",
    "add_atk_dmg", "sub_atk_dmg", "add_def_dmg", "sub_def_dmg",
    "antiFire", "antiWater", "antiWood", "antiLight", "antiDark",
    "reduce_fire_harm", "reduce_water_harm", "reduce_wood_harm", "reduce_light_harm", "reduce_dark_harm",
    "reduce_wu_harm", "reduce_hao_harm", "reduce_an_harm", "reduce_jun_harm",
    "add_on_wu_harm", "add_on_hao_harm", "add_on_an_harm",
    "sick_void", "sub_attr_void", "poison_void", "cold_void", "kill_void", "seal_skill_void",
};
// clang-format on

// Effects that an immunity may ward off. The first row that fits counts; one without a look fits all.
struct Ailment {
    std::string_view name, look, immunity, tipWhenWardedOff, logWhenWardedOff, tip;
};
constexpr std::string_view coldLog = " 武将具有免疫麻痹BUFF 无视麻痹效果";
constexpr std::string_view poisonLog = " 武将具有免疫中毒UFF 无视中毒效果";
constexpr std::string_view statLog = " 武将具有免疫降低属性BUFF";
constexpr Ailment ailments[] = {
    {"cold", "frozen", "cold_void", "免疫冰冻", coldLog, "冰冻"},
    {"cold", "", "cold_void", "免疫麻痹", coldLog, "麻痹"},
    {"de_poison", "burn", "poison_void", "免疫灼烧", poisonLog, "灼烧"},
    {"de_poison", "", "poison_void", "免疫中毒", poisonLog, "中毒"},
    {"seal_skill", "", "seal_skill_void", "免疫封技", " 武将具有免疫降低属性BUFF 封技 免疫", "封技"},
    {"sick", "", "sick_void", "免疫病痛", " 武将具有免疫病痛BUFF 无视病痛效果"},
    {"de_attack", "", "sub_attr_void", "免疫降低攻击", statLog},
    {"de_defense", "", "sub_attr_void", "免疫降低防御", statLog},
    {"de_evasion", "", "sub_attr_void", "免疫降低闪避", statLog},
    {"de_lucky", "", "sub_attr_void", "免疫降低幸运", statLog},
    {"de_velocity", "", "sub_attr_void", "免疫降低速度", statLog},
};
constexpr Ailment instantDeath{"kill", "", "kill_void", "免疫必死", " 具有免疫必死BUFF 无视必死效果"};

const Ailment* ailmentOf(std::string_view name, const JsonValue& record) {
    const auto found = std::ranges::find_if(ailments, [&](const Ailment& ailment) {
        return ailment.name == name && (ailment.look.empty() || ailment.look == record["effect"].textView());
    });
    return found == std::end(ailments) ? nullptr : found;
}

bool wardsOff(Combat& combat, const Unit& unit, const Ailment& ailment) {
    if (!resists(combat, unit, ailment.immunity)) return false;
    combat.log(unit, ailment.logWhenWardedOff);
    combat.showTip(unit, ailment.tipWhenWardedOff);
    return true;
}

void afflict(Combat& combat, Unit& unit, const Ailment& ailment, const JsonValue& record) {
    if (wardsOff(combat, unit, ailment)) return;
    if (!ailment.tip.empty()) combat.showTip(unit, ailment.tip);
    addSkillBuf(combat, unit, ailment.name, record);
}

void healBySkill(Combat& combat, Unit& unit, const JsonValue& heal) {
    const bool isStolen = heal["type"].textView() == "vampire";
    const int amount = (isStolen ? heal["value"] : heal).asInt32();
    const int before = unit.hp;
    const int gained = addHpValue(combat, unit, amount);
    combat.log(unit, isStolen ? "受到技能吸血效果 ->" : "受到技能加血 ->", "当前HP ", before, " 增加HP ",
               amount, " 实际增加HP ", gained, " 增加后HP", unit.hp);
    if (!unit.isDead)
        combat.tell(isStolen ? Event::Kind::LifeStolen : Event::Kind::Healed, unit).amount = gained;
}

void raiseAsZombie(Combat& combat, const Caster& caster, Unit& unit, const JsonValue& record) {
    const bool couldAct = unit.isCanAction();
    addSkillBuf(combat, unit, "zombie", record, caster.unit ? caster.unit->index : nobody);
    combat.log(unit, " 诈尸");
    if (!couldAct && unit.isCanAction()) combat.tell(Event::Kind::Raised, unit);
}

void applyEffect(Combat& combat, const Caster& caster, Unit& unit, std::string_view name,
                 const JsonValue& value) {
    if (name == "add_hp") {
        healBySkill(combat, unit, value);
    } else if (name == "add_energy") {
        combat.log(unit, "受到技能增加能量 ", value["value"].asInt32());
        addEnergyValue(combat, unit, value["value"].asInt32());
    } else if (name == "set_attr") {
        for (const auto& [stat, amount] : value.members()) setAttr2(combat, unit, stat, amount.asInt32());
    } else if (name == "hit_times") {
        combat.tell(Event::Kind::HitTimes, unit).amount = scriptInt(value);
    } else if (name == "pure") {
        cleanDeBuf(combat, unit);
    } else if (name == "zombie") {
        raiseAsZombie(combat, caster, unit, value);
    } else if (name == "god") {
        addSkillBuf(combat, unit, name, value);
        combat.showTip(unit, "无敌");
    } else if (const Ailment* ailment = ailmentOf(name, value)) {
        afflict(combat, unit, *ailment, value);
    } else if (std::ranges::find(plainEffects, name) != std::end(plainEffects)) {
        addSkillBuf(combat, unit, name, value);
    }
}

// Being invincible doesn't help; resisting death does.
void killAtOnce(Combat& combat, Unit& unit) {
    if (unit.isDead || wardsOff(combat, unit, instantDeath)) return;
    combat.log(unit, " 被技能必杀");
    const int damage = unit.hp;
    reduceHpValue(combat, unit, damage);
    combat.tell(Event::Kind::Killed, unit).amount = damage;
}

}  // namespace

void dealSkillResult(Combat& combat, const Caster& caster, Unit& unit, const JsonValue& entry) {
    if (entry["revive"]["value"].asInt32() > 0) revive(combat, unit);
    for (const auto& [name, value] : entry.members()) applyEffect(combat, caster, unit, name, value);
    if (scriptInt(entry["kill"]["value"]) > 0) killAtOnce(combat, unit);
    if (entry.has("skill_dmg")) dealSkillDamage(combat, caster, unit, entry["skill_dmg"].asInt32());
}

}  // namespace rules
