/*
 * Adds four steps to the driver: one launches a battle, three wait for something to happen in it.
 * Each function here returns a closure that the driver calls with the seconds since the step
 * began, until it answers Done or Failed. Whom to fight comes from the function that setFoes()
 * stores, and without one the battle step fails. The waiting steps poll the running field, or ask
 * a Spectator that was made with the step and notes events between two calls.
 */
#include "tools/driver/BattleSteps.h"

#include "Classes/Battle/Field/BattleField.h"
#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Scene/BattleEvent.h"
#include "Classes/Battle/Scene/BattleScene.h"
#include "Classes/Battle/Scene/MBattle.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Social/Friend/MFriend.h"
#include "engine/Node.h"
#include "engine/core/Text.h"
#include "tools/driver/Driver.h"

namespace {

std::function<BattleFoe(int kind)> foes;

Driver::Run startBattle(Driver& driver, const Driver::Arguments& words) {
    const BattleFoe foe = foes && !words.empty() ? foes(leadingInt(words[0])) : BattleFoe{};
    if (!foe.launch.kind)
        return driver.failing(
            "battle 0..14 [lineup|helpers] {json}, for a player on the client's own server");
    // A second word that opens with a brace is json already: in `battle 3 {"a":1}` the json begins
    // at word 1, in `battle 3 lineup {"a":1}` at word 2.
    const std::string from = words.size() > 1 && !words[1].starts_with('{') ? words[1] : "";
    std::string changes;
    for (std::size_t i = from.empty() ? 1 : 2; i < words.size(); ++i) changes += words[i] + ' ';
    return [from, changes, foe](double seconds) {
        if (const Driver::State state = foe.readiness(seconds); state != Driver::State::Done) return state;
        // A copy, since the closure isn't mutable and can't change what it holds. The json is
        // merged in only after the foe is ready.
        BattleLaunch launch = foe.launch;
        if (!changes.empty()) Module::updateData(launch.parameters, JsonValue::parse(changes));
        if (from == "helpers")
            MFriend::getAssistants(launch);
        else if (from == "lineup")
            MLevel::showAttack(launch);
        else
            MBattle::instance()->reqBattleInfo(launch);
        return Driver::State::Done;
    };
}

const BattleField* runningField() {
    const BattleScene* scene = VScene::running<BattleScene>();
    return scene ? scene->getBattleField() : nullptr;
}

// Events come and go between two calls of a step, so the last outcome is kept here until the step
// asks for it.
struct Spectator : Node {
    Spectator() {
        events.on(BattleEvent::WaveOver, [this](Battle_Result ended) { result = ended; });
        events.on(BattleEvent::TeamSkillIn, [this](int rounds) { isTeamSkillReady = rounds == 0; });
    }
    BattleListener events{*this};
    Battle_Result result = Battle_Result::Undecided;
    bool isTeamSkillReady = false;
};

Driver::Run awaitWave(Driver& driver, const Driver::Arguments& words) {
    return [&driver, words, spectator = make<Spectator>()](double seconds) {
        if (words.size() != 2) return driver.fail("fight won|lost SECONDS");
        if (spectator->result == Battle_Result::Undecided)
            return seconds < leadingInt(words[1]) ? Driver::State::Waiting : driver.fail("the wave goes on");
        // Once the wave is decided, everything but Win counts as lost.
        const std::string outcome = spectator->result == Battle_Result::Win ? "won" : "lost";
        return outcome == words[0] ? Driver::State::Done : driver.fail("the wave was " + outcome);
    };
}

Driver::Run awaitReadiness(Driver& driver, const Driver::Arguments& words) {
    return [&driver, words, spectator = make<Spectator>()](double seconds) {
        if (words.size() != 2) return driver.fail("ready team|POSITION SECONDS");
        const BattleField* field = runningField();
        const BattleHero* hero = field ? field->getTeamHero(TeamType::Own, leadingInt(words[0])) : nullptr;
        const bool isFighting = BattleManager::sharedManager()->getStatus() == FightStatus::Fighting;
        // If a hero is found, the fight must be running and that hero able to cast. Without one,
        // as for `team`, the flag from the last TeamSkillIn decides.
        if (hero ? isFighting && hero->isCastSkill() : spectator->isTeamSkillReady)
            return Driver::State::Done;
        return seconds < leadingInt(words[1]) ? Driver::State::Waiting : driver.fail("it is not ready");
    };
}

Driver::Run awaitSkill(Driver& driver, const Driver::Arguments& words) {
    return [&driver, words](double seconds) {
        if (words.size() != 2) return driver.fail("cast SKILL SECONDS");
        const BattleField* field = runningField();
        // While no battle scene is running there is no field, and the step goes on waiting until
        // its time is up.
        if (field && field->playedStep().skill == words[0]) return Driver::State::Done;
        return seconds < leadingInt(words[1]) ? Driver::State::Waiting : driver.fail("nobody casts it");
    };
}

}  // namespace

void setFoes(std::function<BattleFoe(int kind)> foeOfKind) { foes = std::move(foeOfKind); }

void addBattleSteps() {
    Driver::addStep("battle", startBattle);
    Driver::addStep("fight", awaitWave);
    Driver::addStep("ready", awaitReadiness);
    Driver::addStep("cast", awaitSkill);
}
