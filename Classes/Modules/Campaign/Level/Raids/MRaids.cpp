/*
 * Checks the conditions for a sweep, asks the server for it and hands the result to the view that
 * asked. Level and stars are checked by maySweep() alone, so callers ask it before
 * raidsAnyTimes(), which checks only stamina.
 */
#include "Classes/Modules/Campaign/Level/Raids/MRaids.h"

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/ViewBase/VScene.h"

void MRaids::raidsAnyTimes(const std::string& stage, int times, ForView<JsonValue> swept) {
    // The whole batch must be affordable, or nothing is sent: 10 sweeps at 6 each need 60.
    if (!hasStamina(boundedProduct(times, MLevel::costOfStage(stage)))) return;
    MNetwork::request({"Guanka.sweep", stage, times}, {.answered = [=](const JsonValue& reply) {
                          JsonValue sweep = reply["data"];
                          // Without an award `swept` is not called, so the asking view stays as it
                          // is.
                          if (sweep["award"].isNull()) return;
                          // The result dialog reads both values back to show its progress and to
                          // sweep the same stage again.
                          sweep.set("stageId", stage);
                          sweep.set("times", times);
                          swept(sweep);
                      }});
}

const char* MRaids::whyNoSweep(const std::string& stage) {
    constexpr int sweepLevel = 5, sweepStars = 3;
    if (MPlayerData::level() < sweepLevel) return "sd_001";
    return MLevel::starOfStage(stage) != sweepStars ? "sd_002" : nullptr;
}

bool MRaids::maySweep(const std::string& stage) {
    const char* reason = whyNoSweep(stage);
    if (reason) toast(MLanguage::getStringServer(reason));
    return !reason;
}

void MRaids::leave(VWidget& dialog, const WayBack& back) {
    dialog.exit();
    if (back) back();
}

bool MRaids::hasStamina(int needed) {
    if (PlayerPoints::AP() >= needed) return true;
    MBag::offerMore(Pool::AP);
    return false;
}
