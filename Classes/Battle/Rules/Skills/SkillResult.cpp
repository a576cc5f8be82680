/*
 * Carries out what a skill does to one unit, from an entry that SkillResponse has built.
 * dealSkillResult sets the order, and applyEffect sends each named effect to its own handling or,
 * by way of the effect table, to land. The changes are told as events to the combat, where the
 * caster of the skill collects them.
 */
#include "Classes/Battle/Rules/Skills/SkillResult.h"

#include "Classes/Battle/Rules/Buffs.h"
#include "Classes/Battle/Rules/Effect.h"
#include "Classes/Battle/Rules/Health.h"
#include "Classes/Battle/Rules/Numbers.h"
#include "engine/core/Log.h"

namespace rules {
namespace {

constexpr Effect::Ward againstDeath{"kill_void", "免疫必死", " 具有免疫必死BUFF 无视必死效果"};
// What dealSkillResult gives a time of its own.
constexpr std::string_view dealtApart[] = {"revive", "kill", "skill_dmg"};

// True means that the effect must not happen; the log and the tip are done by then. An effect
// without a named immunity can't be warded off.
bool wardsOff(Combat& combat, const Unit& unit, const Effect::Ward& ward) {
    if (ward.immunity.empty() || !resists(combat, unit, ward.immunity)) return false;
    combat.log(unit, ward.log);
    combat.showTip(unit, ward.tip);
    return true;
}

// What harms is told before it shows, what helps after that.
void land(Combat& combat, Unit& unit, const Effect& effect, const JsonValue& record) {
    // Comes first, so that a resisted effect leaves neither its tip nor a buff.
    if (wardsOff(combat, unit, effect.ward)) return;
    if (!effect.isHelpful && !effect.tip.empty()) combat.showTip(unit, effect.tip);
    addSkillBuf(combat, unit, effect.name, record);
    if (effect.isHelpful && !effect.tip.empty()) combat.showTip(unit, effect.tip);
}

void healBySkill(Combat& combat, Unit& unit, const JsonValue& heal) {
    const bool isStolen = heal["type"].textView() == "vampire";
    // A direct heal is a bare number, a stolen one an object with the number under "value".
    const int amount = (isStolen ? heal["value"] : heal).asInt32();
    const int before = unit.hp;
    const int gained = addHpValue(combat, unit, amount);
    combat.log(unit, isStolen ? "受到技能吸血效果 ->" : "受到技能加血 ->", "当前HP ", before, " 增加HP ",
               amount, " 实际增加HP ", gained, " 增加后HP", unit.hp);
    // The event carries what was really gained, which may be less than the amount. A unit that is
    // dead gets no event.
    if (!unit.isDead)
        combat.tell(isStolen ? Event::Kind::LifeStolen : Event::Kind::Healed, unit).amount = gained;
}

void raiseAsZombie(Combat& combat, const Caster& caster, Unit& unit, const JsonValue& record) {
    // Read before the buff is added: Raised is told only when the buff is what lets the unit act
    // again, so not for a living unit that could act anyway.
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
        // Acts at its place in the order of names: effects of the same entry that sort after
        // "pure" land afterwards and are not touched by it.
        cleanDeBuf(combat, unit);
    } else if (name == "zombie") {
        raiseAsZombie(combat, caster, unit, value);
    } else if (const Effect* effect = Effect::find(name, value["effect"].textView())) {
        // The record's own "effect" text takes part in the search, beside the name.
        land(combat, unit, *effect, value);
    } else if (std::ranges::find(dealtApart, name) == std::end(dealtApart)) {
        // Reached by names that are neither in the table nor dealt with by dealSkillResult itself.
        logWarning("No effect is called %s", std::string(name).c_str());
    }
}

// Being invincible doesn't help; resisting death does.
void killAtOnce(Combat& combat, Unit& unit) {
    if (unit.isDead || wardsOff(combat, unit, againstDeath)) return;
    combat.log(unit, " 被技能必杀");
    // Kept before the hit points go, since the event needs the amount afterwards.
    const int damage = unit.hp;
    reduceHpValue(combat, unit, damage);
    combat.tell(Event::Kind::Killed, unit).amount = damage;
}

}  // namespace

void dealSkillResult(Combat& combat, const Caster& caster, Unit& unit, const JsonValue& entry) {
    // Ahead of the effects, because a heal in the same entry is told only for a unit that isn't
    // dead.
    if (entry["revive"]["value"].asInt32() > 0) revive(combat, unit);
    for (const auto& [name, value] : entry.members()) applyEffect(combat, caster, unit, name, value);
    // After the effects, so a heal of the same entry is lost as well: with 50 hit points and 30
    // gained, Killed carries 80.
    if (scriptInt(entry["kill"]["value"]) > 0) killAtOnce(combat, unit);
    // Asks for presence, not for an amount: damage of 0 is passed on too.
    if (entry.has("skill_dmg")) dealSkillDamage(combat, caster, unit, entry["skill_dmg"].asInt32());
}

}  // namespace rules
