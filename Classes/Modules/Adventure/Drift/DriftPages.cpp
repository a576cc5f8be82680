/*
 * Opens the pages of the drift and redirects whoever may not enter the one asked for. showScene()
 * falls back on showMap(), and showMap() on the list of areas, so a stale place still leads
 * somewhere. Both pass through mayDrift() first, which checks the gate of the drift and, for
 * special areas, that of the bosses.
 */
#include "Classes/Modules/Adventure/Drift/Areas/VDrift.h"
#include "Classes/Modules/Adventure/Drift/Areas/VWDriftEntry.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Adventure/Drift/Map/VDriftMap.h"
#include "Classes/Modules/Adventure/Drift/Task/VWDriftTask.h"
#include "Classes/Modules/Adventure/Drift/Walk/VDriftScene.h"
#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/OpenView.h"
#include "Classes/ViewBase/Toolbox.h"

namespace {

// Otherwise the player is told why, or taken to the ship.
bool mayDrift(bool special) {
    // The comma runs the redirection and then yields false, so callers just return without a
    // message of their own.
    if (!MDrift::instance()->isAvailable()) return MDrift::showLevelLimit(), false;
    if (special && !MSPBoss::instance()->isAvailable()) return goHome("drift"), false;
    return true;
}

}  // namespace

void MDrift::openPage(const JsonValue& parameters, View*) {
    if (!mayDrift(parameters["SP"].asBool())) return;
    runPage<VDrift>(parameters);
}

// True only if the map itself was opened; a toast, the ship or the list of areas in its stead
// gives false.
bool MDrift::showMap(Id area, Id subArea, bool fromOutside) {
    // The area's level is checked only once the drift as a whole is open. Before that mayDrift()
    // names the gate's condition instead.
    if (instance()->isAvailable() && MPlayerData::level() < levelOfDrift(area))
        return toast("您的等级不足!"), false;
    if (!mayDrift(isSPDrift(area))) return false;
    if (!isOpen(area))
        return instance()->showView(JsonValue::object({{"SP", isSPDrift(area)}}), nullptr), false;
    const Ref<VDriftMap> page = VDriftMap::createFromCCB();
    if (page)
        page->runScene(JsonValue::object({{"area", area}, {"subArea", subArea}, {"mark", fromOutside}}));
    return page != nullptr;
}

void MDrift::showScene(Id area, Id subArea) {
    if (!mayDrift(isSPDrift(area))) return;
    if (indexOfSubArea(area, subArea) < 0) return void(showMap(area, "", false));
    const auto open = [=](const Encounter& first) { runPage<VDriftScene>({}, area, subArea, first); };
    const Encounter::Kind kind = Encounter::atEntry(area, subArea);
    // An award that waits has to be fetched before the scene can show it, so here `open` serves as
    // the walk's `met` and runs when the reply is in. Other kinds need no request and open at
    // once.
    kind == Encounter::AreaAward ? DriftWalk{area, subArea, open}.takeAward() : open({kind});
}

void MDrift::showBossResult(Id area, Id subArea) {
    // After a defeat the boss is still there, after a victory an award may wait; either is met in
    // the scene. With neither, the sub-area has nothing more to show.
    if (isThereBoss(area, subArea) || canTakeAward(area, subArea)) return showScene(area, subArea);
    showMap(area, subArea, false);
}

void MDrift::returnTo(const JsonValue& place) {
    const std::string area = place["area"].asText(), subArea = place["subArea"].asText();
    // A place without an area stands for the list of special areas, one without a sub-area for the
    // area's map.
    if (area.empty()) return instance()->showView(JsonValue::object({{"SP", true}}), nullptr);
    subArea.empty() ? void(showMap(area, "", false)) : showScene(area, subArea);
}

Ref<VWidget> MDrift::makeEntry() { return VWDriftEntry::createFromCCB(); }

Ref<VWidget> MDrift::makeTaskList() { return VWDriftTask::create(""); }
