/*
 * Gives typed access to the drift's tables, so that callers need not know the names of columns.
 * The functions are static and read one set of tables kept by the session. Public ones take an
 * area's or sub-area's id, while rows of chests and games are left to the derived class, which
 * knows from the player's state which of them is meant.
 */
#pragma once

#include <string>
#include <vector>

#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "engine/Geometry.h"

// The first part of MDrift: what the tables say of areas, sub-areas, chests and commissions.
class DriftTables : public MUpdateDependency {
public:
    using Id = const std::string&;
    using Ids = std::vector<std::string>;
    static constexpr const char *EyeItem = "item_1012", *MasterKey = "item_9001";

    // --- Areas
    static const JsonValue& row(std::string_view area) { return tables().areas[area]; }
    static std::string areaAtIndex(int index);  // Of the ordinary ones; empty past the end.
    static std::string nameOfDrift(Id area) { return row(area)["drift_name"].asText(); }
    static std::string descOfDrift(Id area) { return row(area)["drift_desc"].asText(); }
    static std::string titleOfDrift(Id area) { return row(area)["drift_title"].asText(); }
    static int levelOfDrift(Id area) { return row(area)["lv"].asInt(); }
    // Decides into which of the two lists an area goes, and so which conditions apply on entering
    // it.
    static bool isSPDrift(Id area) { return row(area)["special_quest"].asInt() == 1; }
    static bool canUseEye(Id area) { return row(area)["yan_on"].asInt() == 1; }
    static std::string imageOfDrift(Id area) { return picture(row(area)["icon"].asText()); }
    static std::string bgOfArea(Id area) { return picture(row(area)["ziyuan2"].asText()); }
    // The bare name, as battles take it for their background; pathOfBgOfDrift() makes a path of
    // it.
    static std::string pathOfBgNameOfDrift(Id area) { return row(area)["ziyuan"].asText(); }
    static std::string pathOfBgOfDrift(Id area);
    // Bosses are numbered from 0 up to this count, and bossAtIndex() takes such a number.
    static int countOfBossOfArea(Id area) { return row(area)["area_boss"].size(); }
    static std::string bossAtIndex(Id area, int index);  // A monster.

    // --- Sub-areas
    static int countOfArea(Id area) { return row(area)["areas"].size(); }
    // "areas" is no column of the file but is filled in by onUpdateFinished(). The index should
    // stay below countOfArea().
    static std::string subAreaAtIndex(Id area, int index) { return row(area)["areas"][index].asText(); }
    static int indexOfSubArea(Id area, Id subArea);  // Or -1.
    static std::string imageOfSubArea(Id subArea, bool isSelected);
    static Vec2 positionOfSubArea(Id subArea);
    // Drift points for a single step; costOfQuickDrift() multiplies it by the steps that remain.
    static int consumeOfSubArea(Id subArea) { return rowOfSubArea(subArea)["consume"].asInt(); }
    // Steps are counted from 1 to this number. A player who stands beyond it has reached the boss.
    static int countOfStepsOfSubArea(Id subArea) { return rowOfSubArea(subArea)["linear"].asInt(); }

    // --- Commissions; see Commission.h
    static const JsonValue& rowOfTask(Id task) { return tables().tasks[task]; }

    // Has to run before the lists of areas and sub-areas can be used, and may run again after a
    // later update.
    void onUpdateFinished() override;

protected:
    // A reference to the list itself, which is cleared and refilled when new tables arrive, so it
    // should not be kept across an update.
    static const Ids& areas(bool special) { return special ? tables().special : tables().ordinary; }
    static const JsonValue& rowOfChest(std::string_view chest) { return tables().chests[chest]; }
    static const JsonValue& rowOfGame(std::string_view game) { return tables().games[game]; }

private:
    // Held by the session rather than by a static variable, so the tables are fetched through
    // tables() each time.
    struct Tables : Module {
        Table areas{"json/piaoliu.json"};
        Table subAreas{"json/piaoliu_area.json"};
        Table tasks{"json/piaoliu_task.json"};
        Table chests{"json/chest.json"};
        Table games{"json/game_1.json"};
        Ids ordinary, special;  // By level.
    };

    static Tables& tables();
    static const JsonValue& rowOfSubArea(Id subArea) { return tables().subAreas[subArea]; }
    static std::string picture(Id name) { return "download/images/drift/" + name + ".png"; }
};
