#pragma once

#include "Classes/Modules/Heroes/Goblin/Model/GoblinTypes.h"

struct SkillStats;

// The second part of MGoblin: the spirits that the player owns, each named by the key that the server gave
// it, and the lists of them and of their kinds. All values are the server's. A key that isn't owned answers 0
// and "".
class GoblinRoster : public GoblinTypes {
public:
    enum Filter { AllNatures, Fire, Water, Wood, Light, Dark, FilterCount };
    enum Order { WornFirst, QualityUp, QualityDown, LevelUp, LevelDown, OrderCount };

    using Key = std::string_view;

    static bool isGoblinExist(Key key) { return !record(key).isNull(); }
    static std::string idOfKey(Key key) { return std::string(typeOf(key)); }
    static int levelOfKey(Key key) { return record(key)["level"].asInt(); }
    static int expInTotalOfKey(Key key) { return record(key)["exp"].asInt(); }
    static int ratingOfKey(Key key) { return record(key)["strength"].asInt(); }
    static int growthPointOfKey(Key key) { return record(key)["score"].toInt(); }  // Of 100.
    static int powerOfKey(Key key) { return record(key)["power"].asInt(); }
    static int hpOfKey(Key key) { return record(key)["hp"].asInt(); }
    static int attackOfKey(Key key) { return record(key)["attack"].asInt(); }
    static int defenseOfKey(Key key) { return record(key)["defense"].asInt(); }
    static int velocityOfKey(Key key) { return record(key)["velocity"].asInt(); }
    static int luckyOfKey(Key key) { return record(key)["lucky"].asInt(); }
    static int evasionOfKey(Key key) { return record(key)["evasion"].asInt(); }
    static SkillStats statsOfKey(Key key);
    static int temperOfKey(Key key) { return record(key)["nature"].asInt(); }
    static std::string userOfKey(Key key) { return record(key)["equip"].asText(); }  // The hero who wears it.
    static bool isUsing(Key key) { return !record(key)["equip"].textView().empty(); }

    static int natureOfKey(Key key) { return natureOfId(typeOf(key)); }
    static int qualityOfKey(Key key) { return qualityOfId(typeOf(key)); }
    static int maxLevelOfKey(Key key) { return maxLevelOfId(typeOf(key)); }
    static std::string nameOfKey(Key key) { return nameOfId(typeOf(key)); }
    static std::string introductionOfKey(Key key) { return introductionOfId(typeOf(key)); }
    static Color fontColorOfKey(Key key) { return fontColorOfId(typeOf(key)); }
    static Color colorOfTemperOfKey(Key key) { return colorOfTemper(temperOfKey(key), typeOf(key)); }
    static Ref<Sprite> imageOfKey(Key key);
    static Ref<Sprite> bgOfKey(Key key);

    // --- Its skills: two are its type's, and rise when it eats its own kind; two are drawn from the pool.
    static std::string skill1OfKey(Key key) { return skill1OfId(typeOf(key)); }
    static std::string skill2OfKey(Key key) { return skill2OfId(typeOf(key)); }
    static int levelOfSkill1OfKey(Key key) { return record(key)["skills"]["1"]["level"].asInt(); }
    static int levelOfSkill2OfKey(Key key) { return record(key)["skills"]["2"]["level"].asInt(); }
    static std::string mutableSkill1OfKey(Key key) { return record(key)["skills"]["3"]["name"].asText(); }
    static std::string mutableSkill2OfKey(Key key) { return record(key)["skills"]["4"]["name"].asText(); }
    static Keys mutableSkillsOfKey(Key key) { return mutableSkillsOfId(typeOf(key)); }
    static bool hasHighestSkills(Key key);

    // --- Levels
    static int exp(Key key);              // Within its level,
    static int expOfUpgrade(Key key);     // which takes so much in all; 0 at the table's end.
    static float progressOfExp(Key key);  // Per cent.
    static int levelOfKey(Key key, int expInTotal) { return levelOfExp(typeOf(key), expInTotal); }
    static bool hasHighestLevel(Key key) { return levelOfKey(key) >= maxLevelOfKey(key); }
    static bool isSated(Key key) { return hasHighestLevel(key) && hasHighestSkills(key); }

    // --- Lists
    static Keys myGoblins();  // By key.
    static Keys myGoblins(int filter, int order);
    static Keys allGoblins(int filter, int order);  // Ids; of the orders only those by quality count.
    static Keys exchanges();                        // Ids, first those that the player can pay.
    static std::string goblinOfHero(std::string_view heroKey);
    static bool hasGoblin() { return !myGoblins().empty(); }
    static bool hasIdleGoblin();
    static int countOfId(Id id);
    static std::string nameOfFilter(int filter);
    static std::string nameOfOrder(int order);

protected:
    static const JsonValue& record(Key key) { return records()[key]; }
    static Id typeOf(Key key) { return record(key)["sid"].textView(); }
    void mergeRoster(const JsonValue& changes);
    void forgetRoster() { m_records = {}; }

private:
    static const JsonValue& records();

    JsonValue m_records;  // By key; null for one that has gone.
};
