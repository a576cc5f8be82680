#pragma once

#include "Classes/ModuleBase/Module.h"

// The money tree, a game that comes as an activity. Its page isn't built yet.
class MMoneyTree : public Module {
public:
    static MMoneyTree* instance();

    static MMoneyTree* getInstance() { return instance(); }

    static bool isOpen();
    static int getActivityUsedFreeTime() { return instance()->m_activity["used_free_times"].asInt(); }
    // Takes the activities of this kind, by key; the first counts.
    void updateData(const JsonValue& activities) override;
    void onLogout() override { m_activity = {}; }

    void showView(const JsonValue& parameters = JSON_NULL, View* owner = nullptr) override;

private:
    JsonValue m_activity;
};
