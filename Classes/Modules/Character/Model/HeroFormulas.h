#pragma once

#include "Classes/Modules/Character/Model/HeroRoster.h"

struct SkillStats;

// The third part of MHero: what pages promise before the server is asked. The server works the same figures
// out for itself, so the steps in single precision and the roundings are part of the rules.
class HeroFormulas : public HeroRoster {
public:
    enum Prop : int { Hp, Attack, Defense, Velocity, Lucky };

    // --- A type at its highest level, fully awakened
    static int maxFormulaOfId(Id id, int base, int growth);
    static int hpMaxOfId(Id id) { return maxFormulaOfId(id, hpOfId(id), hpGrowthOfId(id)); }
    static int attMaxOfId(Id id) { return maxFormulaOfId(id, attackOfId(id), attGrowthOfId(id)); }
    static int defenseMaxOfId(Id id) { return maxFormulaOfId(id, defenseOfId(id), defenseGrowthOfId(id)); }

    // --- Potential
    static int extraMaxHpOfKey(Key key);
    static int extraMaxAttOfKey(Key key);
    static int extraMaxDefOfKey(Key key);
    static bool isPotentialFullOfKey(Key key);
    static bool isPotentialNoneOfKey(Key key);
    static int bloodNumOfKey(Key key);
    static int potentialNumOfKey(Key key);

    // --- What it wears
    static int equipAddProp(Key key, int prop);
    static int goblinAddProp(Key key, int prop);  // A tenth more from a spirit of its own nature.

    // --- Strengthening
    static int providedExpOfId(Id id, int exp, bool isSameNature);
    static int providedExpOfKey(Key material, Key main);
    static int strenFeeOfLv(int materialLevel, int mainLevel);
    static int strenFeeOfKey(Key material, Key main);
    static int lvExpOfKey(Key key) { return lvExpOfLvAndType(levelOfKey(key), expTypeOfKey(key)); }
    static int addLvAfterStren(Key key, int exp);  // The levels that it would gain.

    // --- Selling
    static int sellPriceOfKey(Key key);
    static int sellStoneOfKey(Key key);

    // --- Awakening
    static Keys awakeMaterials(Key key);  // The cheapest first.
    static bool canAwake(Key key);
    static bool canAwakeNoUseDog(Key key);  // With a copy of itself.

    // --- What a skill does, in words
    static std::string skillDescOfIdAndSkill(Id id, Id skill, int level);  // For the type at its best.
    static std::string skillDescOfKeyAndSkill(Key key, Id skill, bool currentOnly, bool richText);
    static std::string leaderSkillDescOfId(Id id);
    static std::string leaderSkillDescOfKey(Key key);
    static SkillStats skillStatsOfKey(Key key);
    static int levelOfSkill(Key key, Id skill);  // 0 for one that is in none of its slots.
};
