#pragma once

#include "Classes/ModuleBase/Module.h"

// The board of announcements: whether it has news, and is due by itself. Its page isn't built yet.
class MAnnounce : public Module {
public:
    static MAnnounce* instance();

    static bool hasNewAnnounce() { return instance()->m_player.news.toInt() != 0; }
    // The board is about to open by itself, so other notices wait. Decided once a login; over once it has.
    static bool getIsInCity();
    void updateData(const JsonValue& data) override { mergeMember(m_player.news, data, "board_new"); }
    void onLogout() override { m_player = {}; }

    void showView(const JsonValue& parameters, View* owner) override;

private:
    struct Player {
        JsonValue news;
        JsonValue isDue;  // Null until it is asked.
    };
    Player m_player;
};
