/*
 * Takes the player out of a battle and makes sure that some page follows. leaveBattle() cleans up,
 * stops the scene and lets the battle's kind choose the way. Meanwhile a timer on the running page
 * opens the city if that way leads nowhere.
 */
#include "Classes/Battle/Scene/BattleExit.h"

#include <algorithm>
#include <vector>

#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Scene/BattleScene.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/VWidget.h"
#include "engine/input/Touch.h"

namespace {

// Weak references, so that a list kept by the timer doesn't hold closed dialogs in memory.
std::vector<Weak<Node>> openDialogs() {
    std::vector<Weak<Node>> dialogs;
    for (const Ref<Node>& handler : Touches::handlers())
        if (dynamic_cast<VWidget*>(handler.get()) && handler->swallowsTouches() && handler->isVisibleInTree())
            dialogs.emplace_back(handler.get());
    return dialogs;
}

void leaveSurely() {
    constexpr double BetweenLooks = 0.3;
    VScene* page = VScene::running();
    if (!page) return;
    page->every(BetweenLooks, "way out", [older = openDialogs()] {
        const auto isNew = [&](const Weak<Node>& dialog) {
            return std::ranges::find(older, dialog.get(), &Weak<Node>::get) == older.end();
        };
        if (!MNetwork::instance()->running() && !VScene::isTransiting() &&
            std::ranges::none_of(openDialogs(), isNew))
            goHome();
    });
}

}  // namespace

void leaveBattle(const BattleEnd& end) {
    BattleManager& battle = theBattle();
    battle.cleanAllOfBattleEnd();
    if (BattleScene* scene = VScene::running<BattleScene>()) scene->pauseBattle(true);
    // Must come before `leave`: dialogs open now are noted as old, and only those the room opens
    // afterwards hold the timer back.
    leaveSurely();
    const BattleLaunch launch = battle.launch();
    launch.kind->leave(launch, end);
}
