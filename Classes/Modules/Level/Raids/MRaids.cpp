#include "Classes/Modules/Level/Raids/MRaids.h"

#include "Classes/ModuleBase/MNetwork.h"
#include "Classes/Modules/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Toolbox.h"

void MRaids::raidsAnyTimes(const std::string& stage, int times, ForView<JsonValue> swept) {
    MNetwork::request({"Guanka.sweep", stage, times}, {.answered = [=](const JsonValue& reply) {
                          JsonValue sweep = reply["data"];
                          sweep.set("stageId", stage);
                          sweep.set("times", times);
                          swept(sweep);
                      }});
}

bool MRaids::hasStamina(int needed) {
    if (MPlayerData::AP() >= needed) return true;
    toast("体力不足");
    return false;
}
