/*
 * Works out in advance what an action would bring: experience, fee and levels of strengthening,
 * the gain of awakening, prices and potential. For an owned hero the methods fetch its record and
 * the row of its type and hand them to heroRules for the arithmetic; feedingOf and awakeningOf
 * combine several such results. Others add up the bonuses of equipment and spirit, rank the
 * materials for awakening, or gather the stats for MSkill's descriptions. No state is kept here,
 * so a result holds only until the roster changes.
 */
#include "Classes/Modules/Heroes/Character/Model/HeroFormulas.h"

#include <algorithm>
#include <tuple>

#include "Classes/Modules/Heroes/Character/Model/HeroRules.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Heroes/Skill/MSkill.h"
#include "Classes/Modules/Items/Equip/MEquip.h"

namespace {

// Hp, attack and defense are taken at the type's highest level, the other three as the type has
// them, for they have no growth. The order of the values has to match skillStatsOfKey.
SkillStats topStatsOfId(std::string_view id) {
    return {HeroFormulas::hpMaxOfId(id),    HeroFormulas::attMaxOfId(id), HeroFormulas::defenseMaxOfId(id),
            HeroFormulas::velocityOfId(id), HeroFormulas::luckyOfId(id),  HeroFormulas::evasionOfId(id)};
}

}  // namespace

int HeroFormulas::maxFormulaOfId(Id id, int base, int growth) {
    return heroRules::topValue(heroOfId(id), base, growth);
}

int HeroFormulas::propOfKey(Key key, int prop) {
    // Stands in the order of Prop, whose values index it; a prop outside 0 to 4 is stopped before
    // the lookup and gives 0.
    constexpr const char* names[] = {"hp", "attack", "defense", "velocity", "lucky"};
    return prop >= 0 && prop < PropCount ? recordOf(key)[names[prop]].asInt() : 0;
}

int HeroFormulas::growthOfKey(Key key, Prop prop) {
    // The prop is used as an index without a check, so it must be one of GrowingProps.
    return rowOf(key)[heroRules::growingValues[prop].growth].asInt();
}

int HeroFormulas::extraOfKey(Key key, Prop prop) {
    return recordOf(key)[heroRules::growingValues[prop].potential].asInt();
}

int HeroFormulas::extraMaxOfKey(Key key, Prop prop) {
    return heroRules::potentialCap(rowOf(key), recordOf(key), heroRules::growingValues[prop]);
}

bool HeroFormulas::isPotentialFullOfKey(Key key) {
    return heroRules::isPotentialFull(rowOf(key), recordOf(key));
}

bool HeroFormulas::isPotentialNoneOfKey(Key key) {
    return extraHpOfKey(key) == 0 && extraAttOfKey(key) == 0 && extraDefOfKey(key) == 0;
}

int HeroFormulas::bloodNumOfKey(Key key) { return heroRules::beadsToEraseAll(recordOf(key)); }

int HeroFormulas::potentialNumOfKey(Key key) { return heroRules::potionsOfOneUse(recordOf(key)); }

int HeroFormulas::equipPropOf(int prop) {
    constexpr int ofEquipment[] = {MEquip::Hp, MEquip::Attack, MEquip::Defense, MEquip::Velocity,
                                   MEquip::Lucky};
    return ofEquipment[prop];
}

int HeroFormulas::equipAddProp(Key key, int prop) {
    if (prop < 0 || prop >= PropCount) return 0;
    int sum = 0;
    for (int slot = 1; slot <= EquipSlotCount; ++slot)
        sum = bounded(sum + MEquip::statOfKey(usedEquipOfKey(key, slot), equipPropOf(prop)));
    return sum;
}

int HeroFormulas::goblinAddProp(Key key, int prop) {
    constexpr int (*valueOf[])(MGoblin::Key) = {MGoblin::hpOfKey, MGoblin::attackOfKey, MGoblin::defenseOfKey,
                                                MGoblin::velocityOfKey, MGoblin::luckyOfKey};
    const std::string goblin = goblinOfKey(key);
    if (goblin.empty() || prop < 0 || prop >= PropCount) return 0;
    return heroRules::spiritBonus(valueOf[prop](goblin), MGoblin::natureOfKey(goblin) == natureOfKey(key));
}

int HeroFormulas::providedExpOfId(Id id, int exp, bool isSameNature) {
    return heroRules::providedExp(heroOfId(id), exp, isSameNature);
}

int HeroFormulas::providedExpOfKey(Key material, Key main) {
    return providedExpOfId(typeOf(material), curExpOfkey(material),
                           natureOfKey(material) == natureOfKey(main));
}

int HeroFormulas::strenFeeOfKey(Key material, Key main) {
    return heroRules::strengthenFee(levelOfKey(material), levelOfKey(main));
}

HeroFormulas::Feeding HeroFormulas::feedingOf(Key main, const Keys& materials) {
    Feeding sums;
    for (const std::string& material : materials) {
        sums.exp = bounded(sums.exp + providedExpOfKey(material, main));
        sums.fee = bounded(sums.fee + bounded(strenFeeOfKey(material, main)));
    }
    // Levels are counted once, from the whole sum, because leftovers add up: with 100 missing to
    // the next level, two materials of 60 give a level together and none apart.
    sums.levels = addLvAfterStren(main, sums.exp);
    return sums;
}

// Level thresholds are running totals, so the start of the current level is taken off first: with
// levels starting at 100 and 300, an experience of 150 gives 25. Testing the span also keeps a
// missing next threshold from causing a division by 0.
float HeroFormulas::percentOfLevel(Key key) {
    const int base = lvExpOfKey(key), span = lvExpOfLvAndType(levelOfKey(key) + 1, expTypeOfKey(key)) - base;
    return span > 0 && levelOfKey(key) < maxLvOfKey(key) ? 100.f * (curExpOfkey(key) - base) / span : 0;
}

// Climbs level by level while the total reaches the next threshold. A hero of level 5 with 100
// that gets 250 more gains 2 levels if levels 6, 7 and 8 start at 200, 340 and 500. The hero's cap
// ends the climb, and so does a threshold of 0 or less.
int HeroFormulas::addLvAfterStren(Key key, int exp) {
    const int level = levelOfKey(key), highest = maxLvOfKey(key);
    const ExpType curve = expTypeOfKey(key);
    // Added in 64 bits, since the sum of two large ints could overflow.
    const std::int64_t total = std::int64_t{curExpOfkey(key)} + exp;
    int reached = level;
    for (; reached < highest; ++reached)
        if (const int needed = lvExpOfLvAndType(reached + 1, curve); needed <= 0 || total < needed) break;
    return reached - level;
}

Amount HeroFormulas::sellPriceOfKey(Key key) { return heroRules::sellPrice(rowOf(key), recordOf(key)); }

int HeroFormulas::sellStoneOfKey(Key key) { return heroRules::sellStones(rowOf(key), recordOf(key)); }

HeroFormulas::Awakening HeroFormulas::awakeningOf(Key key, Key material) {
    Awakening gain{.awakeLevels =
                       heroRules::awakeLevelsGained(rowOf(key), recordOf(key), recordOf(material))};
    gain.levelCap = boundedProduct(gain.awakeLevels, heroRules::LevelsOfAwakening);
    // The material gives its experience as well. The levels which that buys are counted up to the
    // cap that the hero has now, without gain.levelCap.
    const int levels = addLvAfterStren(key, providedExpOfKey(material, key));
    for (const Prop prop : GrowingProps)
        gain.values[prop] =
            heroRules::awakeningGain(rowOf(key), heroRules::growingValues[prop], gain.awakeLevels) +
            boundedProduct(growthOfKey(key, prop), levels);
    return gain;
}

HeroFormulas::Keys HeroFormulas::awakeMaterials(Key key) {
    if (!isExist(key)) return {};
    const Id type = typeOf(key);
    const bool takesUniversal = hasAwakeMaterialOfId(type);
    const std::string ofItsNature = natureMateralOfHero(key), ofAnyNature = materalOfHero(key);

    // Copies before universal materials, and of each the one that is missed least.
    std::vector<std::tuple<bool, int, int, Key>> ranked;
    for (const auto& [other, record] : allRecords().members()) {
        const Id id = record["sid"].textView();
        const bool isCopy = id == type && !isFullyAwake(other) && !isCardUsing(other);
        const bool isUniversal = takesUniversal && !id.empty() && (id == ofItsNature || id == ofAnyNature);
        if (other == key || !(isCopy || isUniversal)) continue;
        if (isAwakeMaterial(id))
            ranked.emplace_back(true, natureOfId(id) == AnyNature, 0, other);
        else
            ranked.emplace_back(false, awakeLvOfKey(other), levelOfKey(other), other);
    }
    // False sorts before true, so copies lead: one of awake level 0 and level 3, then one of 0 and
    // 10, then one of 1 and 1. Universal materials follow, those of a single nature before those
    // of any, and equal ranks are settled by the key.
    std::ranges::sort(ranked);

    Keys keys;
    for (const auto& material : ranked) keys.emplace_back(std::get<Key>(material));
    return keys;
}

bool HeroFormulas::canAwake(Key key) {
    // For an empty list all_of is true, so a hero without materials gives false, just like one
    // whose materials are all in formations.
    return !isFullyAwake(key) && !std::ranges::all_of(awakeMaterials(key), MFormation::isInFormation);
}

bool HeroFormulas::canAwakeNoUseDog(Key key) {
    return !isFullyAwake(key) && std::ranges::any_of(awakeMaterials(key), [](Key material) {
        return !MFormation::isInFormation(material) && offOfKey(material) != AwakeCard;
    });
}

SkillStats HeroFormulas::skillStatsOfKey(Key key) {
    return {hpOfKey(key),       attackOfKey(key), defenseOfKey(key),
            velocityOfKey(key), luckyOfKey(key),  evasionOfKey(key)};
}

int HeroFormulas::levelOfSkill(Key key, Id skill) {
    // The leader skill has no slot here, which is why its descriptions pass level 1 instead of
    // asking this method.
    for (const SkillSlot slot : {ActiveSkill, TalentOne, TalentTwo})
        if (skill == skillOfKey(key, slot)) return skillLvOfKey(key, slot);
    return 0;
}

std::string HeroFormulas::skillDescOfIdAndSkill(Id id, Id skill, int level) {
    // The last two arguments are currentOnly, which is on, and richText, which is off.
    return MSkill::skillDescOfvalue(topStatsOfId(id), skill, level, true, false);
}

std::string HeroFormulas::skillDescOfKeyAndSkill(Key key, Id skill, bool currentOnly, bool richText) {
    return MSkill::skillDescOfvalue(skillStatsOfKey(key), skill, levelOfSkill(key, skill), currentOnly,
                                    richText);
}

std::string HeroFormulas::leaderSkillDescOfId(Id id) {
    return skillDescOfIdAndSkill(id, leaderSkillIdOfId(id), 1);
}

std::string HeroFormulas::leaderSkillDescOfKey(Key key) {
    return MSkill::skillDescOfvalue(skillStatsOfKey(key), leaderSkillIdOfKey(key), 1, true, false);
}
