#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/Modules/Adventure/Drift/Encounter.h"
#include "engine/Geometry.h"

class VWidget;

// Drift, the exploration of areas step by step. An area has sub-areas, each a straight path to a flag, and
// bosses that hide at their ends; when all are beaten it is passed, and can be explored anew. The special
// areas have their hours, and bring out super bosses.
class MDrift : public Module, public MUpdateDependency {
public:
    using Id = const std::string&;
    using Ids = std::vector<std::string>;
    static constexpr const char *EyeItem = "item_1012", *MasterKey = "item_9001";

    static MDrift* instance();
    void onUpdateFinished() override;

    // --- Areas
    static const JsonValue& row(std::string_view area) { return instance()->m_areas[area]; }
    static std::string areaAtIndex(int index);  // Of the ordinary ones; empty past the end.
    static std::string nameOfDrift(Id area) { return row(area)["drift_name"].asText(); }
    static std::string descOfDrift(Id area) { return row(area)["drift_desc"].asText(); }
    static std::string titleOfDrift(Id area) { return row(area)["drift_title"].asText(); }
    static int levelOfDrift(Id area) { return row(area)["lv"].asInt(); }
    static bool isSPDrift(Id area) { return row(area)["special_quest"].asInt() == 1; }
    static bool canUseEye(Id area) { return row(area)["yan_on"].asInt() == 1; }
    static std::string imageOfDrift(Id area) { return picture(row(area)["icon"].asText()); }
    static std::string bgOfArea(Id area) { return picture(row(area)["ziyuan2"].asText()); }
    static std::string pathOfBgNameOfDrift(Id area) { return row(area)["ziyuan"].asText(); }
    static std::string pathOfBgOfDrift(Id area);
    static int countOfBossOfArea(Id area) { return row(area)["area_boss"].size(); }
    static std::string bossAtIndex(Id area, int index);  // A monster.

    // --- Sub-areas
    static int countOfArea(Id area) { return row(area)["areas"].size(); }
    static std::string subAreaAtIndex(Id area, int index) { return row(area)["areas"][index].asText(); }
    static int indexOfSubArea(Id area, Id subArea);  // Or -1.
    static std::string imageOfSubArea(Id subArea, bool isSelected);
    static Vec2 positionOfSubArea(Id subArea);
    static int consumeOfSubArea(Id subArea) { return instance()->m_subAreas[subArea]["consume"].asInt(); }
    static int countOfStepsOfSubArea(Id subArea) { return instance()->m_subAreas[subArea]["linear"].asInt(); }

    // --- What is open
    bool isAvailable() override;
    static bool isAvailable(Id area);  // Within its hours.
    static Ids openAreas(bool special);
    static bool isOpen(Id area);
    static void showNewDrift(bool special);  // Says once that one has opened.

    // --- How far the player has come
    static int timesOfDrift(Id area) { return mine(area)["finish_times"].asInt(); }
    static int countOfSeal(Id area) { return mine(area)["seal"].asInt(); }
    static float feverOfArea(Id area);              // Per cent.
    static int stepOfSubArea(Id area, Id subArea);  // From 1; the flag is one beyond the last.
    static bool isCompleted(Id area, Id subArea) { return mine(area, subArea)["complete"].toBool(); }
    static bool isCompleted(Id area);
    static int countOfCompleted(Id area);
    static bool isExploring(Id area);
    static bool canTakeAward(Id area, Id subArea) { return mine(area, subArea)["award"].asInt() == 1; }
    static bool isPassed(Id area) { return !area.empty() && player().passed == area; }
    static JsonValue takePassAward(Id area);  // Null when none waits to be shown.
    static void clear(Id area);               // Its exploration has ended.

    static int bossIndexOfArea(Id area, Id subArea);  // Of the living one that stands there, or -1.
    static bool isThereBoss(Id area, Id subArea) { return bossIndexOfArea(area, subArea) >= 0; }
    static bool canAttackBoss(Id area, Id subArea);
    static bool isBossDeadAtIndex(Id area, int index);
    static int countOfShowBoss(Id area);
    static int countOfDeadBoss(Id area);
    static bool hasSPBoss() { return player().superBossTime > 0; }
    static bool isSPBossShared() { return player().superBossShared > 0; }

    static bool isThereChest(Id area, Id subArea) { return !mine(area, subArea)["chest"].asText().empty(); }
    static std::string keyOfChestOfSubArea(Id area, Id subArea) {
        return chest(area, subArea)["box_type"].asText();
    }
    static int consumeOfChest(Id area, Id subArea) { return chest(area, subArea)["drop3_consume"].asInt(); }
    static bool isThereGame(Id area, Id subArea) { return !mine(area, subArea)["game"].isNull(); }
    static std::string revealOfGameOfSubArea(Id area, Id subArea);  // The prize, an item.

    // What the map shows of a sub-area; it plays the difference to what it showed last.
    struct Marks {
        int boss = -1;
        bool isCompleted = false;
        bool operator==(const Marks&) const = default;
    };
    static std::vector<Marks> marksOf(Id area);
    static std::vector<Marks>& shownMarks(Id area);

    // --- Commissions; see Commission.h
    static const JsonValue& rowOfTask(Id task) { return instance()->m_tasks[task]; }
    static int countOfTask() { return player().tasks.size(); }
    static std::string taskAtIndex(int index) { return player().tasks[index].toText(); }
    static bool isMyTask(Id task);
    static const JsonValue& awardOfTask(Id task) { return player().taskAwards[task]; }

    // --- Energy
    static int DP();
    static int DPMax();
    static int nextDPRecover();
    static int allDPRecover();
    static bool canDrift(Id subArea) { return DP() >= consumeOfSubArea(subArea); }
    static int costOfQuickDrift(Id area, Id subArea);

    // Every reply goes to updateDP(); to updateData() only the first, and those that concern drift.
    void updateDP(const JsonValue& data);
    void updateData(const JsonValue& data) override;
    using Module::updateData;
    void onLogout() override { m_player = {}; }

    // --- Requests (DriftRequests.cpp)
    struct Walk {
        std::string area, subArea;
        std::function<void(const Encounter&)> met;
        ForView<> failed;  // However it came to nothing.
    };
    static void go(const Walk& walk);  // A step, or the sub-area's award where that waits.
    static void takeAward(const Walk& walk);
    static void openChest(const Walk& walk, Id key);  // "master_key", the chest's own key, or "energy".
    static void playGame(const Walk& walk);
    static void playGameEnd(const Walk& walk, const JsonValue& award);
    static void takeFeverAward(const Walk& walk);
    static void quickDrift(Id area, Id subArea, ForView<JsonValue> gained);
    static void cancelDrift(Id area, ForView<> done);
    static void findBoss(Id area);
    static void whenBossIsFound(ForView<> found) { player().bossFound = std::move(found); }
    static void doTask(Id task, ForView<bool> delivered);  // Hears false however it came to nothing.
    static void cancelTask(Id task, ForView<bool> cancelled);
    static void attack(Id area, Id subArea);

    // --- Pages
    static void showLevelLimit();
    void showView(const JsonValue& parameters, View* owner) override;  // "SP", "area", "mark"
    static bool showMap(Id area, Id subArea, bool fromOutside);        // False: it did not open.
    static void showScene(Id area, Id subArea);
    static void showBossResult(Id area, Id subArea);
    static void returnTo(const JsonValue& place);  // As far in as its "area" and "subArea" say.
    static Ref<VWidget> makeEntry();
    static Ref<VWidget> makeTaskList();

private:
    struct Player {
        JsonValue areas, tasks, hours, taskAwards, passAwards;
        std::string passed;
        int superBossTime = 0, superBossShared = 0;
        bool hasNewArea[2] = {};  // Ordinary, special.
        std::map<std::string, std::vector<Marks>> shownMarks;
        ForView<> bossFound;
    };

    static Player& player() { return instance()->m_player; }
    static const JsonValue& mine(Id area) { return player().areas[area]; }
    static const JsonValue& mine(Id area, Id subArea) { return mine(area)["area"][subArea]; }
    static const JsonValue& chest(Id area, Id subArea);
    static std::string picture(Id name) { return "download/images/drift/" + name + ".png"; }

    Table m_areas{"json/piaoliu.json"};
    Table m_subAreas{"json/piaoliu_area.json"};
    Table m_tasks{"json/piaoliu_task.json"};
    Table m_chests{"json/chest.json"};
    Table m_games{"json/game_1.json"};
    Ids m_ordinary, m_special;  // By level.
    Player m_player;
};
