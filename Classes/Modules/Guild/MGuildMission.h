#pragma once

#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/Modules/Items/Item/Element.h"

struct BattleKind;

// The day's missions of a guild member, and the way into the guild's dungeon. The server draws and counts the
// missions; the dungeon's scenes and stages are MLevel's.
class MGuildMission : public Module, public MUpdateDependency {
public:
    using Id = const std::string&;
    enum Status { Running, Finished, Claimed };

    static MGuildMission* instance();
    static const BattleKind StageFight;  // In the dungeon.
    void onUpdateFinished() override { m_rows.load(); }
    void updateData(const JsonValue& data) override;
    void onLogout() override { m_player = {}; }

    static std::string nameOfMission(Id mission) { return row(mission)["task_name"].asText(); }
    static std::string descOfMission(Id mission) { return row(mission)["task_desc"].asText(); }
    static std::vector<Element> awardsOfMission(Id mission) {
        return Element::elementsOfData(row(mission)["reward"]);
    }
    static bool isSubmitMission(Id mission) { return row(mission)["type"].toText() == "6"; }
    static bool canSubmitMission(Id mission);

    static std::vector<std::string> missions();
    static int countOfMissions() { return static_cast<int>(missions().size()); }
    static int countOfCompletingMissions();
    static int statusOfMission(Id mission) { return task()["clan_task"][mission]["status"].asInt(); }
    static std::string progressOfMisssion(Id mission);  // "3/10"; empty for one that isn't counted.
    static int timesOfComplete() { return task()["clan_day_finish"].asInt(); }
    static int timesOfCompleteMax() { return task()["clan_task_max_finish_times"].asInt(); }
    static bool hasTakeFinalAward() { return task()["clan_task_award"].asInt() > 0; }
    static bool canTakeFinalAward() {
        return timesOfComplete() >= timesOfCompleteMax() && !hasTakeFinalAward();
    }
    static Element costOfReresh() { return instance()->m_player.fee; }

    static int triesLeftInDungeon();
    static bool isDungeonWaiting();  // It is open to the player today, and tries are left.

    static void refresh(ForView<> done = {});
    static void submitForMission(Id mission, ForView<> done);
    static void completeMission(Id mission, ForView<> done);
    static void takeAward(ForView<JsonValue> awarded);

    // Over `owner`, or the running page. {"level": true} begins with the dungeon's tab.
    void openPage(const JsonValue& parameters, View* owner) override;
    // A scene of the dungeon, with a stage's details open, and the lineup that fought last.
    static void showGuildLevel(Id scene, Id stage = {}, int team = -1);
    // To the hand-in, after which the missions come back, or to where the work is done. False: nothing
    // opened.
    static bool go(Id mission);

private:
    struct Player {
        JsonValue task;
        Element fee;
    };

    static const JsonValue& row(Id mission) { return instance()->m_rows[mission]; }
    static const JsonValue& task() { return instance()->m_player.task; }
    static std::vector<Element> wantedBy(Id mission);

    Table m_rows{"json/guild_task.json"};
    Player m_player;
};
