#pragma once

#include <array>

#include "Classes/Modules/Heroes/Character/Model/HeroRoster.h"

struct SkillStats;

// The third part of MHero: what pages promise before the server is asked. The sums themselves are in
// HeroRules.h.
class HeroFormulas : public HeroRoster {
public:
    enum Prop : int { Hp, Attack, Defense, Velocity, Lucky, PropCount };
    // The others have no growth nor potential.
    static constexpr std::array GrowingProps{Hp, Attack, Defense};

    static int propOfKey(Key key, int prop);
    static int growthOfKey(Key key, Prop prop);

    // --- A type at its highest level, fully awakened
    static int maxFormulaOfId(Id id, int base, int growth);
    static int hpMaxOfId(Id id) { return maxFormulaOfId(id, hpOfId(id), hpGrowthOfId(id)); }
    static int attMaxOfId(Id id) { return maxFormulaOfId(id, attackOfId(id), attGrowthOfId(id)); }
    static int defenseMaxOfId(Id id) { return maxFormulaOfId(id, defenseOfId(id), defenseGrowthOfId(id)); }

    // --- Potential
    static int extraOfKey(Key key, Prop prop);
    static int extraMaxOfKey(Key key, Prop prop);
    static int extraMaxHpOfKey(Key key) { return extraMaxOfKey(key, Hp); }
    static int extraMaxAttOfKey(Key key) { return extraMaxOfKey(key, Attack); }
    static int extraMaxDefOfKey(Key key) { return extraMaxOfKey(key, Defense); }
    static bool isPotentialFullOfKey(Key key);
    static bool isPotentialNoneOfKey(Key key);
    static int bloodNumOfKey(Key key);      // The beads that erase all of it,
    static int potentialNumOfKey(Key key);  // and the potions of one use.

    // --- What it wears
    static int equipPropOf(int prop);  // How MEquip counts the same value.
    static int equipAddProp(Key key, int prop);
    static int goblinAddProp(Key key, int prop);  // A tenth more from a spirit of its own nature.

    // --- Strengthening
    static int providedExpOfId(Id id, int exp, bool isSameNature);
    static int providedExpOfKey(Key material, Key main);
    static int strenFeeOfKey(Key material, Key main);
    static int lvExpOfKey(Key key) { return lvExpOfLvAndType(levelOfKey(key), expTypeOfKey(key)); }
    static float percentOfLevel(Key key);          // Of the way to its next level; 0 at its cap.
    static int addLvAfterStren(Key key, int exp);  // The levels that it would gain.
    struct Feeding {
        int exp = 0, fee = 0, levels = 0;
    };
    static Feeding feedingOf(Key main, const Keys& materials);

    // --- Selling
    static Amount sellPriceOfKey(Key key);
    static int sellStoneOfKey(Key key);

    // --- Awakening
    struct Awakening {
        int awakeLevels = 0, levelCap = 0;
        // With the levels that the material's experience buys.
        std::array<int, GrowingProps.size()> values{};
    };
    static Awakening awakeningOf(Key key, Key material);  // What the hero would gain.
    static Keys awakeMaterials(Key key);                  // The cheapest first.
    static bool canAwake(Key key);
    static bool canAwakeNoUseDog(Key key);  // With a copy of itself.

    // --- What a skill does, in words
    static std::string skillDescOfIdAndSkill(Id id, Id skill, int level);  // For the type at its best.
    static std::string skillDescOfKeyAndSkill(Key key, Id skill, bool currentOnly, bool richText);
    static std::string leaderSkillDescOfId(Id id);
    static std::string leaderSkillDescOfKey(Key key);
    static SkillStats skillStatsOfKey(Key key);
    static int levelOfSkill(Key key, Id skill);  // 0 for one that is in none of its slots.

private:
    static const JsonValue& rowOf(Key key) { return heroOfId(typeOf(key)); }
};
