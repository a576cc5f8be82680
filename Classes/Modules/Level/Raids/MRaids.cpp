/*
 * Asks the server to sweep a stage a number of times, and checks beforehand whether the stamina
 * suffices. The two are separate: raidsAnyTimes() doesn't check stamina, so that is up to its
 * caller.
 */
#include "Classes/Modules/Level/Raids/MRaids.h"

#include "Classes/ModuleBase/MNetwork.h"
#include "Classes/Modules/Bag/VWBagUse.h"
#include "Classes/Modules/PlayerData/MPlayerData.h"

void MRaids::raidsAnyTimes(const std::string& stage, int times, ForView<JsonValue> swept) {
    MNetwork::request({"Guanka.sweep", stage, times}, {.answered = [=](const JsonValue& reply) {
                          // The reply is const, so a copy takes the stage and the times before it
                          // goes to the view.
                          JsonValue sweep = reply["data"];
                          sweep.set("stageId", stage);
                          sweep.set("times", times);
                          swept(sweep);
                      }});
}

bool MRaids::hasStamina(int needed) {
    if (MPlayerData::AP() >= needed) return true;
    // Besides returning false, this offers the player a way to refill.
    VWBagUse::offer(Pool::AP);
    return false;
}
