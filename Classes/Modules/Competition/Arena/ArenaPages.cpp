/*
 * Opens the arena's pages, either in place of the present one with runPage or on top of it with
 * pushPage.
 */
#include "Classes/Modules/Competition/Arena/MArena.h"
#include "Classes/Modules/Competition/Arena/Shop/VArenaChange.h"
#include "Classes/Modules/Competition/Arena/VArenaMain.h"
#include "Classes/Modules/Competition/Arena/VArenaRank.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/ViewBase/Dialogs/VWRule.h"
#include "Classes/ViewBase/OpenView.h"
#include "Classes/ViewBase/Toolbox.h"

void MArena::showArenaMain(const JsonValue& parameters) {
    // Only this page asks the gate, so the shop and the ranks can open while the arena is shut.
    if (!instance()->isAvailable()) return toast(Gates::Arena.prompt());
    runPage<VArenaMain>(parameters);
}

void MArena::showArenaChange() { runPage<VArenaChange>(); }

void MArena::pushArenaChange() { pushPage<VArenaChange>(); }

void MArena::showArenaRank() { pushPage<VArenaRank>(); }

void MArena::showRule() { VWRule::showRule({"竞技场规则", {"text/jjc_gz.png"}}); }
