/*
 * Works out what a blow, a cure or a skill does to its target, changes the hit points through
 * Health and tells the events. An attack passes the block test, then defense, element, critical
 * hit and percent buffs in this order; a blow may also be dodged before defense counts. Rolls draw
 * from the wave's one random list, so adding, dropping or moving a roll changes the numbers that
 * later rolls get. Events are told after the change, since tell notes the unit's state.
 */
#include "Classes/Battle/Rules/Damage.h"

#include "Classes/Battle/Rules/Health.h"
#include "Classes/Battle/Rules/Numbers.h"

namespace rules {
namespace {

constexpr float advantageRate = 1.25f;
constexpr float disadvantageRate = 0.75f;
constexpr float criticalRate = 1.5f;
constexpr double cureRatio = 0.3;
constexpr double leastShareOfAttack = 0.1;
// 30 points of luck give 30 * 50 = 1500 out of 10000, or 15%. The 64-bit type keeps the products
// with a stat from overflowing.
constexpr std::int64_t chancePerPoint = 50;  // Of luck and evasion, out of 10000.

// The values are compared with Fighter::style, so the gap between Wood, 3, and Light, 6, has to
// stay.
enum Style { Fire = 1, Water, Wood, Light = 6, Dark };

// The effects that a defender may have against an attacker's element or career.
struct Nature {
    int style, restrains;
    std::string_view name, immunity, reduction, tipWhenImmune;
};
// Fire, Wood and Water restrain one another in a ring, while Light and Dark restrain each other
// both ways.
constexpr Nature natures[] = {
    {Fire, Wood, "火", "antiFire", "reduce_fire_harm", "火属性攻击无效"},
    {Water, Fire, "水", "antiWater", "reduce_water_harm", "水属性攻击无效"},
    {Wood, Water, "木", "antiWood", "reduce_wood_harm", "木属性攻击无效"},
    {Light, Dark, "光", "antiLight", "reduce_light_harm", "光属性攻击无效"},
    {Dark, Light, "暗", "antiDark", "reduce_dark_harm", "暗属性攻击无效"},
};
struct Career {
    int occupation;
    std::string_view name, reduction, increase;
};
constexpr Career careers[] = {
    {1, "武职业", "reduce_wu_harm", "add_on_wu_harm"},
    {2, "豪职业", "reduce_hao_harm", "add_on_hao_harm"},
    {3, "安职业", "reduce_an_harm", "add_on_an_harm"},
    {4, "军职业", "reduce_jun_harm", ""},
};

// Null for a style without a row. Such a fighter restrains nobody and meets no elemental immunity
// or reduction.
const Nature* natureOf(const Fighter& fighter) {
    const auto found = std::ranges::find(natures, fighter.style, &Nature::style);
    return found == std::end(natures) ? nullptr : found;
}

bool restrains(const Fighter& source, const Fighter& target) {
    return natureOf(source) && natureOf(source)->restrains == target.style;
}

struct Hit {
    int damage;
    bool isCritical = false;
};

// A blow, a skill and a cure draw for luck alike, and differ in what they write and tell.
struct Wording {
    // Whether the chance is written to the log before the number drawn.
    bool namesChance;
    const char *draw, *whenCritical;
    Event::Kind whenImmune = Event::Kind::Blocked;
};
constexpr Wording ofBlow{true, " 随机数 ", " -> 触发暴击！ ", Event::Kind::Immune};
constexpr Wording ofSkill{false, "暴击 随机数 ", " -> 触发暴击！ "};
constexpr Wording ofCure{false, "\n治疗暴击 随机数 ", "触发治疗 暴击"};

// Tells why, when nothing of this caster reaches the defender.
bool isBlocked(Combat& combat, const Caster& caster, const Unit& defender, const Wording& wording) {
    // Comes before the element, so a defender with both protections tells one event, not two.
    if (defender.isAttrExist("god")) {
        combat.log("武将", defender, " 触发无敌状态");
        combat.tell(Event::Kind::Blocked, defender).text = "无敌";
        return true;
    }
    // A spirit's element counts like a unit's. The team as a whole has none, so "god" alone can
    // stop it.
    const Nature* nature = caster.fighter() ? natureOf(*caster.fighter()) : nullptr;
    if (!nature || !defender.isAttrExist(nature->immunity)) return false;
    combat.log(" 受击武将具有 ", nature->name, " 属性攻击免疫 触发免疫,攻击无效");
    combat.tell(wording.whenImmune, defender).text = nature->tipWhenImmune;
    return true;
}

bool isDodged(Combat& combat, const Unit& defender) {
    const int evasion = defender.getStat(Evasion);
    // The roll is for the hit, not for the dodge: evasion 20 leaves 10000 - 50 * 20 = 9000 out of
    // 10000.
    const auto [number, isHit] = combat.random.roll(10000 - chancePerPoint * evasion);
    combat.log(" 受击武将 ", defender, " 闪避值 ", evasion, "\n闪避 随机数 ", number,
               isHit ? "" : " -> 被闪避了！");
    if (!isHit) combat.tell(Event::Kind::Dodged, defender).text = "闪避";
    return !isHit;
}

// Piercing works for blows alone; dealSkillDamage takes the defense as it is. With defense 200 and
// a "skip_def" of 30, percentOf(200, 70) leaves 140.
int defenseAgainstBlow(Combat& combat, const Unit& attacker, const Unit& defender) {
    const int defense = defender.getStat(Defense);
    if (!attacker.isAttrExist("skip_def")) return defense;
    const std::int64_t pierce = attacker.getAllBufValue("skip_def");
    const int pierced = percentOf(defense, 100 - pierce);
    combat.showTip(defender, "破甲");
    combat.log(attacker, " 有 无视防御BUF,无视目标防御 降低对方防御力", pierce, "% 从 ", defense, " 到 ",
               pierced);
    return pierced;
}

// At least a tenth of the attack gets through. Attack 100 against defense 40 gives 60; against 95
// it gives 10, not 5. The difference is taken in 64 bits and narrowed afterwards, so extreme stats
// don't wrap round. An attack of 0 can still give 0 here; withBuffs raises that to 1 later.
int lessDefense(int attack, int defense) {
    return std::max(narrowed(std::int64_t{std::max(attack, 0)} - defense),
                    roundedUp(attack * leastShareOfAttack));
}

int withRestraint(Combat& combat, const Fighter& attacker, const Unit& defender, int damage) {
    // The attacker's advantage is asked first. Between Light and Dark both tests would hold, so
    // each strikes the other at 1.25.
    if (restrains(attacker, defender)) {
        combat.log(" -> 属性克制 ");
        return scaled(damage, advantageRate);
    }
    if (restrains(defender, attacker)) {
        combat.log(" ->属性被克制 ");
        return scaled(damage, disadvantageRate);
    }
    return damage;
}

// Luck 40 gives a chance of 2000 out of 10000, and a hit turns 100 into 150. The number is drawn
// whatever the luck, and what comes back is the full amount, not the bonus.
Hit withCritical(Combat& combat, int luck, int amount, const Wording& wording) {
    const auto [number, isHit] = combat.random.roll(chancePerPoint * luck);
    const char* outcome = isHit ? wording.whenCritical : "";
    if (wording.namesChance)
        combat.log("暴击参数 = ", chancePerPoint * luck, wording.draw, number, outcome);
    else
        combat.log(wording.draw, number, outcome);
    return {isHit ? scaled(amount, criticalRate) : amount, isHit};
}

// The effects add up in points and don't multiply: "add_atk_dmg" 20 and "sub_def_dmg" 30 give 100
// + 20 - 30 = 90. The sum may fall to zero or below; withBuffs deals with that.
std::int64_t damagePercent(Combat& combat, const Caster& caster, const Unit& defender) {
    // Reads one effect and logs it unless its value is 0. The sign is left to the line that calls
    // it.
    const auto term = [&](const Unit& owner, std::string_view effect, const auto&... words) {
        const std::int64_t value = owner.getAllBufValue(effect);
        if (value != 0) combat.log(owner, words..., value, "%");
        return value;
    };
    std::int64_t percent = 100;
    // A spirit or the team has no buffs of its own, so just the defender's count.
    if (caster.unit) {
        percent += term(*caster.unit, "add_atk_dmg", " 强攻BUFF 增加输出伤害");
        percent -= term(*caster.unit, "sub_atk_dmg", " 弱攻BUFF 减少输出伤害");
    }
    percent += term(defender, "add_def_dmg", " 虚弱BUFF 增加受到的伤害");
    percent -= term(defender, "sub_def_dmg", " 强壮BUFF 减少受到的伤害");
    if (!caster.fighter()) return percent;

    if (const Nature* nature = natureOf(*caster.fighter()))
        percent -= term(defender, nature->reduction, " 具有减少 ", nature->name, "属性 发出的伤害");
    for (const Career& career : careers) {
        if (career.occupation != caster.fighter()->occupation) continue;
        percent -= term(defender, career.reduction, " 具有减少 ", career.name, " 发出的伤害");
        percent += term(defender, career.increase, " 具有增加 ", career.name, " 发出的伤害");
    }
    return percent;
}

int withBuffs(Combat& combat, const Caster& caster, const Unit& defender, int damage) {
    combat.log("计算前伤害 ", damage);
    // The percentage is narrowed to an int first, so the product of the two always fits into 64
    // bits.
    const std::int64_t product = std::int64_t{damage} * narrowed(damagePercent(combat, caster, defender));
    // 150 at 90% gives 13500 / 100 = 135. At -20% it would be -30, which the lines below turn into
    // 1: an attack that lands costs at least one hit point.
    const int changed = roundedUp(static_cast<double>(product) / 100.0);
    if (changed <= 0) combat.log("受到伤害为负值 强制为掉1 HP ");
    combat.log("最终受到伤害 ", std::max(changed, 1));
    return std::max(changed, 1);
}

// The way from attack to damage. A team as a whole has no element and no luck.
Hit workOutHit(Combat& combat, const Caster& caster, const Unit& defender, int afterDefense,
               const Wording& wording) {
    Hit hit{afterDefense};
    // Without a fighter, damage goes from defense straight to the buffs, and the hit stays
    // uncritical.
    if (caster.fighter()) {
        // A fighter that is no unit is a spirit, so the pointer is set here.
        const int luck = caster.unit ? caster.unit->getStat(Lucky) : caster.spirit->stats[Lucky];
        // Raised to 1 beforehand, so that the rates don't work on zero or a negative amount.
        const int restrained = withRestraint(combat, *caster.fighter(), defender, std::max(afterDefense, 1));
        hit = withCritical(combat, luck, restrained, wording);
    }
    hit.damage = withBuffs(combat, caster, defender, hit.damage);
    return hit;
}

// Only for the eye: against bosses the player's side is shown other rates than those that count.
float shownRate(const Combat& combat, const Fighter& attacker, const Unit& defender) {
    const bool isBossRate = combat.kind.showsBossRates && attacker.team == TeamType::Own;
    if (restrains(attacker, defender)) return advantageRate;
    if (restrains(defender, attacker)) return isBossRate ? 0.35f : disadvantageRate;
    // Zero means that there is no rate, and tellHit then shows the damage itself.
    if (!isBossRate) return 0;
    return attacker.style == Light || attacker.style == Dark ? 0.75f : 0.5f;
}

void tellHit(Combat& combat, Event::Kind kind, const Caster& caster, const Unit& defender, Hit hit) {
    Event& event = combat.tell(kind, defender);
    event.amount = hit.damage;
    event.isCritical = hit.isCritical;
    event.rate = caster.fighter() ? shownRate(combat, *caster.fighter(), defender) : 0;
    // Dividing takes the rate out again: 125 damage at 1.25 is shown as 100. The event's amount
    // keeps the real damage.
    event.shown = event.rate > 0 ? roundedUp(static_cast<float>(hit.damage) / event.rate) : hit.damage;
    if (caster.unit) event.source = caster.unit->index;
}

// The share is taken from the final damage, so 40 at 25% returns 10. It goes straight to
// reduceHpValue, past defense, elements and buffs, and can't bounce a second time. The attacker
// may die of it and then joins combat.fallen.
void rebound(Combat& combat, Unit& attacker, const Unit& defender, int damage) {
    // A defender killed by the hit returns nothing.
    if (defender.isDead || attacker.isDead || !defender.isAttrExist("rebound")) return;
    const std::int64_t percent = defender.getAllBufValue("rebound");
    combat.log("触发 ", defender, " 反弹", percent, "% 技能伤害");
    combat.showAtWork(defender, "rebound", "反弹");
    // The flare has been told by now: the rebound is seen to work even where "god" swallows it.
    if (attacker.isAttrExist("god")) {
        combat.log("触发 ", attacker, "无敌效果！");
        combat.tell(Event::Kind::Blocked, attacker).text = "无敌";
        return;
    }
    const int returned = percentOf(damage, percent);
    reduceHpValue(combat, attacker, returned);
    combat.tell(Event::Kind::ReboundStruck, attacker).amount = returned;
}

}  // namespace

// The order decides who gains energy. The attacker gains it before anything can stop the blow, a
// blocked defender still gains, and one that dodged doesn't.
std::optional<int> heroAttackHero(Combat& combat, Unit& attacker, Unit& defender) {
    const Caster caster{.team = attacker.team, .unit = &attacker};
    const int attack = attacker.getStat(Attack);
    combat.log(attacker, " 攻击力:", attack, " 对 ", defender, " 防御力:", defender.getStat(Defense),
               " 发动 普通攻击 ");
    addFightEnergy(combat, attacker, attackEnergy);
    if (isBlocked(combat, caster, defender, ofBlow)) {
        addFightEnergy(combat, defender, defenseEnergy);
        return std::nullopt;
    }
    if (isDodged(combat, defender)) return std::nullopt;

    const int afterDefense = lessDefense(attack, defenseAgainstBlow(combat, attacker, defender));
    const Hit hit = workOutHit(combat, caster, defender, afterDefense, ofBlow);
    reduceHpValue(combat, defender, hit.damage);
    tellHit(combat, Event::Kind::Struck, caster, defender, hit);
    // reduceHpValue may have killed the defender, and the dead gain nothing.
    if (!defender.isDead) addFightEnergy(combat, defender, defenseEnergy);
    rebound(combat, attacker, defender, hit.damage);
    return hit.damage;
}

// Attack 200 heals roundedUp(200 * 0.3) = 60, or 90 when critical. The target's own healing
// effects come after that, in addHpValue.
void heroCureHero(Combat& combat, Unit& healer, Unit& target) {
    combat.log(healer, " 对 ", target, " 发动治疗 ");
    addFightEnergy(combat, healer, attackEnergy);
    const auto [amount, isCritical] =
        withCritical(combat, healer.getStat(Lucky), roundedUp(healer.getStat(Attack) * cureRatio), ofCure);
    combat.log("治疗加血 ", amount);
    const int gained = addHpValue(combat, target, amount);
    Event& event = combat.tell(Event::Kind::Healed, target);
    // Takes the returned value, not the amount above: it includes the target's healing percentage
    // and is 0 for a target without hit points.
    event.amount = gained;
    event.isCritical = isCritical;
}

// Unlike a blow, a skill can't be dodged, gives its caster no energy here, and leaves a blocked
// defender without any.
void dealSkillDamage(Combat& combat, const Caster& caster, Unit& defender, int amount) {
    // One skill may strike a unit several times, so a defender that has died meanwhile is passed
    // over without an event.
    if (defender.isDead || isBlocked(combat, caster, defender, ofSkill)) return;
    if (caster.unit) combat.log(*caster.unit, " 对 ", defender, " 发动技能攻击 ");
    if (caster.spirit) combat.log(*caster.spirit, " 对 ", defender, " 发动技能攻击 ");
    const Hit hit =
        workOutHit(combat, caster, defender, lessDefense(amount, defender.getStat(Defense)), ofSkill);
    reduceHpValue(combat, defender, hit.damage);
    tellHit(combat, Event::Kind::SkillStruck, caster, defender, hit);
    if (!defender.isDead) addFightEnergy(combat, defender, skillHitEnergy);
    // A spirit or the team has no hit points to strike back at.
    if (caster.unit) rebound(combat, *caster.unit, defender, hit.damage);
}

}  // namespace rules
