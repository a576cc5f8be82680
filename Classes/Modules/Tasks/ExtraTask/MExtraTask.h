#pragma once

#include "Classes/ModuleBase/Module.h"

// The welfare hub: what waits there, counted from what other managers know. Its pages aren't built yet.
class MExtraTask : public Module {
public:
    static MExtraTask* instance();

    static int activeNum();
    static int todaysGoalNum();  // 1 while a goal of the first week can be claimed.
    static bool todaysGoal_is888();

    void showView(const JsonValue& parameters, View* owner) override;
};
