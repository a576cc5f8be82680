#pragma once

#include "Classes/ModuleBase/Module.h"

// The day's missions of a guild member: how many wait to be claimed. Their pages aren't built yet.
class MGuildMission : public Module {
public:
    static MGuildMission* instance();

    static int countOfCompletingMissions();
    static bool canTakeFinalAward();
    void updateData(const JsonValue& data) override;
    void onLogout() override { m_player = {}; }

    void showView(const JsonValue& parameters, View* owner) override;
    static void showGuildLevel(const JsonValue& parameters);

private:
    struct Player {
        JsonValue missions;
        int finished = 0, needed = 0, awardsTaken = 0;
    };
    Player m_player;
};
