/*
 * Changes hit points and energy, and decides who dies. Damage runs through reduceHpValue, which
 * lets "death_resist" step in before die marks the unit and puts it on combat.fallen. The Died
 * event waits until announceDeaths empties that list, so it has to be called once the blow or
 * skill is over. Heals are scaled by healingPercent and applied in gainHp.
 */
#include "Classes/Battle/Rules/Health.h"

#include "Classes/Battle/Rules/Buffs.h"
#include "Classes/Battle/Rules/Numbers.h"

namespace rules {
namespace {

// Can fall below zero: 100 + 20 - 150 = -30, and the heal then takes hit points away.
std::int64_t healingPercent(const Combat& combat, const Unit& unit) {
    const std::int64_t percent = 100 + unit.getAllBufValue("treat_addition") - unit.getAllBufValue("sick");
    if (percent != 100) combat.log(unit, " 治疗效果 ", percent, "%");
    return percent;
}

int gainHp(Combat& combat, Unit& unit, int amount) {
    // A heal that sickness has turned round never takes the last hit point.
    const std::int64_t healed = std::max<std::int64_t>(std::int64_t{unit.hp} + amount, std::min(unit.hp, 1));
    // With 5 hit points and an amount of -30, the line above picks max(-25, 1) = 1. A unit at 0
    // stays at 0 there, as the floor is min(0, 1).
    unit.hp = narrowed(std::min<std::int64_t>(healed, unit.hpMax));
    combat.log(unit, " 实际加血 ", amount, " 最终HP ", unit.hp);
    return amount;
}

void checkDeathResist(Combat& combat, Unit& unit) {
    // Returns before the roll, so a unit that survives or lacks the effect uses up no random
    // number.
    if (unit.hp > 0 || !unit.isAttrExist("death_resist")) return;
    // The gift hides the timed buffer.
    const std::int64_t chance = unit.isGiftAttrExist("death_resist") ? unit.getGiftAttr("death_resist")
                                                                     : unit.getAllBufValue("death_resist");
    const auto [number, isHit] = combat.random.roll(chance);
    combat.log("触发死亡抵抗 概率 ", chance, " 随机数 ", number);
    if (isHit) unit.hp = 1;
    combat.log(unit, isHit ? " 触发死亡抵抗 HP 置为" : " 未触发死亡抵抗 ", unit.hp);
    if (isHit) combat.showAtWork(unit, "death_resist", "意志");
}

void die(Combat& combat, Unit& unit) {
    // Damage beyond the last hit point is dropped, so the score worked out afterwards counts no
    // more than the unit had.
    unit.hp = 0;
    unit.isDead = true;
    clearBuffer(combat, unit);
    combat.log(unit, " 阵亡");
    // A unit can die, be revived and die again before deaths are announced; it is listed once all
    // the same.
    if (std::ranges::find(combat.fallen, &unit) == combat.fallen.end()) combat.fallen.push_back(&unit);
}

// The first enemy's score is a running total, not this hit's damage: 5000 at load and 4200 now
// tell 800.
void tellScore(Combat& combat, const Unit& victim) {
    if (victim.team != TeamType::Enemy) return;
    if (combat.kind.isDefend && victim.pos == 1) {
        const int hpAtLoad = victim.record["hp"].asInt32();
        const int damage = narrowed(std::int64_t{hpAtLoad} - victim.hp);
        combat.log(" mbaseHp = ", hpAtLoad, " mhp = ", victim.hp, " 差值 ", damage);
        combat.tell(Event::Kind::Score, victim).amount = damage;
    } else if (combat.pattern == Battle_Pattern::GuildVersus) {
        combat.tell(Event::Kind::Score, victim).amount = combat.teams.getEnemyLostHp();
    }
}

}  // namespace

int addHpValue(Combat& combat, Unit& unit, int amount) {
    // A heal can't raise the dead; that takes revive.
    if (unit.hp < 1) {
        combat.log(unit, " 当前HP", amount, " 非生命状态，加血失败");
        return 0;
    }
    return gainHp(combat, unit,
                  roundedUp(amount * (static_cast<double>(healingPercent(combat, unit)) / 100.0)));
}

int addBufHpValue(Combat& combat, Unit& unit, int amount) {
    return gainHp(combat, unit, percentOf(amount, healingPercent(combat, unit)));
}

void reduceHpValue(Combat& combat, Unit& unit, int damage) {
    // A friend can't be hurt: no loss, no death, no score.
    if (unit.isFriend) return;
    unit.hp = narrowed(std::int64_t{unit.hp} - damage);
    combat.log(unit, " 收到伤害HP ", damage, "还剩血量 ", unit.hp);
    checkDeathResist(combat, unit);
    if (unit.hp < 1) die(combat, unit);
    // Comes last because it reads the hit points that "death_resist" or die has settled.
    tellScore(combat, unit);
}

// Poison can't kill, so there is no death check. With 30 hit points and an amount of 50, one is
// left and 29 is returned.
int reducePoisionHp(Combat& combat, Unit& unit, int amount) {
    const int before = unit.hp;
    unit.hp = std::max(narrowed(std::int64_t{before} - amount), 1);
    const int lost = narrowed(std::int64_t{before} - unit.hp);
    combat.log(unit, " 受到中毒Buff 减少HP ", amount, " 实际减少HP ", lost, " 最终HP ", unit.hp);
    return lost;
}

// Leaves energy alone and doesn't take the unit off combat.fallen; announceDeaths sorts that out.
void revive(Combat& combat, Unit& unit) {
    unit.hp = unit.hpMax;
    unit.isDead = false;
    clearBuffer(combat, unit);
    combat.tell(Event::Kind::Revived, unit);
}

void announceDeaths(Combat& combat) {
    std::vector<Unit*> dead = std::exchange(combat.fallen, {});
    std::erase_if(dead, [](const Unit* unit) { return unit->isCanAction(); });
    for (const Unit* giver : dead) {
        combat.tell(Event::Kind::Died, *giver);
        for (Unit& unit : combat.teams.bothTeams()) {
            const Buffer* zombie = unit.getBufOfList("zombie");
            if (zombie && zombie->giver == giver->index) clearBuffer(combat, unit);
        }
    }
}

void addEnergyValue(Combat& combat, Unit& unit, int amount) {
    // The first gain of a step shuts out later ones: after 20 for attacking, the 5 for being hit
    // is lost.
    if (std::exchange(unit.hasGainedEnergy, true)) return;
    const std::int64_t before = unit.energy;
    unit.energy = narrowed(std::min<std::int64_t>(before + amount, unit.energyMax));
    combat.log(unit, " 增加能量 ", unit.energy - before, " 增加后能量 ", unit.energy);
    combat.tell(Event::Kind::Changed, unit);
}

void addFightEnergy(Combat& combat, Unit& unit, int amount) {
    if (!unit.isMonster() && !unit.isFriend && (unit.team == TeamType::Own || combat.kind.isDuel))
        addEnergyValue(combat, unit, amount);
}

// Doesn't reset hasGainedEnergy, so a unit that has gained in this step stays at zero until that
// flag is lowered.
void clearEnergy(Combat& combat, Unit& unit) {
    unit.energy = 0;
    unit.isCastBiSkill = false;
    combat.tell(Event::Kind::Changed, unit);
}

}  // namespace rules
