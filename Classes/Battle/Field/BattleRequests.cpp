/*
 * Turns the state of a battle into command lists for the server, each a command's name followed by
 * its arguments in a fixed order. opening() works from the launch parameters and the player's
 * helper or formation, while check() reads the manager after endWave() has stored the ultimates
 * and the result. Both choose by Battle_Pattern, and stage commands may get a further mark while
 * the tutorial runs. Nothing is sent here; the caller gets the list.
 */
#include "Classes/Battle/Field/BattleRequests.h"

#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Social/Friend/MFriend.h"

namespace battleRequest {

namespace {

// A last 1 tells the server that the tutorial has moved on with this command.
JsonValue withTutorialMark(JsonValue command, bool isMarked) {
    if (isMarked) command.append(1);
    return command;
}

// The launch counts teams from 0 and the commands from 1, so team 0 goes out as 1.
int teamNumber(const JsonValue& launch) { return launch["team"].asInt() + 1; }
int resultNumber(const BattleManager& battle) { return static_cast<int>(battle.getBattleResult()); }

}  // namespace

JsonValue opening(const BattleLaunch& launched, Battle_Result lastResult) {
    const JsonValue& launch = launched.parameters;
    const auto text = [&](const char* key) { return launch[key].asText(); };
    const auto number = [&](const char* key) { return launch[key].asInt(); };
    const int team = teamNumber(launch);
    // Both forms of the team number are needed: stage and drift fights send teamText, the later
    // cases that name a team the integer.
    const std::string teamText = std::to_string(team),
                      helper = MFriend::assistantAtIndex(number("assistant"));
    // Campaign and guild stages share one order of arguments, and the mark, if the tutorial is at
    // CombinationStep, follows the helper.
    const auto stageFight = [&](const char* name) {
        return withTutorialMark(JsonValue::list({name, text("stage"), teamText, helper}),
                                MTutorial::step() == MTutorial::CombinationStep);
    };

    switch (launched.kind) {
        using enum Battle_Pattern;
        case Campaign:
            return stageFight("Guanka.fight");
        case DriftBoss:
            return JsonValue::list({text("fight_type"), text("params1"), text("params2"), teamText, helper});
        case GuildDefend:
            return JsonValue::list({"Clan.clan_guard", static_cast<int>(lastResult)});
        case Tutorial:
            return JsonValue::list({"Guanka.fight", text("stage")});
        case Arena:
            // An arena boss needs no arguments; any other arena fight sends the default formation
            // and fighterRank.
            if (number("boss") == 1) return JsonValue::list({"Arena.boss_fight"});
            return JsonValue::list({"Arena.fight", MFormation::defaultFormation(), number("fighterRank")});
        case SuperBoss:
            return JsonValue::list({"spboss.fight_boss", text("boss_id"), team, helper});
        case ChessRobber:
            return JsonValue::list({"Chess.fight_chess", text("chess_id"), team});
        case ChessBoss:
            return JsonValue::list({"Chess.fight_chess_boss", text("chess_id"), team, helper});
        case TowerBoss:
            return JsonValue::list({"Tower.boss_fight", team, number("floor"), helper});
        case TowerOwner:
            return JsonValue::list({"Tower.owner_fight", team, number("floor"), launch["rob"].asBool()});
        case GuildStage:
            return stageFight("Guanka.clan_fight");
        case TrialFight:
            return JsonValue::list({"TrialArena.fight", number("rank")});
        case TrialDefend:
            // The last argument is a text, not a boolean, and trial_id travels in whatever type
            // the launch holds it.
            return JsonValue::list({"TrialArena.clan_guard", launch["trial_id"], "true"});
        case TrialSuperBoss:
            return JsonValue::list({"TrialArena.fight_spboss", text("trial_id"), team, helper});
        case GuildVersus:
            return JsonValue::list({"Clan.clan_battle_guard", text("guild_id"), text("uid")});
    }
    return JsonValue::list();
}

JsonValue check(const BattleManager& battle) {
    // The lineup is the one that switchHero() may have changed since the wave came in.
    const JsonValue &ultimates = battle.getRecordBeSkill(), &lineup = battle.getLineup();
    const auto stageCheck = [&](const char* name) {
        // The mark goes only with the last wave, so the tutorial does not move on while waves are
        // left.
        return withTutorialMark(JsonValue::list({name, ultimates, lineup, resultNumber(battle)}),
                                MTutorial::step() == MTutorial::FirstStageStep && battle.isLastWave());
    };

    switch (battle.getBattlePattern()) {
        using enum Battle_Pattern;
        // A campaign stage that becomeTutorial() has turned into a tutorial is still reported by
        // the same command.
        case Campaign:
        case Tutorial:
            return stageCheck("Guanka.fight_check");
        case GuildStage:
            return stageCheck("Guanka.clan_fight_check");
        case DriftBoss:
            return JsonValue::list({"Piaoliu.fight_boss_check"});
        case GuildDefend:
            return JsonValue::list({"Clan.clan_guard_check", ultimates, lineup});
        case TrialDefend:
            return JsonValue::list({"TrialArena.clan_guard_check", ultimates, lineup});
        case TowerBoss:
            return JsonValue::list({"Tower.boss_fight_check", ultimates, resultNumber(battle)});
        default:
            return {};
    }
}

JsonValue nextGuard(const BattleManager& battle) {
    // Here the "true" that opening() sends last is left out.
    if (battle.getBattlePattern() == Battle_Pattern::TrialDefend)
        return JsonValue::list({"TrialArena.clan_guard", battle.getBattleParam()["trial_id"]});
    // The result twice: the second tells a further wave from the first.
    return JsonValue::list({"Clan.clan_guard", resultNumber(battle), resultNumber(battle)});
}

JsonValue revive() { return JsonValue::list({"Guanka.revive"}); }

// "boss_run" takes the place that params2 has in opening(), and no helper follows the team.
JsonValue retryWithItem(const BattleManager& battle) {
    return JsonValue::list({"Piaoliu.fight_boss", battle.getBattleParam()["params1"].asText(), "boss_run",
                            std::to_string(teamNumber(battle.getBattleParam()))});
}

}  // namespace battleRequest
