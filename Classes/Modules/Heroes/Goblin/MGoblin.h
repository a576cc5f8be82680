#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/Modules/Heroes/Goblin/GoblinMaterial.h"
#include "Classes/Modules/Heroes/Goblin/GoblinRules.h"

class Sprite;
struct SkillStats;

// Spirits, which the code calls goblins: artefacts that a hero wears, one at most, and whose values add to
// the hero's. An id names a row of their table, a key one that the player owns; what is unknown reads as
// empty or 0. All values are the server's.
class MGoblin : public Module, public MUpdateDependency {
public:
    enum Filter { AllNatures, Fire, Water, Wood, Light, Dark, FilterCount };
    enum Order { WornFirst, QualityUp, QualityDown, LevelUp, LevelDown, OrderCount };
    enum Temper { Fierce = 1, Steadfast, Kind, Swift, Timid, Wild };
    enum MaterialFilter { AllMaterials, Items, Equipment, Spirits, SameSpirits, MaterialFilterCount };
    enum MaterialOrder { CheapFirst, DearFirst, MaterialOrderCount };

    using Id = std::string_view;
    using Key = std::string_view;
    using Keys = std::vector<std::string>;

    static MGoblin* instance();
    bool isAvailable() override;
    void onUpdateFinished() override;
    void updateData(const JsonValue& data) override;
    void onLogout() override { m_player = {}; }

    // --- By id
    static bool isExist(Id id) { return instance()->m_goblins.has(id); }
    static int natureOfId(Id id) { return row(id)["stype"].asInt(); }  // An MHero::Nature.
    static int qualityOfId(Id id) { return row(id)["star"].asInt(); }
    static int temperOfId(Id id) { return row(id)["nature_1"].asInt(); }
    static int maxLevelOfId(Id id) { return row(id)["level_limit"].asInt(); }
    static std::string nameOfId(Id id) { return row(id)["spirit_name"].asText(); }
    static std::string introductionOfId(Id id) { return row(id)["spirit_serif"].asText(); }
    static std::string descOfId(Id id) { return row(id)["spirit_des"].asText(); }
    static std::string skill1OfId(Id id) { return row(id)["skill_1"].asText(); }
    static std::string skill2OfId(Id id) { return row(id)["skill_2"].asText(); }
    static Keys mutableSkillsOfId(Id id);                 // The pool of its random skills,
    static Keys filterSkillsOfId(Id id, int tierFilter);  // and those that this filter leaves out of it.
    static Element composeOfId(Id id);                    // The fragments that it costs.
    static Color fontColorOfId(Id id);
    static Color colorOfTemperOfId(Id id) { return colorOfTemper(temperOfId(id), id); }

    // --- What the handbook shows of a type
    static int lvOfIdForHb(Id id) { return row(id)["lv_1"].asInt(); }
    static int powerOfIdForHb(Id id) { return row(id)["power_1"].asInt(); }
    static int hpOfIdForHb(Id id) { return row(id)["hp_1"].asInt(); }
    static int attackOfIdForHb(Id id) { return row(id)["attackhp_1"].asInt(); }
    static int defenseOfIdForHb(Id id) { return row(id)["defensehp_1"].asInt(); }
    static int velocityOfIdForHb(Id id) { return row(id)["velacityhp_1"].asInt(); }
    static int luckyOfIdForHb(Id id) { return row(id)["luckyhp_1"].asInt(); }
    static int evasionOfIdForHb(Id id) { return row(id)["evasionhp_1"].asInt(); }
    static std::string mutableSkill1OfIdForHb(Id id) { return row(id)["skill_n1"].asText(); }
    static std::string mutableSkill2OfIdForHb(Id id) { return row(id)["skill_n2"].asText(); }

    // --- Pictures: the head has a frame and is 119 points each way, the icon is as large and has none, the
    // image is 512.
    static std::string pathHeadOfId(Id id) { return pathOf(id, "_s"); }
    static std::string pathIconOfId(Id id) { return pathOf(id, "_c"); }
    static std::string pathImageOfId(Id id) { return pathOf(id, ""); }
    static Ref<Sprite> headOfId(Id id);
    static Ref<Sprite> iconOfId(Id id);
    static Ref<Sprite> imageOfId(Id id);
    static Ref<Sprite> imageOfKey(Key key);
    static std::string pathBgOfTemper(int temper);  // What lies behind the image.
    static Ref<Sprite> bgOfKey(Key key);

    // --- By key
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
    static std::string nameOfTemper(int temper);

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
    static int expOfLevel(int level, int quality);
    static int exp(Key key);              // Within its level,
    static int expOfUpgrade(Key key);     // which takes so much in all; 0 at the table's end.
    static float progressOfExp(Key key);  // Per cent.
    static int levelOfKey(Key key, int expInTotal);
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
    static bool canExchange();
    static bool canExchange(Id id);
    static int countOfId(Id id);
    static std::string nameOfFilter(int filter);
    static std::string nameOfOrder(int order);

    // --- Feeding (GoblinFeeding.cpp)
    // Items come one each, and what is worn comes too. `id` is the kind that SameSpirits means.
    static GoblinMaterials materials(int order, int filter, Id id);
    // So many, of the least value; empty ones where there are too few.
    static GoblinMaterials materialsAuto(int count);
    static std::string nameOfMaterialOrder(int order);
    static std::string nameOfMaterialFilter(int filter);
    static int expOfMaterial(const GoblinMaterial& material);
    static int skillOfMaterialOfKey(Key key, const GoblinMaterial& material);
    struct Feeding {
        int exp = 0;
        int level = 0;  // Afterwards.
        int skillLevels = 0;
    };
    static Feeding feedingOf(Key key, const GoblinMaterials& materials);

    // --- Rerolls
    static Element costOfBaptize(Key key);
    static Element costOfMutate(int tierFilter);
    // Between what the last reroll of growth drew, whichever spirit's that was.
    struct Range {
        int lowest = 0, highest = 0;
    };
    static Range hpRange() { return rangeOf("hp"); }
    static Range attackRange() { return rangeOf("attack"); }
    static Range defenseRange() { return rangeOf("defense"); }

    // --- Requests. They test nothing; `done` runs after a good answer.
    static void exchange(Id id, ForView<std::string> done);  // Hears the new key; empty when none came.
    static void equip(std::string_view heroKey, Key key, ForView<> done);
    static void unequip(std::string_view heroKey, Key key, ForView<> done);
    static void feed(Key key, const GoblinMaterials& materials, ForView<> done);
    static void baptize(Key key, ForView<> done);
    static void mutate(Key key, int tierFilter, ForView<> done);

    // --- Pages (GoblinPages.cpp). Below the level for spirits each of them only says so.
    static void showLevelLimit();
    static void showGoblin(Key key);  // Empty: the first of the bag.
    static void pushGoblin(Key key);
    static void showGoblinBag();
    static void showGoblinExchange();
    // What the hero is to wear. It leads to the hero's page, which gets `heroPage` as its parameters.
    static void showGoblinSelection(std::string_view heroKey, const JsonValue& heroPage = {});
    // Dialogs on `page`, or else on the running one.
    static void showGoblinFeed(Key key, View* page);
    static void showGoblinBaptize(Key key, View* page);
    static void showGoblinMutate(Key key, View* page);

private:
    struct Player {
        JsonValue goblins;  // By key; null for one that has gone.
        JsonValue growthRanges;
    };

    static const JsonValue& records() { return instance()->m_player.goblins; }
    static const JsonValue& record(Key key) { return records()[key]; }
    static const JsonValue& row(Id id) { return instance()->m_goblins[id]; }
    static Id typeOf(Key key) { return record(key)["sid"].textView(); }
    static Keys allIds();
    static std::string pathOf(Id id, const char* ending);
    static Color colorOfTemper(int temper, Id id);
    static Range rangeOf(std::string_view value);

    Table m_goblins{"json/spirit.json"};
    Table m_levels{"json/spirit_exp.json"};
    Table m_foods{"json/spirit_material.json"};
    Player m_player;
};
