#pragma once

#include <string>

#include "Classes/ModuleBase/Module.h"

// The super bosses met while drifting: their hours, coins and calls for help. Their pages aren't built yet.
class MSPBoss : public Module {
public:
    static MSPBoss* instance();

    bool isAvailable() override;
    static bool isDoubleSPCoin(long time = -1);  // Below 0: now.
    static int SPCoin() { return instance()->m_player.record["money"].asInt(); }
    static int countOfRequest() { return instance()->m_player.callsForHelp; }
    static int SP();
    static int SPMax();
    void updateData(const JsonValue& data) override;
    void onLogout() override { m_player = {}; }

    static void showBoss(const std::string& boss, const JsonValue& parameters);
    static void showMyBoss(const JsonValue& parameters);
    static void showReport(const JsonValue& parameters);

private:
    struct Player {
        JsonValue record, hours;
        int callsForHelp = 0;
    };
    Player m_player;
};
