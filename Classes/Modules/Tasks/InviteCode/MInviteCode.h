#pragma once

#include "Classes/ModuleBase/Module.h"

// Codes with which players invite each other. Their page isn't built yet.
class MInviteCode : public Module {
public:
    static MInviteCode* instance();

    static bool hasNewReward();

    void showView(const JsonValue& parameters, View* owner) override;
};
