#pragma once

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/Modules/Competition/Duels/DuelLog.h"
#include "Classes/Modules/Competition/Tower/FloorList.h"
#include "Classes/Modules/Competition/Tower/TowerTables.h"

struct BattleKind;

// How the tower is opened.
struct TowerVisit {
    int floor = 0;            // 0: where the player has climbed to.
    bool opensRules = false;  // If that floor is the player's.
    bool frees = false;       // A hero from the floor's lineup; so also for who holds none.
    bool hasSetRule = false;  // It says so.
};

// The tower: the player climbs it guardian by guardian, may hold one floor as its lord, and at night robs the
// lords of others. Each fight costs a token. Its hub also leads to the other competitions.
class MTower : public Module, public TowerTables {
public:
    // What a floor is to the player, now.
    enum FloorState { Guarded, Own, Free, Held, Protected, Robbable };

    static MTower* instance();
    static const BattleKind GuardianFight, LordFight;
    bool isAvailable() override;
    static bool isTowerOpened() { return instance()->m_player.isOpen; }  // As the server last said.

    // --- The player
    static Amount get_prestige_oftower() { return tower()["prestige"].asAmount(); }
    static Amount get_total_award_gold() { return awardOf(tower()["total_award"]).gold; }
    static int get_num_Oftower() { return tower()["num"].asInt(); }  // Tokens.
    static int get_num_max_Oftower() { return tower()["num_max"].asInt(); }
    static int get_climb_floor_Oftower() { return tower()["climb_floor"].asInt(); }
    static int get_best_floor_Oftower() { return tower()["best_floor"].asInt(); }
    static bool get_have_boss_Oftower() { return tower()["have_boss"].asInt() == 1; }  // On the first floor.
    static int get_occupy_floor() { return std::max(tower()["occupy_floor"].asInt(), 0); }  // 0: none.
    static std::string get_occupy_rule_Oftower() { return tower()["occupy_rule"].toText(); }
    static std::vector<DuelReport> get_battle_log_Oftower();
    static int knownProperties();         // Of a guardian: one more for each defeat, all on old ground.
    static Award earnings();              // For each ten minutes, where the player stays.
    static int costOfChannel(int floor);  // In tokens.
    static int getLastFloor() { return instance()->m_player.lastFloor; }
    static void setLastFloor(int floor) { instance()->m_player.lastFloor = floor; }

    // --- Floors
    static FloorLord lordOf(int floor) { return FloorList::lordIn(instance()->m_player.floors, floor); }
    static FloorState stateOf(int floor);
    static long get_Tower_wudi_Time(int floor);  // The seconds for which its lord is still protected.
    static bool ishasRobed_anyfloor(int floor);
    // Would a stay there earn more, for a guild mate who is its lord?
    static bool hasGuildBonus(int floor, const std::string& lord);
    void updateData(const JsonValue& data) override;
    void onLogout() override { m_player = {}; }

    // --- Requests
    enum Way { OnFoot, Down, ByChannel };
    static void tower_enter(ForView<> done);
    static void tower_enter_floor(int floor, Way way, ForView<> done);
    static void tower_tower_update(int floor, ForView<> done);
    static void tower_owner_fight(int floor, ForView<> done);  // Takes a free floor.
    static void tower_rob(int floor);
    static void tower_tower_buy(int tokens, ForView<> paid);
    static void tower_tower_list(ForView<FloorList, FloorList> done);  // The top, and around the player.
    static void tower_tunnel_list(ForView<FloorList> done);
    static void tower_set_rule(const std::string& rule, ForView<> done = {});

    // --- Pages; the first three ask the server whether the tower is open
    static void enter(const TowerVisit& visit = {});
    void openPage(const JsonValue&, View*) override { enter(); }
    static void tower_isopen();  // The hub.
    static void showTowerRuleView();
    static void showEggView();  // Summons for prestige.

private:
    struct Player {
        JsonValue tower, floors;
        bool isOpen = false;
        int lastFloor = 0;
    };

    static const JsonValue& tower() { return instance()->m_player.tower; }
    static void checkOpen(std::function<void()> known);

    Player m_player;
};
