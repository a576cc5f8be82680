#pragma once

#include "Classes/ModuleBase/Module.h"

// The farm: its three fields and the three places to gather in. Its pages aren't built yet.
class MFarm : public Module {
public:
    static MFarm* instance();

    bool isAvailable() override;
    static bool isAssarted(int field);  // From 1.
    static bool isRipe();
    static bool canSearchResource();
    void updateData(const JsonValue& data) override;
    void onLogout() override { m_player = {}; }

    static void showLevelLimit();
    void showView(const JsonValue& parameters, View* owner) override;
    static void getHelp();  // Friends who water.

private:
    struct Player {
        JsonValue farm, gatherTimes;
    };
    Player m_player;
};
