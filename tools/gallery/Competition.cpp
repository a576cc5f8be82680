// How scripts reach the competitions without walking there, and the one dialog to which nothing leads.
#include "Classes/Modules/Competition/Arena/MArena.h"
#include "Classes/Modules/Competition/Tower/Floor/FloorDialogs.h"
#include "Classes/Modules/Competition/Tower/MTower.h"
#include "Classes/Modules/Competition/TrialArena/MTrialArena.h"
#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "tools/driver/PageSteps.h"

// Each entry pairs a name with what to call on the script's parameters. The arena gets them whole,
// "trial" ignores them, and the others pick out single fields.
static const PageOpener competitionPages[] = {
    {"arena", MArena::showArenaMain},
    {"trial", [](const JsonValue&) { MTrialArena::instance()->showView(); }},
    {"tower_floor",
     [](const JsonValue& parameters) { MTower::enter({.floor = parameters["floor"].asInt()}); }},
    {"VSummon",
     [](const JsonValue& parameters) {
         // With "from_city" set, this place goes unused: showEggView takes none, so "tower"
         // matters only when "from_city" is false.
         const auto place = parameters["tower"].asBool() ? MEgg::Place::Tower : MEgg::Place::Hall;
         parameters["from_city"].asBool() ? MTower::showEggView() : MEgg::showSummon(place);
     }},
    {"floor_reward",
     [](const JsonValue& parameters) { VWTowerLayerReward::showFor(parameters["floor"].asInt()); }},
};
