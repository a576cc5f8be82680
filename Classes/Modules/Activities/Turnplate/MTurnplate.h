#pragma once

#include "Classes/ModuleBase/Module.h"

// The lucky wheel; MActivity knows when it turns. Its page isn't built yet.
class MTurnplate : public Module {
public:
    static MTurnplate* instance();

    void showView(const JsonValue& parameters, View* owner) override;
};
