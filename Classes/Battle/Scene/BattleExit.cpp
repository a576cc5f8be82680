#include "Classes/Battle/Scene/BattleExit.h"

#include <algorithm>
#include <vector>

#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Scene/BattleScene.h"
#include "Classes/Battle/Scene/MBattle.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/Modules/Adventure/Chess/MChess.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"
#include "Classes/Modules/Campaign/Level/Launch/LaunchTypes.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Competition/Arena/MArena.h"
#include "Classes/Modules/Competition/Tower/MTower.h"
#include "Classes/Modules/Competition/TrialArena/MTrialArena.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/MGuildMission.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Town/City/MCity.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/VWidget.h"
#include "engine/input/Touch.h"

namespace {

JsonValue newsForArena(const BattleEnd& end) {
    if (end.outcome == BattleEnd::Left) return {};
    return JsonValue::object({{"award", end.reply["data"]["award"]},
                              {"request", end.reply["request"]},
                              {"win", end.reply["data"]["win"]}});
}

std::vector<Weak<Node>> openDialogs() {
    std::vector<Weak<Node>> dialogs;
    for (const Ref<Node>& handler : Touches::handlers())
        if (dynamic_cast<VWidget*>(handler.get()) && handler->swallowsTouches() && handler->isVisibleInTree())
            dialogs.emplace_back(handler.get());
    return dialogs;
}

}  // namespace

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

void leaveBattle(const BattleEnd& end) {
    BattleManager& battle = theBattle();
    battle.cleanAllOfBattleEnd();
    if (BattleScene* scene = VScene::running<BattleScene>()) scene->pauseBattle(true);
    leaveSurely();
    showPageAfter({battle.getBattlePattern(), battle.getBattleParam()}, end);
}

void showPageAfter(const BattleLaunch& launched, const BattleEnd& end) {
    JsonValue launch = launched.parameters;
    const auto text = [&](const char* key) { return launch[key].asText(); };

    const bool isWon = end.outcome == BattleEnd::Won;
    switch (launched.kind) {
        using enum Battle_Pattern;
        case Tutorial:
            if (isWon && text("stage") == MTutorial::FirstBattle)
                return MBattle::instance()->reqFirstBattle(MTutorial::SecondBattle);
            // The city's guide leads back into one that wasn't won.
            if (text("stage") == MTutorial::FirstBattle || text("stage") == MTutorial::SecondBattle)
                return goHome();
            [[fallthrough]];
        case Campaign:
            if (isWon && !launch["clear"].toBool() && MLevel::isSceneClear(text("scene")))
                return MCity::showLevels();
            launch.set("stage", nullptr);
            if (end.outcome == BattleEnd::Lost && launch["type"].asInt() == Launch::LimitStage)
                launch.set("from", "battle");
            return MLevel::instance()->showView(launch);
        case DriftBoss:
            return MDrift::showBossResult(text("params1"), text("params2"));
        case GuildDefend:
            return MGuild::showGuard(true);
        case Arena:
            return MArena::showArenaMain(newsForArena(end));
        case SuperBoss:
            return MSPBoss::showBoss(text("boss_id"), launch);
        case ChessRobber:
        case ChessBoss:
            return MChess::showChess(text("chess_id"), false);
        case TowerBoss:
        case TowerOwner:
            return MTower::enter({.floor = launch["floor"].asInt()});
        case GuildStage:
            if (!end.hadLoot) launch.set("stage", nullptr);
            return MGuildMission::showGuildLevel(launch);
        case TrialFight:
            return MTrialArena::instance()->showView(nullptr, nullptr);
        case TrialDefend:
        case TrialSuperBoss:
            return MTrialArena::showBoss(1);
        case GuildVersus:
            return MGuild::showVersus();
    }
}

std::string textOfRefusal(const JsonValue& reply) {
    const std::string known = GameTerms::errorOfId(reply["err_id"].asInt());
    return known.empty() ? reply["err_msg"].asText() : known;
}
