/*
 * Works out the numbers that follow from a hero's type and record: highest stats, limits of
 * potential, exp as a material, fees, prices, materials for awakening and the stats behind skill
 * texts. Methods ending in OfId need just a type; those ending in OfKey take an owned hero and
 * often reach the type through typeOf. Caps, fees and exp round fractions up through roundedUp.
 * Nothing is stored, so each call reflects the records as they are.
 */
#include "Classes/Modules/Character/Model/HeroFormulas.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "Classes/Modules/Formation/MFormation.h"
#include "Classes/Modules/Skill/MSkill.h"

namespace {

struct WorthOfStars {
    int exp = 0;  // As a material.
    int price = 0;
    int priceGrowth = 0;
    int stones = 0;  // For each awake level, when sold.
};

// Grade 1 reads the first row. Grades outside 1 to GRADE_COUNT are worth nothing, and a higher
// GRADE_COUNT needs more rows.
WorthOfStars worthOfStars(int grade) {
    constexpr WorthOfStars rows[] = {{200, 100, 5, 0},       {500, 200, 7, 0},       {2000, 3000, 10, 3},
                                     {10000, 10000, 15, 10}, {22500, 20000, 20, 15}, {40000, 40000, 25, 25}};
    return grade >= 1 && grade <= HeroTypes::GRADE_COUNT ? rows[grade - 1] : WorthOfStars{};
}

int roundedUp(double value) { return static_cast<int>(std::clamp(std::ceil(value), -2e9, 2e9)); }

// The cap is 35% of the stat at the highest level. Base 100, growth 10 and level 50 make 590, and
// 206.5 rounds up to 207.
int potentialCap(int base, int growth, int highestLevel) {
    return roundedUp(0.35 * (base + growth * (highestLevel - 1.0)));
}

// What one point of potential gives.
constexpr double HpOfPoint = 10, AttackOfPoint = 5, DefenseOfPoint = 3;

// The order has to be that of skillStatsOfKey, as both fill SkillStats by position. Only the first
// three are maxima.
SkillStats topStatsOfId(std::string_view id) {
    return {HeroFormulas::hpMaxOfId(id),    HeroFormulas::attMaxOfId(id), HeroFormulas::defenseMaxOfId(id),
            HeroFormulas::velocityOfId(id), HeroFormulas::luckyOfId(id),  HeroFormulas::evasionOfId(id)};
}

}  // namespace

// An awake level counts as five levels and adds a tenth of the growth from levels. Base 100,
// growth 10, level 50 and awake 2 give 100 + 10 * (59 + 9.8) = 788. The cast to float drops the
// tiny errors of double, which rounding up could turn into a whole extra point.
int HeroFormulas::maxFormulaOfId(Id id, int base, int growth) {
    const int level = maxLvOfId(id), awake = awakeMaxLvOfId(id);
    return roundedUp(
        static_cast<float>(base + growth * ((level + 5 * awake - 1) + 0.1 * awake * (level - 1))));
}

int HeroFormulas::extraMaxHpOfKey(Key key) {
    // The base comes from the type, the growth from the hero itself, here and in the next two.
    return potentialCap(hpOfId(typeOf(key)), hpGrowthOfKey(key), maxLvOfKey(key));
}

int HeroFormulas::extraMaxAttOfKey(Key key) {
    return potentialCap(attackOfId(typeOf(key)), attGrowthOfKey(key), maxLvOfKey(key));
}

int HeroFormulas::extraMaxDefOfKey(Key key) {
    return potentialCap(defenseOfId(typeOf(key)), defenseGrowthOfKey(key), maxLvOfKey(key));
}

bool HeroFormulas::isPotentialFullOfKey(Key key) {
    return extraHpOfKey(key) >= extraMaxHpOfKey(key) && extraAttOfKey(key) >= extraMaxAttOfKey(key) &&
           extraDefOfKey(key) >= extraMaxDefOfKey(key);
}

bool HeroFormulas::isPotentialNoneOfKey(Key key) {
    return extraHpOfKey(key) == 0 && extraAttOfKey(key) == 0 && extraDefOfKey(key) == 0;
}

// Goes by the stat with the most points, not by their sum. Hp 120, attack 35 and defense 9 are 12,
// 7 and 3 points; 12 / 5 rounds up to 3.
int HeroFormulas::bloodNumOfKey(Key key) {
    const double points = std::max({extraHpOfKey(key) / HpOfPoint, extraAttOfKey(key) / AttackOfPoint,
                                    extraDefOfKey(key) / DefenseOfPoint});
    return roundedUp(points / 5);
}

// Here the points are summed, and the result doubles with each full 200: 450 points give 1 << 2 =
// 4, none give 1. The clamp keeps the shift within an int.
int HeroFormulas::potentialNumOfKey(Key key) {
    const double points = extraHpOfKey(key) / HpOfPoint + extraAttOfKey(key) / AttackOfPoint +
                          extraDefOfKey(key) / DefenseOfPoint;
    return 1 << std::clamp(static_cast<int>(points / 200), 0, 30);
}

int HeroFormulas::equipAddProp(Key, int) { return 0; }

int HeroFormulas::goblinAddProp(Key, int) { return 0; }

// A fixed exp replaces both the worth of the stars and the exp gathered. Otherwise half the
// gathered exp counts: grade 3 with 101 exp is 2000 + 51, and the same nature makes it 2563.75, so
// 2564.
int HeroFormulas::providedExpOfId(Id id, int exp, bool isSameNature) {
    const float factor = isSameNature ? 1.25f : 1.0f;
    if (const int fixed = baseExpOfId(id); fixed >= 1) return roundedUp(factor * static_cast<float>(fixed));
    return roundedUp(factor * (worthOfStars(gradeOfId(id)).exp + std::ceil(exp * 0.5)));
}

int HeroFormulas::providedExpOfKey(Key material, Key main) {
    return providedExpOfId(typeOf(material), curExpOfkey(material),
                           natureOfKey(material) == natureOfKey(main));
}

// Main level 10 and material level 5 cost 630 + 500 = 1130. A negative main level counts as 0,
// since its broken power would not be a number.
int HeroFormulas::strenFeeOfLv(int materialLevel, int mainLevel) {
    return roundedUp(static_cast<float>(50 * std::pow(std::max(0, mainLevel), 1.1))) + 100 * materialLevel;
}

int HeroFormulas::strenFeeOfKey(Key material, Key main) {
    return strenFeeOfLv(levelOfKey(material), levelOfKey(main));
}

// Compares total exp with the total each level needs, summed in 64 bits so that it can't overflow.
// If levels 4 and 5 need 300 and 600, a hero of level 3 with a total of 450 gains 1. The highest
// level ends the climb.
int HeroFormulas::addLvAfterStren(Key key, int exp) {
    const int level = levelOfKey(key), highest = maxLvOfKey(key);
    const ExpType curve = expTypeOfKey(key);
    const std::int64_t total = std::int64_t{curExpOfkey(key)} + exp;
    int reached = level;
    while (reached < highest && total >= lvExpOfLvAndType(reached + 1, curve)) ++reached;
    return reached - level;
}

// A fixed price wins. Otherwise the growth is squared: grade 3 at level 11 has 10 * 10 = 100, so
// 3000 + 10000 = 13000.
int HeroFormulas::sellPriceOfKey(Key key) {
    if (const int fixed = sellCoinOfKey(key); fixed >= 1) return fixed;
    const WorthOfStars worth = worthOfStars(gradeOfKey(key));
    const int growth = worth.priceGrowth * (levelOfKey(key) - 1);
    return worth.price + growth * growth;
}

// Heroes with a fixed price give no stones. Grade 4 at awake level 2 gives (2 + 1) * 10 = 30.
int HeroFormulas::sellStoneOfKey(Key key) {
    return sellCoinOfKey(key) > 0 ? 0 : (awakeLvOfKey(key) + 1) * worthOfStars(gradeOfKey(key)).stones;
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
        // The check for an empty id keeps a record without "sid" from matching a material that is
        // itself empty.
        const bool isUniversal = takesUniversal && !id.empty() && (id == ofItsNature || id == ofAnyNature);
        if (other == key || !(isCopy || isUniversal)) continue;
        // Tuples compare from the left and false sorts first, so copies lead, ordered by awake
        // level and then level. Copies of awake 0 level 30, awake 1 level 5 and awake 0 level 10
        // come out as level 10, level 30, awake 1. Among universal ones, those of a particular
        // nature precede those of any. The key settles ties.
        if (isAwakeMaterial(id))
            ranked.emplace_back(true, natureOfId(id) == AnyNature, 0, other);
        else
            ranked.emplace_back(false, awakeLvOfKey(other), levelOfKey(other), other);
    }
    std::ranges::sort(ranked);

    Keys keys;
    for (const auto& material : ranked) keys.emplace_back(std::get<Key>(material));
    return keys;
}

// One material outside the formation is enough. Without materials all_of is true, and so the
// answer is no.
bool HeroFormulas::canAwake(Key key) {
    return !isFullyAwake(key) && !std::ranges::all_of(awakeMaterials(key), MFormation::isInFormation);
}

// Stricter than canAwake: a material whose offOfKey is AwakeCard doesn't count either.
bool HeroFormulas::canAwakeNoUseDog(Key key) {
    return !isFullyAwake(key) && std::ranges::any_of(awakeMaterials(key), [](Key material) {
        return !MFormation::isInFormation(material) && offOfKey(material) != AwakeCard;
    });
}

SkillStats HeroFormulas::skillStatsOfKey(Key key) {
    return {hpOfKey(key),       attackOfKey(key), defenseOfKey(key),
            velocityOfKey(key), luckyOfKey(key),  evasionOfKey(key)};
}

// The first slot that holds the skill decides. A skill in none of the three gives 0, so
// leaderSkillDescOfKey passes level 1 itself.
int HeroFormulas::levelOfSkill(Key key, Id skill) {
    for (const SkillSlot slot : {ActiveSkill, TalentOne, TalentTwo})
        if (skill == skillOfKey(key, slot)) return skillLvOfKey(key, slot);
    return 0;
}

// A type has no record with current stats, so the text is worked out with its top stats.
std::string HeroFormulas::skillDescOfIdAndSkill(Id id, Id skill, int level) {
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
