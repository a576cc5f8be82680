#pragma once

#include <string>

#include "Classes/ModuleBase/ForView.h"
#include "engine/core/JsonValue.h"

class Node;

// Sweeps: the server plays a stage that was won with three stars once more, without a battle.
class MRaids {
public:
    // `swept` gets what VWRaids shows: the reply's "award", with the "stageId" and the "times" asked for.
    static void raidsAnyTimes(const std::string& stage, int times, ForView<JsonValue> swept);
    static void showSweep(Node* page, const JsonValue& sweep);
    // The key of the server's text; null when the stage may be swept.
    static const char* whyNoSweep(const std::string& stage);
    static bool maySweep(const std::string& stage);  // Or says why not.
    // Reopens the page that the "from" of a closing dialog names, if that is one which made way for it.
    static void returnTo(const std::string& from);
    // False, and the player is offered more, when they have less.
    static bool hasStamina(int needed);
};
