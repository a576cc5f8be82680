#pragma once

#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/Modules/Items/Item/Element.h"

// One offer of the farm's shop.
struct MFarmGoods {
    Element goods, price;
    bool isBought = false;
};

// The farm: three fields, three areas to gather in, and its shop. The server decides every outcome.
class MFarm : public Module, public MUpdateDependency {
public:
    static constexpr int Fields = 3;  // They count from 1.
    enum Area { Forest, Mountain, River };
    static constexpr Area Areas[] = {Mountain, Forest, River};  // As they are offered for an upgrade.
    // Both are -1 at the top level.
    struct Upgrade {
        Amount farmPoints = -1;
        int playerLevel = -1;
    };

    static MFarm* instance();

    bool isAvailable() override;
    void onUpdateFinished() override { m_levels.load(); }
    void updateData(const JsonValue& data) override;
    void onLogout() override { m_player = {}; }

    // --- Fields
    static bool isAssarted(int field);    // It is open,
    static int levelAssarted(int field);  // from this level of the player on.
    static bool isForcingSeed();          // Is the guide to sowing due?
    static bool isTherePlant(int field) { return !landOf(field).isNull(); }
    static std::string seedOfField(int field) { return landOf(field)["plant"].asText(); }
    static long secondsToRipe(int field);  // 0 without a plant.
    static bool isRipe(int field) { return isTherePlant(field) && secondsToRipe(field) == 0; }
    static bool isRipe();  // Any.
    static bool isGrowing();
    static int costOfRipening(int field);
    static std::vector<std::string> seeds();
    static Element bonusOfSeed(const std::string& seed);  // What the VIP level adds to its yield.

    // --- Areas
    static const char* keyOf(Area area);
    static int levelOf(Area area) { return instance()->m_player.farm[keyOf(area)]["level"].asInt(); }
    static long secondsToGather(Area area);
    static bool canSearchResource();  // In any.
    static Upgrade nextUpgradeOf(Area area);
    static bool canUpgrade(Area area);

    // --- The shop
    static int countOfGoods() { return instance()->m_player.shop["list"].size(); }
    static MFarmGoods goodsAtIndex(int index);
    static long shopRenewsAt() { return instance()->m_player.shop["ntime"].asTime(); }

    // --- Requests
    static void checkWater(std::function<void()> done = [] {});  // Also brings what a new day has renewed.
    static void plant(int field, const std::string& seed, ForView<> done);
    static void ripen(int field, int price, ForView<> done = {});
    static void harvest(int field, ForView<JsonValue> award);
    static void gather(Area area, ForView<JsonValue> award);
    static void upgrade(Area area, ForView<> done);
    static void watering(ForView<JsonValue> secondsByField);
    static void getStore(ForView<> listed = {});
    static void buy(int index, long listOf, ForView<> done = {});  // shopRenewsAt(), as the player saw it.
    static void startItemCompose(const std::string& id, ForView<> done);

    // --- Pages
    static void showLevelLimit();
    void openPage(const JsonValue& parameters, View* owner) override;  // "sub": "kitchen"
    static void getHelp();                                             // Friends who water.
    static void showItemMergeDetail(const std::string& id);

private:
    struct Player {
        JsonValue farm, gatherTimes, shop;
    };

    static const JsonValue& landOf(int field);

    Table m_levels{"json/farmsource.json"};
    Player m_player;
};
