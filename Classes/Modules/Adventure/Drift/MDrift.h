#pragma once

#include <string>
#include <vector>

#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"

// Drift, the exploration of areas step by step: which areas there are, and where the player stands in them.
// Its pages aren't built yet.
class MDrift : public Module, public MUpdateDependency {
public:
    static MDrift* instance();

    using Id = const std::string&;

    static std::string areaAtIndex(int index);  // Empty past the end.
    static int countOfArea(Id area) { return subAreas(area).size(); }
    static std::string subAreaAtIndex(Id area, int index) { return subAreas(area)[index].asText(); }
    static bool isSPDrift(Id area) { return row(area)["special_quest"].asInt() == 1; }
    static std::string pathOfBgNameOfDrift(Id area) { return row(area)["ziyuan"].asText(); }
    void onUpdateFinished() override;

    bool isAvailable() override;
    static bool isAvailable(Id area);  // Those of the super bosses have their hours.
    static bool isOpen(Id area);
    static bool isThereBoss(Id area, Id subArea);
    static bool canAttackBoss(Id area, Id subArea);
    static int countOfTask() { return instance()->m_player.tasks.size(); }
    static bool hasSPBoss() { return instance()->m_player.superBossTime > 0; }
    static bool isSPBossShared() { return instance()->m_player.superBossShared > 0; }
    static int DP();
    static int DPMax();
    static int nextDPRecover();
    static int allDPRecover();

    // Every reply goes to updateDP(); to updateData() only the first, and those that concern drift.
    void updateDP(const JsonValue& data);
    void updateData(const JsonValue& data) override;
    void onLogout() override { m_player = {}; }

    static void showLevelLimit();
    void showView(const JsonValue& parameters, View* owner) override;
    static bool showMap(Id area, Id subArea, bool fromOutside);  // False: it did not open.
    static void showScene(Id area, Id subArea);
    static void showBossResult(Id area, Id subArea);
    static void findBoss(Id area);

private:
    struct Player {
        JsonValue areas, tasks, hours;
        int superBossTime = 0, superBossShared = 0;
    };

    static const JsonValue& row(std::string_view area) { return instance()->m_areas[area]; }
    static const JsonValue& subAreas(Id area) { return row(area)["areas"]; }

    Table m_areas{"json/piaoliu.json"};
    Table m_subAreas{"json/piaoliu_area.json"};
    std::vector<std::string> m_ordinary, m_special;  // By level.
    Player m_player;
};
