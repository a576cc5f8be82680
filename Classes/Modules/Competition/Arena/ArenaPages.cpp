#include "Classes/Modules/Competition/Arena/MArena.h"
#include "Classes/Modules/Competition/Arena/Shop/VArenaChange.h"
#include "Classes/Modules/Competition/Arena/VArenaMain.h"
#include "Classes/Modules/Competition/Arena/VArenaRank.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/ViewBase/Dialogs/VWRule.h"
#include "Classes/ViewBase/Toolbox.h"

void MArena::showArenaMain(const JsonValue& parameters) {
    if (!instance()->isAvailable()) return toast(Gates::Arena.prompt());
    if (const auto page = VArenaMain::createFromCCB()) page->runScene(parameters);
}

void MArena::showArenaChange(const JsonValue& parameters) {
    const auto page = VArenaChange::createFromCCB();
    if (!page) return;
    parameters["from"].textView() == "VBeStrong" ? page->pushScene(parameters) : page->runScene(parameters);
}

void MArena::showArenaRank() {
    if (const auto page = VArenaRank::createFromCCB()) page->pushScene();
}

void MArena::showRule() { VWRule::showRule({"竞技场规则", {"text/jjc_gz.png"}}); }
