#pragma once

#include <string>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/WayBack.h"
#include "engine/core/JsonValue.h"

class VWidget;

// Sweeps: the server plays a stage that was won with three stars once more, without a battle.
class MRaids {
public:
    // Or offers more stamina, when the player has too little. `swept` gets what VWRaids shows: the reply's
    // "award", with the "stageId" and the "times" asked for.
    static void raidsAnyTimes(const std::string& stage, int times, ForView<JsonValue> swept);
    // The same from a dialog, whose place the result then takes. That leads back where the dialog would have.
    static void sweepFrom(VWidget& dialog, const std::string& stage, int times, const WayBack& back);
    // The key of the server's text; null when the stage may be swept.
    static const char* whyNoSweep(const std::string& stage);
    static bool maySweep(const std::string& stage);  // Or says why not.
    // Closes it, and reopens what had made way for it.
    static void leave(VWidget& dialog, const WayBack& back);
    // False, and the player is offered more, when they have less.
    static bool hasStamina(int needed);
};
