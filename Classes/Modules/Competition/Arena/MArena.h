#pragma once

#include "Classes/ModuleBase/Module.h"

// The ranked arena: its gate and the player's score. Its pages aren't built yet.
class MArena : public Module {
public:
    static MArena* instance();

    bool isAvailable() override;
    static int arenaScore() { return instance()->m_score; }
    void updateData(const JsonValue& data) override;
    void onLogout() override { m_score = 0; }

    static void showArenaMain(const JsonValue& parameters);
    static void showArenaChange(const JsonValue& parameters);

private:
    int m_score = 0;
};
