#pragma once

#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/Modules/Social/Exploration/ExplorationResult.h"

// Expeditions: the routes, the heroes who are away for some hours, and the choice for the next one.
class MExploration : public Module, public MUpdateDependency {
public:
    using Area = const std::string&;
    using Keys = std::vector<std::string>;
    static constexpr const char *Map = "item_4009", *GuidedRoute = "expl_00";

    static MExploration* instance();

    bool isAvailable() override;
    void onUpdateFinished() override { m_routes.load(); }
    void updateData(const JsonValue& data) override { mergeMember(m_player.state, data, "explore"); }
    void onLogout() override { m_player = {}; }
    void openPage(const JsonValue& parameters, View* owner) override;
    void goOn(bool hasChosenHeroes);  // From the farm, or from the choice of heroes, also in the midst of the
                                      // lesson.
    static void pushView();

    // --- Routes
    static Keys get_explore_area();  // Those that are offered.
    static bool isKnown(Area area) { return !route(area).isNull(); }  // Else only to a newer table.
    static std::string nameOfRoute(Area area);
    static std::string powerOfRoute(Area area) { return route(area)["difficulty_3"].toText(); }
    static int get_time_limit(Area area);
    static int mapsNeededFor(Area area);  // The day's first needs none.
    static std::vector<int> naturesOf(Area area, int section);
    static std::vector<Element> previewOf(Area area, int section);
    static int doubledSectionOf(Area area);  // 0: none.

    // --- The one that runs
    static std::string get_explore_ex_area() { return state()["ex_area"].asText(); }
    // When it began; 0: there is none.
    static long get_explore_ex_time() { return state()["ex_time"].asTime(); }
    static Keys get_explore_samurai();
    static long get_remained_time_int(Area area);
    static int get_need_money(Area area);  // Diamonds, to end it at once.
    static bool isExploring() { return get_remained_time_int(get_explore_ex_area()) > 0; }

    // --- The choice for the next one; kept on the device.
    static Keys get_m_hero_array();  // Without those who have gone or are in use since.
    static void getDataFrom_VStren(const Keys& keys);
    static void setDataFrom_zidong();
    static std::string get_route_bendi();
    static void set_route(Area area);
    static int get_strengthofheros();  // Of those who are away, else of the chosen.

    // --- Requests. The end of an expedition also ends the choice.
    static void explore_go();
    static void explore_finish(ForView<ExplorationResult> told);
    static void explore_give_up();
    static void explore_clear_cold(int price, ForView<> paid);

private:
    struct Player {
        JsonValue state;
    };

    static const JsonValue& route(Area area) { return instance()->m_routes[area]; }
    static const JsonValue& state() { return instance()->m_player.state; }
    static bool isFirstOfDay() { return state()["finish_times"].asInt() < 1; }

    Table m_routes{"json/explore.json"};
    Player m_player;
};
