/*
 * Leads a battle from its opening story through the waves to its ending, driven by BattleEvent
 * news and server replies. beginWave() builds the field from the reply in m_result; onWaveOver()
 * or skip() then closes the wave, and check() asks the server what follows. The reply goes through
 * onAnswered() to a handler that begins another wave or calls end(). Two flags keep this in order:
 * m_isDecided lets a wave close once, and m_isAsking allows one request at a time.
 */
#include "Classes/Battle/Scene/BattleFlow.h"

#include "Classes/Battle/Field/BattleField.h"
#include "Classes/Battle/Field/BattleGuideScript.h"
#include "Classes/Battle/Field/BattleLog.h"
#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Scene/BattleEnding.h"
#include "Classes/Battle/Scene/BattleExit.h"
#include "Classes/Battle/Scene/BattleScene.h"
#include "Classes/Battle/Scene/BattleSigns.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/ViewBase/VWidget.h"
#include "engine/time/Actions.h"

namespace {

using Ending = BattleKind::Ending;

constexpr int BossSleeps = 100438;
constexpr const char* BadData = "战斗数据异常，请重新挑战";

bool isKind(Battle_Pattern kind) { return theBattle().getBattlePattern() == kind; }

// The parts from which Teams places its units. Checked before a wave begins, so that a reply
// without them ends in a message and not on an empty field.
bool bringsWave(const JsonValue& reply) {
    const JsonValue& data = reply["data"];
    return data["corps"]["lineup"].isObject() && data["corps"]["samurai"].isObject() &&
           !data["enemy"].isNull();
}

// The way to the map is a request too, and the first battles have no button to try it again.
void breakOff() {
    if (!theBattle().isFirstBattle()) return leaveBattle();
    theBattle().cleanAllOfBattleEnd();
    goHome();
}

}  // namespace

BattleFlow::BattleFlow(BattleScene& scene, JsonValue reply) : m_scene(scene), m_result{std::move(reply), {}} {
    m_events.on(BattleEvent::Opened, [this] { onOpened(); });
    m_events.on(BattleEvent::WaveOver, [this](Battle_Result result) { onWaveOver(result); });
    m_events.on(BattleEvent::Skip, [this] { skip(); });
    m_events.on(BattleEvent::NextFight, [this] { fightOn(); });
    m_events.on(BattleEvent::Exit, [] { leaveBattle(); });
    // The answer to a revive takes the same path as a stage check: when it has no "win",
    // onStageChecked() begins a wave with it.
    m_events.on(BattleEvent::Revive, [this] {
        if (isKind(Battle_Pattern::Campaign)) askAgain(&BattleFlow::onStageChecked);
    });
    m_events.on(BattleEvent::RetryWithItem, [this] {
        if (isKind(Battle_Pattern::DriftBoss)) askAgain(&BattleFlow::beginWave);
    });
}

void BattleFlow::after(double seconds, Handler next) {
    run(act::sequence({act::wait(seconds), act::call([this, next] { (this->*next)(); })}));
}

void BattleFlow::start() {
    // Read before the fight, since ask() enters a win in the player's progress. BattleEnding needs
    // the state from before.
    m_isStageNew = MLevel::isStageNew(theBattle().getBattleStage());
    battleScreens::tellStory(m_scene, StoryLines::Moment::Beginning,
                             {this, [](BattleFlow& flow) { flow.beginBattle(); }});
}

void BattleFlow::beginBattle() {
    BattleManager& battle = theBattle();
    const bool hasScript = isKind(Battle_Pattern::Campaign) || isKind(Battle_Pattern::Tutorial);
    battle.notePlayer();
    battle.guide().loadGuide(hasScript ? battle.getBattleStage() : "", m_isStageNew);
    // Only after loadGuide(), for the loaded script tells whether this is a tutorial. From here on
    // the checks for Battle_Pattern::Tutorial in this class may answer differently.
    if (battle.guide().isTutorial()) battle.becomeTutorial();
    MSound::playBackgroundMusic("battle.mp3");
    m_scene.showTopPannel();
    beginWave();
    if (battle.kind().ending == Ending::Waves)
        BattleEvent::FirstWave.post(battle.getNowFightTimes(), battle.getAllFightTimes(),
                                    battle.getBattleStage());
}

void BattleFlow::beginWave() {
    if (!bringsWave(m_result.reply)) return leaveWith(BadData);
    BattleManager& battle = theBattle();
    // `reply` is overwritten by the next answer; `fought` keeps the one this wave was fought with.
    m_result.fought = m_result.reply;
    // Opens the wave for one new decision. Without it decide() would refuse the end of each wave
    // after the first.
    m_isDecided = false;
    battle.beginWave(m_result.reply);
    battle.setStatus(FightStatus::Starting);
    battle.resumeBattleSpeed();
    battle.log().open(battle);
    m_scene.buildField();
    m_title = battleSigns::prepareTitle(isBossWave());
}

bool BattleFlow::isBossWave() const {
    const BattleManager& battle = theBattle();
    const BattleKind::Title title = battle.kind().title;
    return title == BattleKind::Title::Boss ||
           (title == BattleKind::Title::BossOnLastWave && battle.isLastWave());
}

void BattleFlow::onOpened() {
    // News comes with a later run of the looper, so the player may have skipped before this
    // arrives. A decided wave must not start fighting.
    if (m_isDecided) return;
    const auto begin = [this] { m_scene.beginFight(); };
    if (isKind(Battle_Pattern::Tutorial)) {
        run(act::sequence({act::wait(1), act::call(begin)}));
        return;
    }
    const bool isBoss = isBossWave();
    if (isBoss && theBattle().kind().ending == Ending::Waves) MSound::playBackgroundMusic("boss.mp3");
    // showTitle() gives the seconds its title takes, and the fight waits that long.
    run(act::sequence({act::wait(battleSigns::showTitle(*this, isBoss)), act::call(begin)}));
}

// True only for the first caller in a wave. The field's WaveOver and the player's Skip can both
// arrive, and the second must not start another check or ending.
bool BattleFlow::decide() {
    if (std::exchange(m_isDecided, true)) return false;
    theBattle().setStatus(FightStatus::Idle);
    BattleEvent::RoundClosed.post();
    m_scene.enableSkip(false);
    return true;
}

void BattleFlow::onWaveOver(Battle_Result result) {
    if (!decide()) return;
    switch (theBattle().kind().ending) {
        case Ending::Waves:
            return afterStageWave(result == Battle_Result::Win);
        case Ending::DriftBoss:
            return check();
        case Ending::TowerBoss:
            // Collected before the check, because onAnswered() takes the field away. The 1.8
            // seconds leave time to see it.
            m_scene.getBattleField()->collectAllDropItem();
            return after(1.8, &BattleFlow::check);
        case Ending::Guard:
            return after(1.2, &BattleFlow::check);
        case Ending::Duel:
        case Ending::Stamp:
            // Duel and Stamp ask nothing more: the reply that brought the fight also holds its
            // outcome, and check() has no request for them.
            return after(2, &BattleFlow::end);
    }
}

void BattleFlow::afterStageWave(bool isWon) {
    BattleManager& battle = theBattle();
    const bool isTutorial = isKind(Battle_Pattern::Tutorial);
    // A closing talk goes before all else, won or lost. Its end comes back as NextFight, and
    // fightOn() then calls check().
    if (JsonValue talk = battle.guide().takeEndTalk(battle.getNowFightTimes()); talk.isObject()) {
        // Whatever its script says: only the check can follow.
        talk.set("action_end", JsonValue::object({{"type", "end"}}));
        return m_scene.showGuide(talk);
    }
    if (!isWon) return after(isTutorial ? 0.5 : 2, &BattleFlow::check);

    if (battle.isLastWave()) {
        BattleManager::setBattleSpeed();
        // What the last enemy drops is seen to fly first.
        run(act::sequence(
            {act::wait(1), act::call([this] { m_scene.getBattleField()->collectAllDropItem(); })}));
        // Counted from now, not from the collecting: that starts after 1 second, which leaves 1.5
        // for the drops to fly.
        return after(2.5, &BattleFlow::check);
    }
    // Set before the branch, since autoNextBattle() does nothing in another status. In a tutorial
    // the panel is shown even when auto battle is on.
    battle.setStatus(FightStatus::Waiting);
    battle.getAutoBattle() && !isTutorial ? autoNextBattle() : m_scene.showChangeHeroPannel(true);
}

void BattleFlow::skip() {
    const Ending ending = theBattle().kind().ending;
    const bool maySkip = ending == Ending::DriftBoss || ending == Ending::Duel || ending == Ending::Stamp;
    // The order matters: decide() has effects, and would close the running wave of a kind that
    // can't be skipped.
    if (!maySkip || !decide()) return;
    if (ending == Ending::DriftBoss) return check();
    if (ending == Ending::Stamp) return after(2, &BattleFlow::end);
    // Only a duel gets this far. The stage is cleared at once, and a GuildVersus waits one second
    // more before its result.
    m_scene.cleanBattle();
    after(isKind(Battle_Pattern::GuildVersus) ? 1 : 0, &BattleFlow::end);
}

void BattleFlow::autoNextBattle() {
    if (theBattle().getStatus() != FightStatus::Waiting) return;
    // Changed before the wait, so a second call during the announcement finds another status and
    // returns.
    theBattle().setStatus(FightStatus::Starting);
    m_scene.showChangeHeroPannel(false);
    after(battleSigns::showAutoMarch(*this), &BattleFlow::runToNextBattle);
}

void BattleFlow::runToNextBattle() {
    BattleManager& battle = theBattle();
    // With a request still out, ask() would drop the new one, and the heroes would march for
    // nothing.
    if (m_isAsking) return;
    battle.setStatus(FightStatus::Starting);
    m_scene.showChangeHeroPannel(false);
    m_scene.march();
    BattleEvent::NextWave.post(battle.getNowFightTimes(), battle.getAllFightTimes(), battle.getBattleStage());
    check();
}

void BattleFlow::check() {
    const BattleKind& kind = theBattle().kind();
    // A kind may have no `check`; the command is then a null value.
    const JsonValue command = kind.check ? kind.check(theBattle()) : JsonValue();
    switch (kind.ending) {
        case Ending::Waves:
            // On the campaign the march has its time, however fast the server is.
            return ask(command, &BattleFlow::onStageChecked,
                       isKind(Battle_Pattern::GuildStage) ? 0 : BattleManager::DurTime);
        case Ending::DriftBoss:
            ask(command, &BattleFlow::onDriftBossChecked);
            if (MTutorial::isForcingDrift()) MTutorial::finishTutorial("boss");
            return;
        case Ending::TowerBoss:
            return ask(command, &BattleFlow::end);
        case Ending::Guard:
            return ask(command, &BattleFlow::onGuardChecked);
        default:
            return;
    }
}

// `again` is called without a test, unlike `check`, so a kind that can be revived, retried or
// fought on as a guard must have one.
void BattleFlow::askAgain(Handler answered) { ask(theBattle().kind().again(theBattle()), answered); }

void BattleFlow::fightOn() {
    // Only between waves: a late or repeated wish must not disturb a fight that is going on.
    if (!m_isDecided) return;
    if (theBattle().kind().ending == Ending::Guard) return askAgain(&BattleFlow::beginWave);
    // Who rises from a defeat fights for the same gifts again.
    BattleField* field = m_scene.getBattleField();
    // The field may be gone already, as after an answered check that ended in defeat.
    if (field && theBattle().getBattleResult() == Battle_Result::Win) field->collectAllDropItem();
    check();
}

void BattleFlow::ask(const JsonValue& command, Handler answered, double wait) {
    // A second request is dropped, not queued. The flag stays up through the wait after the reply
    // too, and falls in onAnswered(), onRefused() or giveUp().
    if (std::exchange(m_isAsking, true)) return;
    const auto takeReply = [answered, wait](BattleFlow& flow, const JsonValue& reply) {
        if (reply["err_id"].asInt() > 0) return flow.onRefused(reply);
        // The campaign takes its progress from few replies. At once: the player may leave during the wait.
        if (reply["data"]["win"].asInt() == 1) MLevel::instance()->updateData(reply["data"]);
        flow.run(
            act::sequence({act::wait(wait), act::call([=, &flow] { flow.onAnswered(reply, answered); })}));
    };
    // The refusal is on the screen by now, and stays there over the next page. A defeat's screen has its own
    // way out.
    const auto giveUp = [](BattleFlow& flow, const JsonValue&) {
        flow.m_isAsking = false;
        if (!flow.m_defeat && !theBattle().hasEnded()) breakOff();
    };
    MNetwork::request(MNetwork::Command(command), {.answered = ForView<JsonValue>(this, takeReply),
                                                   .failed = ForView<JsonValue>(this, giveUp),
                                                   .takesErrors = true,
                                                   .insists = true});
}

void BattleFlow::onAnswered(const JsonValue& reply, Handler next) {
    // Lowered before `next` runs, so that the handler may lead to a new request; the reply is
    // stored first as well, because the handlers read it from m_result.
    m_isAsking = false;
    m_result.reply = reply;
    // The defeat screen closes only here, once another try is granted. After a refusal it stays,
    // and the player can choose again.
    if (VWidget* defeat = std::exchange(m_defeat, nullptr)) {
        defeat->exit();
        MSound::playBackgroundMusic("battle.mp3");  // The defeat's has ended, and doesn't repeat.
    }
    // A guard's heroes wait on the field for the next boss.
    if (theBattle().kind().ending != Ending::Guard) m_scene.removeField();
    // An answer that tells nothing is no defeat.
    reply["data"].empty() ? leaveWith(BadData) : (this->*next)();
}

void BattleFlow::onRefused(const JsonValue& reply) {
    m_isAsking = false;
    if (theBattle().hasEnded()) return;  // The player is on the way out.
    // On a defeat screen the refusal is only told, and the battle is kept.
    if (m_defeat) return tell(MNetwork::textOfRefusal(reply));
    if (!isKind(Battle_Pattern::GuildDefend) || reply["err_id"].asInt() != BossSleeps)
        return leaveWith(MNetwork::textOfRefusal(reply));
    // A sleeping boss is the one refusal with a choice: OK goes on through fightOn(), cancel
    // leaves. If the server sent no text, the general one is shown.
    const std::string why = reply["err_msg"].asText();
    ::ask({.body = why.empty() ? MNetwork::textOfRefusal(reply) : why,
           .cancel = "退出公会战",
           .ok = "摸醒BOSS"},
          ForView<bool>(this, [](BattleFlow& flow, bool wakes) { wakes ? flow.fightOn() : leaveBattle(); }));
}

void BattleFlow::onStageChecked() {
    const JsonValue& data = m_result.reply["data"];
    const bool isLast = data["this_time"].asInt() == data["fight_times"].asInt();
    // Without "win" the reply is a fight to begin. Won at 2 of 3, the next wave begins; won at 3
    // of 3, or lost at 1 of 3, the battle ends.
    data["win"].isNull() || (isWon() && !isLast) ? beginWave() : end();
}

void BattleFlow::onDriftBossChecked() {
    MDrift::instance()->updateData(m_result.reply["data"]);
    end();
}

// Neither ends nor begins anything: the heroes stay on the field until NextFight or Exit comes.
void BattleFlow::onGuardChecked() { BattleEvent::GuardChecked.post(m_result.reply["data"]["win"].asInt()); }

void BattleFlow::end() {
    constexpr int EndingTag = 1;
    const Ref<BattleEnding> ending = make<BattleEnding>(m_scene, m_result, m_isStageNew);
    // After a defeat and another try an older ending is still a child under this tag, and gives
    // way to the new one.
    removeChild(EndingTag);
    addChild(ending, 0, EndingTag);
    if (isWon())
        ending->showWon();
    else
        m_defeat = ending->showLost();
}

void BattleFlow::leaveWith(const std::string& message) {
    // Marks the wave as decided, so that an Opened or WaveOver still on its way does nothing while
    // the message is read.
    m_isDecided = true;
    tell(message, ForView<>(this, [](BattleFlow&) { breakOff(); }));
}
