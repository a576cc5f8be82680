#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/Modules/Adventure/Drift/DriftTables.h"

class VWidget;
struct RequestOutcome;

struct BattleKind;

// Drift, the exploration of areas step by step. An area has sub-areas, each a straight path to a flag, and
// bosses that hide at their ends; when all are beaten it is passed, and can be explored anew. The special
// areas have their hours, and bring out super bosses.
class MDrift : public Module, public DriftTables {
public:
    static MDrift* instance();
    static const BattleKind BossFight;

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
    // Only newer tables have its key and its price.
    static bool isChestUnknown(Id area, Id subArea) { return chest(area, subArea).isNull(); }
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
    static const JsonValue& tasks() { return player().tasks; }  // Those held.
    static int countOfTask() { return tasks().size(); }
    static std::string taskAtIndex(int index) { return tasks()[index].toText(); }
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

    // --- Requests (DriftRequests.cpp); those of a walk are in DriftWalk.h
    // Drift takes its part of the reply before `answered` hears of it. `failed` runs however it came to
    // nothing.
    static RequestOutcome outcomeOf(std::function<void(const JsonValue& data)> answered,
                                    std::function<void()> failed);
    static void quickDrift(Id area, Id subArea, ForView<JsonValue> gained);
    static void cancelDrift(Id area, ForView<> done);
    static void findBoss(Id area);
    static void whenBossIsFound(ForView<> found) { player().bossFound = std::move(found); }
    static void doTask(Id task, ForView<bool> delivered);  // Hears false however it came to nothing.
    static void cancelTask(Id task, ForView<bool> cancelled);
    static void attack(Id area, Id subArea);

    // --- Pages
    static void showLevelLimit();
    void openPage(const JsonValue& parameters, View* owner) override;  // "SP", "area", "mark"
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
        std::int64_t superBossTime = 0;
        int superBossShared = 0;
        bool hasNewArea[2] = {};  // Ordinary, special.
        std::map<std::string, std::vector<Marks>> shownMarks;
        ForView<> bossFound;
    };

    static Player& player() { return instance()->m_player; }
    static const JsonValue& mine(Id area) { return player().areas[area]; }
    static const JsonValue& mine(Id area, Id subArea) { return mine(area)["area"][subArea]; }
    static const JsonValue& chest(Id area, Id subArea);

    Player m_player;
};
