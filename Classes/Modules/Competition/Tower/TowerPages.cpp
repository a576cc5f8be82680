/*
 * Opens the tower's pages, asking the server first whether it is open, except for the summons.
 */
#include "Classes/Modules/Competition/Tower/MTower.h"
#include "Classes/Modules/Competition/Tower/VTower.h"
#include "Classes/Modules/Competition/Tower/VWTowerEntry.h"
#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/OpenView.h"
#include "Classes/ViewBase/Toolbox.h"

void MTower::enter(const TowerVisit& visit) {
    // isTowerOpened is read inside the callback, when the new answer is already stored.
    checkOpen([visit] { isTowerOpened() ? runPage<VTower>({}, visit) : toast("尚未开启!"); });
}

void MTower::tower_isopen() {
    // The hub opens whatever the answer is; the question only refreshes the flag.
    checkOpen(ForView<>{VScene::running(), [](VScene& page) {
                            if (const auto hub = VWTowerEntry::createFromCCB())
                                hub->addTo(&page, {}, {.zOrder = 101});
                        }});
}

void MTower::showTowerRuleView() { enter({.opensRules = true, .frees = true}); }

void MTower::showEggView() {
    MEgg::showSummon(MEgg::Place::Tower, [] { goHome("arena"); });
}
