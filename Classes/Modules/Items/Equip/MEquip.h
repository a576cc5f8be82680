#pragma once

#include <array>
#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/Modules/Items/Item/Gem.h"
#include "engine/Geometry.h"

class Sprite;

// What lies in one hole of a piece of equipment.
struct EquipHole {
    enum State { Absent, Locked, Empty, Filled };

    State state = Absent;
    Gem gem;  // Of a filled one.

    bool isOpen() const { return state == Empty || state == Filled; }
};

// Equipment: its kinds, and the pieces that the player owns. An id names a row of the table, a key an owned
// piece; one that is unknown reads as empty or 0. Beside it stand Smithy, Inlay and EquipPages.
class MEquip : public Module, public MUpdateDependency {
public:
    enum EquipType { Weapon = 1, Armor, Helmet, Treasure };
    enum Filter { AllTypes };  // Or an EquipType.
    enum Order {
        WornFirst,
        GradeUp,
        GradeDown,
        LevelUp,
        LevelDown,
        HpUp,
        HpDown,
        AttackUp,
        AttackDown,
        DefenseUp,
        DefenseDown,
        OrderCount
    };
    enum PropType { Attack, Defense, Hp, Lucky, Evasion, Velocity };
    // What the cards of all lists say beside the picture.
    enum Caption { ShowsProp, ShowsLevel, ShowsGems, CaptionCount };

    static constexpr int STAR_COUNT = 6, PROP_COUNT = 6;
    static constexpr int HoleCount = 2;  // That take gems.
    static constexpr int LevelsPerSmithy = 5;
    // Of the device's settings: how the equipment bag lists the pieces.
    static constexpr const char* BagFilterKey = "bag_equip_filter";
    static constexpr const char* BagOrderKey = "bag_equip_order";

    using Id = const std::string&;
    using Key = const std::string&;
    using Keys = std::vector<std::string>;

    static MEquip* instance();
    void onUpdateFinished() override;
    void updateData(const JsonValue& data) override;
    void onLogout() override { m_player = {}; }

    // --- By id
    static std::string nameOfId(Id id) { return row(id)["name"].asText(); }
    static std::string descOfId(Id id) { return row(id)["desc"].asText(); }
    static int typeOfId(Id id) { return row(id)["type"].asInt(); }
    static int starnumOfId(Id id) { return row(id)["quality"].asInt(); }
    static int holeNumOfId(Id id) { return row(id)["hole"].asInt(); }
    static bool handbookOfId(Id id) { return row(id)["handbook"].textView() == "1"; }
    static int propOfId(Id id);  // The main property, a PropType.
    static int propValueOfId(Id id);
    static int propGrowthValueOfId(Id id);
    static int propValueAtLevel(Id id, int level);
    static std::string propTextOfId(Id id, int value);  // "攻击+50"
    static int getTypeValueById(Id id, int prop) { return propOfId(id) == prop ? propValueOfId(id) : 0; }
    static std::vector<int> careersOfId(Id id);  // That may wear it.
    static int limitCareerOfId(Id id, int index);
    static bool usableOfCareer(Id id, int career) { return row(id)["limit"].has(std::to_string(career)); }
    static std::string pictureOfId(Id id);  // Of the head, 119 points each way.
    static Ref<Sprite> headOfId(Id id);
    static Ref<Sprite> imageOfId(Id id);
    static int levelCap();  // As far as the smithy can strengthen.
    static Color fontColorOfId(Id id);
    static std::string backPicOfId(Id id);  // Behind its name; empty when it has no grade.

    // --- By key
    static bool isExist(Key key) { return !key.empty() && !record(key).isNull(); }
    static std::string idOfKey(Key key) { return record(key)["eid"].asText(); }
    static std::string nameOfKey(Key key) { return nameOfId(idOfKey(key)); }
    static int typeOfKey(Key key) { return typeOfId(idOfKey(key)); }
    static int starnumOfKey(Key key) { return starnumOfId(idOfKey(key)); }
    static int holeNumOfKey(Key key) { return holeNumOfId(idOfKey(key)); }
    static int propOfKey(Key key) { return propOfId(idOfKey(key)); }
    static int propGrowthValueOfKey(Key key) { return propGrowthValueOfId(idOfKey(key)); }
    static Ref<Sprite> headOfKey(Key key);

    static int levelOfKey(Key key) { return record(key)["level"].asInt(); }
    static int statOfKey(Key key, int prop) { return statOfPiece(record(key), prop); }
    static int statOfPiece(const JsonValue& record, int prop);  // Of anybody's.
    static int propValueOfKey(Key key) { return statOfKey(key, propOfKey(key)); }
    // The key of the hero who wears it; empty while it is free.
    static std::string statusOfKey(Key key) { return record(key)["status"].asText(); }
    static bool isWorn(Key key) { return !record(key)["status"].textView().empty(); }
    static bool checkCareerLimit(Key key, const std::string& heroKey);
    static Amount sellPriceOfKey(Key key);

    // Holes count from 1.
    static EquipHole holeOfKey(Key key, int hole);
    static Gems gemsOfKey(Key key);
    // As the server has it: a gem's id or key, "lock", or empty.
    static std::string gemIdInEquip(Key key, int hole);
    static bool isHoleLock(Key key, int hole) { return gemIdInEquip(key, hole) == "lock"; }
    static bool ishasGemInEquip(Key key);  // A locked hole counts.
    static Gems getGemsOnEquip(bool contracted);
    static Amount gemUnloadFee(const std::string& gemId);

    // --- The store
    static int maxNum() { return player().max; }
    static int curNum() { return player().used; }
    static bool isFull() { return curNum() >= maxNum(); }
    static int countOfId(Id id, bool onlyFree);
    static int equipNum(Id id) { return countOfId(id, false); }
    static int freeNum(Id id) { return countOfId(id, true); }

    static Keys myEquips();
    static Keys myEquips(int filter, int order);
    static Keys strenEquips(int filter, int order);  // Never a family treasure.
    static Keys allEquips(int filter, int order);    // The ids of the handbook.
    static Keys getEquipsStrenArray() { return strenEquips(AllTypes, WornFirst); }
    static Keys getEquipsDetailArray();  // As the equipment bag lists them.
    // Equal pieces stand by id.
    static void sort(Keys& keys, int order);
    static void idSort(Keys& ids, int order);

    static std::string nameOfFilter(int filter);
    static std::string nameOfOrder(int order);
    static std::string nameOfProp(int prop);
    static std::string careerPicture(int career);
    static int SelPropType() { return instance()->m_caption; }  // A Caption.
    static void switchSelPropType() { instance()->m_caption = (SelPropType() + 1) % CaptionCount; }
    // The order in which a hero's page offers each type.
    static int getHeroSelEquipOrder(int type);
    static void setHeroSelEquipOrder(int type, int order);

    // --- Requests
    static void startSell(const Keys& keys, ForView<> done);
    static void expand(ForView<> done);

    // --- A hero's equipment. Each place is a request of its own, and `changed` runs after each.
    static void autoEquip(const std::string& heroKey, ForView<> changed = {});
    static bool checkBetterEquip(const std::string& heroKey);
    static void autoUnload(const std::string& heroKey, ForView<> changed = {});

private:
    struct Player {
        JsonValue pieces;  // By key.
        int max = 0;
        int used = 0;
    };

    static Player& player() { return instance()->m_player; }
    static const JsonValue& row(Id id) { return instance()->m_equips[id]; }
    static const JsonValue& record(Key key) { return player().pieces[key]; }
    static std::string nameOfType(int type);  // For the trackers.
    void trackEquipInfo(const JsonValue& pieces) const;
    // What the hero should wear in this place instead; empty when all is well.
    static std::string betterEquip(const std::string& heroKey, int type);

    Table m_equips{"json/equip.json"};
    Table m_gems{"json/gem.json"};
    Player m_player;
    int m_caption = ShowsProp;
    std::array<int, Treasure + 1> m_heroSelEquipOrder{GradeDown, GradeDown, GradeDown, GradeDown, GradeDown};
};
