#pragma once

#include <array>
#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Table.h"
#include "Classes/Modules/GameServer/MUpdate.h"
#include "Classes/Modules/Item/Gem.h"
#include "Classes/ViewBase/Guide.h"

class VWidget;

class Sprite;

// What lies in one hole of a piece of equipment.
struct EquipHole {
    enum State { Absent, Locked, Empty, Filled };

    State state = Absent;
    Gem gem;  // Of a filled one.

    bool isOpen() const { return state == Empty || state == Filled; }
};

// Equipment: its tables, the pieces that the player owns, the requests that forge, strengthen, inlay and sell
// them, and the ways between its pages. An id names a row of the table, a key an owned piece; one that is
// unknown reads as empty or 0.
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
    // The labels of recipes, beside the four types of equipment.
    enum RecipeLabel { FarmRecipes = 5, GemRecipes };
    enum Removal { Risky, Paid };

    static constexpr int STAR_COUNT = 6, PROP_COUNT = 6;
    static constexpr int HoleCount = 2;      // That take gems.
    static constexpr int MaterialCount = 5;  // Of a recipe, at most.
    static constexpr int LevelsPerSmithy = 5;
    static constexpr const char* LuckStone = "item_1016";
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
    static std::string nameByRichTextOfId(Id id);
    static std::string backPicOfId(Id id);  // Behind its name; empty when it has no grade.

    // --- By key
    static bool isExist(Key key) { return !key.empty() && !record(key).isNull(); }
    static std::string idOfKey(Key key) { return record(key)["eid"].asText(); }
    static std::string nameOfKey(Key key) { return nameOfId(idOfKey(key)); }
    static std::string descOfKey(Key key) { return descOfId(idOfKey(key)); }
    static int typeOfKey(Key key) { return typeOfId(idOfKey(key)); }
    static int starnumOfKey(Key key) { return starnumOfId(idOfKey(key)); }
    static int holeNumOfKey(Key key) { return holeNumOfId(idOfKey(key)); }
    static bool handbookOfKey(Key key) { return handbookOfId(idOfKey(key)); }
    static int propOfKey(Key key) { return propOfId(idOfKey(key)); }
    static int propGrowthValueOfKey(Key key) { return propGrowthValueOfId(idOfKey(key)); }
    static int limitCareerOfKey(Key key, int index) { return limitCareerOfId(idOfKey(key), index); }
    static Ref<Sprite> headOfKey(Key key);
    static Ref<Sprite> imageOfKey(Key key);
    static Color fontColorOfKey(Key key) { return fontColorOfId(idOfKey(key)); }
    static std::string backPicOfKey(Key key) { return backPicOfId(idOfKey(key)); }

    static int levelOfKey(Key key) { return record(key)["level"].asInt(); }
    static int statOfKey(Key key, int prop);
    static int hpOfKey(Key key) { return statOfKey(key, Hp); }
    static int attackOfKey(Key key) { return statOfKey(key, Attack); }
    static int defenseOfKey(Key key) { return statOfKey(key, Defense); }
    static int velocityOfKey(Key key) { return statOfKey(key, Velocity); }
    static int luckyOfKey(Key key) { return statOfKey(key, Lucky); }
    static int evasionOfKey(Key key) { return statOfKey(key, Evasion); }
    static int propValueOfKey(Key key) { return statOfKey(key, propOfKey(key)); }
    // The key of the hero who wears it; empty while it is free.
    static std::string statusOfKey(Key key) { return record(key)["status"].asText(); }
    static bool isWorn(Key key) { return !record(key)["status"].textView().empty(); }
    static bool checkCareerLimit(Key key, const std::string& heroKey);
    static int sellPriceOfKey(Key key);

    // Holes count from 1.
    static EquipHole holeOfKey(Key key, int hole);
    static Gems gemsOfKey(Key key);
    // As the server has it: a gem's id or key, "lock", or empty.
    static std::string gemIdInEquip(Key key, int hole);
    static bool isHoleLock(Key key, int hole) { return gemIdInEquip(key, hole) == "lock"; }
    static bool ishasGemInEquip(Key key);  // A locked hole counts.
    static Gems getGemsOnEquip(bool contracted);
    static int gemUnloadFee(const std::string& gemId);

    // --- Strengthening by one level, and the smithy that allows it
    static int strenFeeOfKey(Key key);
    static int strenProbOfKey(Key key) { return strenColumn(key, "levelup_rate_") / 100; }  // Per cent.
    static int strenStoneOfKey(Key key) { return strenColumn(key, "levelup_need_num_"); }
    static int playerLvOfNeed() { return smithyDemand()["level"].asInt(); }  // 0: it is at its top.
    static int feeOfNeed() { return smithyDemand()["coin"].asInt(); }

    // --- Recipes, named after what they make. Their materials count from 1.
    static ItemStack materialOfCompose(Id recipe, int slot);
    static std::string matelOfCompose(Id recipe, int slot) { return materialOfCompose(recipe, slot).id; }
    static int matelNumOfCompose(Id recipe, int slot) { return materialOfCompose(recipe, slot).count; }
    static int farmPointOfCompose(Id recipe);
    // Those of a label that the player has come to know.
    static Keys curComposes(int label);
    static Keys curComposesMerge(int label) { return curComposes(label); }
    static bool isHaveGemMerge() { return !curComposes(GemRecipes).empty(); }
    static bool isHaveEquipMerge();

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
    static Ref<Sprite> careerIcon(int career);
    static int SelPropType() { return instance()->m_caption; }  // A Caption.
    static void switchSelPropType() { instance()->m_caption = (SelPropType() + 1) % CaptionCount; }
    // The order in which a hero's page offers each type.
    static int getHeroSelEquipOrder(int type);
    static void setHeroSelEquipOrder(int type, int order);

    // --- Requests
    // A perfect one costs luck stones and never fails. `done` hears whether it succeeded.
    static void startStren(Key key, bool perfect, ForView<bool> done);
    static void startExpan(ForView<> done);  // Of the smithy.
    static void startEquipCompose(Id recipe, ForView<> done);
    static void startGemCompose(Id recipe, ForView<> done);
    static void startSell(const Keys& keys, ForView<> done);
    static void expand(ForView<> done);
    static void expandNoCallback() { expand({}); }
    // What the guides of strengthening and of forging give to begin with.
    static void goto_get_a_equip(ForView<> done);
    static void goto_get_duanzaocailiao(ForView<> done);

    // --- The inlay in hand: gems are picked hole by hole, then sent together.
    static const std::string& inlayKey() { return player().inlay.key; }
    static std::string newAddGem(int hole);
    static void didSelectGem(int hole, const std::string& gemId);  // Empty: none after all.
    static void clearAddGems() { player().inlay.picked = {}; }
    static Gems gemsForHole(int hole);
    // Both are over when `done` runs: it hears what was picked, or whether the gem came out whole.
    static void startMosaic(ForView<std::array<std::string, HoleCount>> done);
    static void startRemoveGem(int hole, Removal removal, ForView<bool> done);

    // --- A hero's equipment. Each place is a request of its own, and `changed` runs after each.
    static void autoEquip(const std::string& heroKey, ForView<> changed = {});
    static bool checkBetterEquip(const std::string& heroKey);
    static void autoUnload(const std::string& heroKey, ForView<> changed = {});

    // --- Pages. Below the level for equipment nearly all of them only say so.
    static bool isEquipOpened();
    static void backToCity();  // With the smithy open.
    // {"from": "element", "eid": id} makes it a chooser.
    static void showEquipBag(const JsonValue& parameters = {});
    // {"equips": keys} can be turned through. Pushed, and only to look at,
    static void quickEquipDetail(Key key, const JsonValue& parameters = {});
    // or in place of the running page, with all that can be done to it.
    static void enterEquipDetail(Key key, const Keys& keys);
    static void showEquipBaseInfo(Id id);                      // Its page of the handbook, pushed.
    static void enterStren(const JsonValue& parameters = {});  // {"from": "VWMenuPage"}
    static void showSelectEquip(const JsonValue& parameters = {});
    // {"equip": key}; with "sceneType": "quick" the way back leads to "hero".
    static void quickEquipStren(const JsonValue& parameters);
    static void didSelectEquip(Key key, const JsonValue& parameters);  // With those of the chooser.
    static void showAnvil(ForView<> raised = {});
    static void selectEquip(Key key) { player().strenKey = key; }
    static void enterMosaic(const JsonValue& parameters = {});  // {"from": "vwmenupage"}
    static void showSelMosaicEquip(const JsonValue& parameters = {});
    static void didSelectMosaicEquip(Key key, const JsonValue& parameters);
    static void showEquipMosaic();                              // Of the inlay in hand.
    static void quickEquipMosaic(const JsonValue& parameters);  // As quickEquipStren().
    static void showSelGems(int hole);
    // {"filter", "from", "to"}; with `quickMerge` also "quickHero", to whom it leads back, and "equipIndx".
    static void showEquipMergeList(const JsonValue& parameters, bool firstTab, bool quickMerge);
    static void showGemMergeList();
    static void showSourcesOf(Id item, const std::string& from);  // The stages that drop it.
    static Ref<VWidget> makeMainBoard();                          // For the city to show.
    static void showEquipMergeDetail(Id recipe);
    static void showGemMergeDetail(Id recipe) { showEquipMergeDetail(recipe); }

    // --- Steps of the guides, which light a node of the running page; they count from 1.
    static void equip_tutorial(int step, Node* target);
    static void duanzao_tutorial(int step, Node* target);
    static void endGuideStep() { instance()->m_guide.stop(); }  // The end of its page does so too.

    // Where the list of recipes stands; it opens there again.
    struct RecipeChoice {
        int tab = Weapon;  // 5: gems.
        int kind = 0;
        int stars = 0;
        bool isQuick = false;
        std::string quickHero;
    };
    static RecipeChoice& recipeChoice() { return player().recipes; }

private:
    struct Inlay {
        std::string key;
        JsonValue origin;  // The parameters of its page, which makes way for the choice of each gem.
        std::array<std::string, HoleCount> picked;
    };
    struct Player {
        JsonValue pieces;  // By key.
        int max = 0;
        int used = 0;
        std::string strenKey;  // The piece that was strengthened last.
        Inlay inlay;
        RecipeChoice recipes;
    };

    static Player& player() { return instance()->m_player; }
    static const JsonValue& row(Id id) { return instance()->m_equips[id]; }
    static const JsonValue& record(Key key) { return player().pieces[key]; }
    static const JsonValue& smithyDemand();
    static int strenColumn(Key key, const char* prefix);
    static std::string nameOfType(int type);  // For the trackers.
    void trackEquipInfo(const JsonValue& pieces) const;
    // What the hero should wear in this place instead; empty when all is well.
    static std::string betterEquip(const std::string& heroKey, int type);

    Table m_equips{"json/equip.json"};
    Table m_forges{"json/forge.json"};
    Table m_composes{"json/compose.json"};
    Table m_anvil{"json/anvil.json"};
    Table m_gems{"json/gem.json"};
    Player m_player;
    Guide m_guide;
    int m_caption = ShowsProp;
    std::array<int, Treasure + 1> m_heroSelEquipOrder{GradeDown, GradeDown, GradeDown, GradeDown, GradeDown};
};
