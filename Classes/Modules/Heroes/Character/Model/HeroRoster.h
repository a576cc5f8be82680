#pragma once

#include <vector>

#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"

// The second part of MHero: the heroes that the player owns, each named by the key that the server gave it.
// A key that isn't owned answers 0 and "".
class HeroRoster : public HeroTypes {
public:
    using Key = std::string_view;
    using Keys = std::vector<std::string>;

    enum Status : int { InLineup = 0, Free = 1 };  // Any other is some other use.
    enum LockType : int { Unlocked, Locked };
    static constexpr int EquipSlotCount = 4;  // Counted from 1.

    // --- All of them
    static int maxNum() { return bag().places; }
    static int curNum() { return bag().used; }
    static Keys myHeros();  // By key.
    static bool hasHero(Id id) { return countOfId(id) > 0; }
    static int countOfId(Id id, bool freeOnly = false);
    static bool hasCat();            // Is there an experience card?
    static std::string leaderKey();  // The copy of the leader card that is awakened furthest.

    // --- One hero
    static bool isExist(Key key) { return !recordOf(key).isNull(); }
    static std::string idOfKey(Key key) { return std::string(typeOf(key)); }
    static int levelOfKey(Key key) { return recordOf(key)["level"].asInt(); }
    static int curExpOfkey(Key key) { return recordOf(key)["exp"].asInt(); }
    static int maxLvOfKey(Key key) { return recordOf(key)["max_lv"].asInt(); }
    static int awakeLvOfKey(Key key) { return recordOf(key)["awake_lv"].asInt(); }
    static bool isFullyAwake(Key key) { return awakeLvOfKey(key) >= awakeMaxLvOfKey(key); }
    static int strengthOfKey(Key key) { return recordOf(key)["strength"].asInt(); }
    static int hpOfKey(Key key) { return recordOf(key)["hp"].asInt(); }
    static int attackOfKey(Key key) { return recordOf(key)["attack"].asInt(); }
    static int defenseOfKey(Key key) { return recordOf(key)["defense"].asInt(); }
    static int velocityOfKey(Key key) { return recordOf(key)["velocity"].asInt(); }
    static int luckyOfKey(Key key) { return recordOf(key)["lucky"].asInt(); }
    static int evasionOfKey(Key key) { return recordOf(key)["evasion"].asInt(); }
    static int extraHpOfKey(Key key) { return recordOf(key)["extra_hp"].asInt(); }
    static int extraAttOfKey(Key key) { return recordOf(key)["extra_attack"].asInt(); }
    static int extraDefOfKey(Key key) { return recordOf(key)["extra_defense"].asInt(); }
    static std::string usedEquipOfKey(Key key, int slot);
    static bool isEquiped(Key key);
    static std::string goblinOfKey(Key key);  // The spirit that it wears.

    // --- Is it in use?
    static int statusOfKey(Key key);
    static int searchTypeOfKey(Key key) { return recordOf(key)["search"].asInt(); }
    static bool isOutExploring(Key key) { return searchTypeOfKey(key) == 1; }
    static int lockTypeOfKey(Key key) { return recordOf(key)["lock"].asInt(); }
    static bool isCardUsing_withoutLock(Key key) { return statusOfKey(key) != Free || isOutExploring(key); }
    static bool isCardUsing(Key key) { return isCardUsing_withoutLock(key) || lockTypeOfKey(key) == Locked; }

    // --- The skills that it has learned; level 0 while it hasn't
    static std::string mySkillOfKey(Key key, SkillSlot slot = ActiveSkill);
    static int skillLvOfKey(Key key, SkillSlot slot = ActiveSkill);
    static int talentOneLvOfKey(Key key) { return skillLvOfKey(key, TalentOne); }
    static int talentTwoLvOfKey(Key key) { return skillLvOfKey(key, TalentTwo); }
    static bool isSkillActive(Key key, SkillSlot slot);
    static bool isTalentOneActive(Key key) { return isSkillActive(key, TalentOne); }
    static bool isTalentTwoActive(Key key) { return isSkillActive(key, TalentTwo); }

    // --- What its type says
    static int gradeOfKey(Key key) { return gradeOfId(typeOf(key)); }
    static int natureOfKey(Key key) { return natureOfId(typeOf(key)); }
    static int careerOfKey(Key key) { return careerOfId(typeOf(key)); }
    static int costOfKey(Key key) { return costOfId(typeOf(key)); }
    static int offOfKey(Key key) { return offOfId(typeOf(key)); }
    static int hpGrowthOfKey(Key key) { return hpGrowthOfId(typeOf(key)); }
    static int attGrowthOfKey(Key key) { return attGrowthOfId(typeOf(key)); }
    static int defenseGrowthOfKey(Key key) { return defenseGrowthOfId(typeOf(key)); }
    static int awakeMaxLvOfKey(Key key) { return awakeMaxLvOfId(typeOf(key)); }
    static Amount sellCoinOfKey(Key key) { return sellCoinOfId(typeOf(key)); }
    static ExpType expTypeOfKey(Key key) { return expTypeOfId(typeOf(key)); }
    static bool hasAwakeMaterialOfKey(Key key) { return hasAwakeMaterialOfId(typeOf(key)); }
    static bool handbookOfKey(Key key) { return handbookOfId(typeOf(key)); }
    static std::string nameOfKey(Key key) { return nameOfId(typeOf(key)); }
    static std::string descOfKey(Key key) { return descOfId(typeOf(key)); }
    static std::string natureNameOfKey(Key key) { return natureNameOfId(typeOf(key)); }
    static std::string careerNameOfKey(Key key) { return careerNameOfId(typeOf(key)); }

    static std::string skillOfKey(Key key, SkillSlot slot = ActiveSkill) {
        return skillOfId(typeOf(key), slot);
    }
    static std::string talentOneOfKey(Key key) { return talentOneOfId(typeOf(key)); }
    static std::string talentTwoOfKey(Key key) { return talentTwoOfId(typeOf(key)); }
    static std::string leaderSkillIdOfKey(Key key) { return leaderSkillIdOfId(typeOf(key)); }
    static int skillFactorOfKey(Key key) { return skillFactorOfId(typeOf(key)); }
    static int talentOneCondOfKey(Key key) { return talentOneCondOfId(typeOf(key)); }
    static int talentTwoCondOfKey(Key key) { return talentTwoCondOfId(typeOf(key)); }
    static int talentOneCondLvOfKey(Key key) { return talentOneCondLvOfId(typeOf(key)); }
    static int talentTwoCondLvOfKey(Key key) { return talentTwoCondLvOfId(typeOf(key)); }
    // The universal awake materials of its grade: of its own nature, and the one that fits all.
    static std::string natureMateralOfHero(Key key) { return materialOf(gradeOfKey(key), natureOfKey(key)); }
    static std::string materalOfHero(Key key) { return materialOf(gradeOfKey(key), AnyNature); }

    static std::string natureImgOfKey(Key key) { return natureImgOfId(typeOf(key)); }
    static std::string careerImgOfKey(Key key) { return careerImgOfId(typeOf(key)); }
    static std::string careerIconOfKey(Key key) { return careerIconOfId(typeOf(key)); }
    static Ref<Sprite> imageOfKey(Key key);
    static Ref<Sprite> headOfKey(Key key);
    static Ref<Node> formationImageOfKey(Key key);
    static Ref<CCHierarchiesSprite> frontOfKey(Key key);

protected:
    // An owned hero, or without a record a type, with its rows looked up once.
    struct Listed {
        Key key;
        Id id;
        const JsonValue& record;
        const JsonValue& type;
    };

    // Valid until the next reply.
    static const std::vector<Listed>& allListed();  // By key.
    static Listed listedHero(Key key, const JsonValue& record);
    static const JsonValue& allRecords() { return bag().heroes; }
    static const JsonValue& recordOf(Key key) { return allRecords()[key]; }
    static Id typeOf(Key key) { return recordOf(key)["sid"].textView(); }
    static int statusOf(Key key, const JsonValue& record);

    static void mergeRoster(const JsonValue& changes);
    static void forgetRoster() { bag() = {}; }
    static void forgetListed() { bag().listed.clear(); }  // It points into the roster and the table of types.

private:
    struct Bag {
        JsonValue heroes;            // By key; those that have gone are taken out.
        std::vector<Listed> listed;  // Made when the first list is asked for.
        int used = 0;
        int places = 0;
    };

    static Bag& bag();
    static void dropAllBut(const JsonValue& known);
    static void trackChanges(const std::string& key, const JsonValue& before);
};
