#pragma once

#include "Classes/ModuleBase/Module.h"

// The hot spring, where players chat. Its page isn't built yet.
class MBathhouse : public Module {
public:
    static MBathhouse* instance();

    bool isAvailable() override;
    static bool isOpen();  // The server has named a room.

    // The chat kit runs from the first login to the end of the process.
    static void initGotype();
    static void endChat();

    static void enterBathhouse(const JsonValue& parameters);
};
