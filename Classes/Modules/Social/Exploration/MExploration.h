#pragma once

#include <string>
#include <vector>

#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"

// Expeditions: heroes who are away for some hours, and those chosen to go next. Their page isn't built yet.
class MExploration : public Module, public MUpdateDependency {
public:
    static MExploration* instance();

    bool isAvailable() override;
    static std::string get_explore_ex_area() { return instance()->m_player.state["ex_area"].asText(); }
    // When it began; 0: there is none.
    static long get_explore_ex_time() { return instance()->m_player.state["ex_time"].asTime(); }
    static long get_remained_time_int(const std::string& area);
    static bool isExploring() { return get_remained_time_int(get_explore_ex_area()) > 0; }

    // The keys of the chosen heroes; kept on the device.
    static std::vector<std::string> get_m_hero_array();
    static void getDataFrom_VStren(const std::vector<std::string>& keys);
    // Of those who are away, else of the chosen.
    static int get_strengthofheros();

    void onUpdateFinished() override { m_routes.load(); }
    void updateData(const JsonValue& data) override { mergeMember(m_player.state, data, "explore"); }
    void onLogout() override { m_player = {}; }

    void showView(const JsonValue& parameters, View* owner) override;

private:
    struct Player {
        JsonValue state;
    };

    Table m_routes{"json/explore.json"};
    Player m_player;
};
