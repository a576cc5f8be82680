#pragma once

#include "Classes/ModuleBase/Module.h"

// Awards for logging in, day after day. Its page isn't built yet.
class MCheckIn : public Module {
public:
    static MCheckIn* instance();

    void showView(const JsonValue& parameters, View* owner) override;
};
