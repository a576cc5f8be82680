#pragma once

#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"

// The server's activities, as far as the city's buttons tell of them: what is new, and what can be claimed.
// Their hall isn't built yet.
class MActivity : public Module, public MUpdateDependency {
public:
    static MActivity* instance();

    static int numOfShortActiviy();  // Those with something to claim.
    static bool isHasShortActivityReward() { return numOfShortActiviy() > 0; }
    static bool isHasNewHuodong();
    static bool isTurnplateOpen() { return !openWheel().isNull(); }
    static int timesForFreeTurnplate() { return openWheel()["free_time"].asInt(); }

    static const JsonValue& get_activity_lj() { return instance()->m_fund.rows(); }  // The fund, by level.

    void onUpdateFinished() override { m_fund.load(); }
    void updateData(const JsonValue& data) override;
    void onLogout() override { m_player = {}; }

    static void get_activity_client_data();  // Opens the hall.
    static void show_VWActivity_personal_kuang();

private:
    struct Player {
        JsonValue claims;   // By kind and key: {"c0": …, "c1": …}, one counter a step.
        JsonValue limited;  // The time-limited activities, by key.
        JsonValue wheels;
    };

    static const JsonValue& openWheel();

    Table m_fund{"json/cash.json"};
    Player m_player;
};
