/*
 * Plays one rules::Step on the field as a chain of timed callbacks and calls `done` when it is
 * over. play() picks the route by the step's kind, perhaps through a cut-in; act() then picks the
 * deed, and the routes end in finish(). The events to show come ready in `before`, the impacts and
 * `after`. m_busyUntil gathers how long reactions still run, and finish() waits for it. Later
 * callbacks read m_step and even hold references into it, so play() may not be called again before
 * `done`.
 */
#include "Classes/Battle/Field/StepPlayer.h"

#include <algorithm>

#include "Classes/Battle/Field/BattleEffects.h"
#include "Classes/Battle/Field/BattleField.h"
#include "Classes/Battle/Field/Units/Floaters.h"
#include "Classes/Battle/Field/Units/Reactions.h"
#include "Classes/Battle/Scene/BattleScene.h"
#include "Classes/ModuleBase/MSound.h"
#include "engine/Actions.h"
#include "engine/core/Random.h"

namespace {

using StepKind = rules::Step::Kind;
using Deed = rules::Step::Deed;

constexpr double BetweenSteps = 0.5;
constexpr double Brisk = 0.75;  // Of a motion's own length.
constexpr double CastStretch = 1.8, HitStretch = 3;
constexpr Vec2 FieldMiddle{640, 360};

const MCondition& battleTables() { return *MCondition::instance(); }

void soundAt(double seconds, const std::string& name) {
    if (!name.empty()) MSound::playSound(name, seconds);
}

// Where an attacker stands, from its target's feet.
Vec2 facing(const BattleHero& target) {
    const float away = target.isOwn() ? -1 : 1;
    // A foe 200 wide is met at (130, -25) from its feet, an own hero of that width at (-130, 25);
    // up to a width of 150 the distance stays at 110.
    return {away * std::max(110.f, target.width() * 0.4f + 50), away * -25};
}

}  // namespace

void StepPlayer::play(rules::Step step, std::function<void()> done) {
    m_step = std::move(step);
    m_done = std::move(done);
    m_actor = m_field.heroOf(m_step.actor);
    m_target = m_field.heroOf(m_step.target);
    m_isAway = false;

    if (m_step.kind == StepKind::Turn) return tick(0);
    if (m_step.kind == StepKind::FriendHelp) return bringFriend();
    if (m_step.kind == StepKind::TeamSkill) return poseForTeamSkill();
    // An Ultimate still goes through the hero's own motion in act(); a spirit's lands as soon as
    // its cut-in is over.
    const Next cast = [this] {
        show(m_step.before);
        if (m_step.kind == StepKind::Ultimate) return act();
        landSkill();
        finish();
    };
    // From here on m_actor is used without a test, so these kinds need an actor on the field.
    if (m_step.kind == StepKind::SpiritUltimate)
        cutIn(CutIn::Kind::Spirit, cast, m_actor->unit().spirit->sid);
    else if (m_actor->isOwn())
        cutIn(CutIn::Kind::Ultimate, cast);
    else
        cast();
}

// Poison and healing over time, each seen before the next.
void StepPlayer::tick(std::size_t index) {
    // Comes back to itself after each event's reaction; with none left, the turn's deed follows.
    if (index == m_step.before.size()) return act();
    after(showReaction(m_field, m_step.before[index]), [this, index] { tick(index + 1); });
}

void StepPlayer::bringFriend() {
    // finish() tests the same condition, so a friend is sent away only if it was brought in.
    if (m_step.deed == Deed::Nothing) return finish();
    m_field.showFriend(true);
    after(0.6, [this] {
        const Next help = [this] { show(m_step.before), act(); };
        m_step.deed == Deed::Skill ? cutIn(CutIn::Kind::Ultimate, help) : help();
    });
}

void StepPlayer::act() {
    // Before the test for a target, as a skill's impacts name their own units.
    if (m_step.deed == Deed::Skill) return castSkill();
    if (m_step.deed == Deed::Nothing || !m_target) return finish();
    m_step.deed == Deed::Attack ? attack() : cure();
}

void StepPlayer::finish() {
    if (m_step.kind == StepKind::FriendHelp && m_step.deed != Deed::Nothing) m_field.showFriend(false);
    // Zero or less when all reactions are over, and after() then goes on at once.
    after(m_busyUntil - m_field.ownTime(), [this] {
        show(m_step.after);
        // m_done is emptied before it runs, so that it may start the next play(). Reactions to
        // `after` may outlast this pause; they remain in m_busyUntil, which the next finish()
        // heeds.
        after(BetweenSteps, std::exchange(m_done, nullptr));
    });
}

// ---- A fighter's own deeds

void StepPlayer::approach(Vec2 fromTarget) {
    m_isAway = true;
    // A giant's scale would make a giant of its visitor.
    m_actor->blinkTo({m_target->position() + fromTarget, std::min(m_target->home().scale, 1.f)});
}

// Who has fallen on the way stays there.
void StepPlayer::goHome() {
    if (std::exchange(m_isAway, false) && m_actor->state().canAct()) {
        m_actor->face(!m_actor->isOwn());
        m_actor->blinkTo(m_actor->home());
    }
    finish();
}

void StepPlayer::attack() {
    BattleEvent::NaturesMet.post(m_actor->unit().style, m_target->unit().style);
    // Range 2 strikes from its own place; strike() then sees m_isAway unset and uses the plain
    // "attack".
    if (m_actor->range() != 2) approach(facing(*m_target));
    strike(0);
}

void StepPlayer::strike(std::size_t blow) {
    if (blow == m_step.impacts.size()) return goHome();
    if (blow > 0) floaters::showWord(m_field.tipLayer(), *m_actor, "连击");
    const double seconds = m_actor->perform(m_isAway ? m_actor->anyAttack() : "attack", Brisk);
    const double rest = blow + 1 < m_step.impacts.size() ? 0.3 : 0.1;
    // With two blows and a motion of 1 second: events at 0.5, the second blow from 1.3 with events
    // at 1.8, home at 2.4.
    after(seconds / 2, [this, blow] { show(m_step.impacts[blow].events); });
    after(seconds + rest, [this, blow] { strike(blow + 1); });
}

void StepPlayer::cure() {
    if (m_actor->isOwn() && m_target != m_actor) {
        m_actor->face(true);
        approach({-130, 30});
    }
    const double seconds = m_actor->perform("skill", Brisk);
    after(seconds / 2, [this] {
        for (const rules::Impact& impact : m_step.impacts) show(impact.events);
    });
    after(seconds, [this] { goHome(); });
}

void StepPlayer::castSkill() {
    const std::string& skill = m_step.skill;
    if (const std::string name = battleTables().getSkillName(skill); !m_actor->isOwn() && !name.empty())
        floaters::showWord(m_field.tipLayer(), *m_actor, name, 30);
    // A summoned spirit replaces approach and motion: the skill lands right after the cut-in.
    if (const JsonValue& spirit = m_actor->unit().record["skills"]["2"][skill]["monster_spirit"];
        !spirit.isNull())
        return cutIn(
            CutIn::Kind::Summons, [this] { landSkill(), finish(); }, spirit.asText());

    if (m_target && m_target != m_actor && battleTables().getSkillRangeType(skill) == 1)
        approach(facing(*m_target));
    const double seconds = m_actor->perform("skill", Brisk);
    m_field.playOn(*m_actor, battleTables().getSkillCastEffect(skill), {.stretch = CastStretch});
    soundAt(0, battleTables().getSkillCastSound(skill));
    // At half of the motion, or at two thirds after an approach: 0.6 or 0.8 seconds of 1.2. Both
    // come before goHome(), so m_busyUntil is set by the time finish() reads it.
    after(seconds * (m_isAway ? 0.5 / Brisk : 0.5), [this] { landSkill(); });
    after(seconds, [this] { goHome(); });
}

// ---- Team skills

void StepPlayer::poseForTeamSkill() {
    show(m_step.before);
    double ready = 0;
    if (m_step.team == TeamType::Enemy)
        for (BattleHero* hero : m_field.team(TeamType::Enemy)) {
            if (!hero->state().canAct()) continue;
            after(0.8, [hero] { hero->perform("holdsk", 2); });
            for (const char* light : {"rising1", "rising2"}) {
                const effects::Timing rising = m_field.playOn(
                    *hero, {effects::FieldFolder, light, effects::Light}, {.stretch = 3, .delay = 1.55});
                // Waits for the longest light of all foes; with no foe able to act, or for the own
                // team, it stays 0.
                ready = std::max(ready, 1.55 + rising.length);
            }
        }
    after(ready, [this] { announceTeamSkill(); });
}

void StepPlayer::announceTeamSkill() {
    m_field.scene().showCombineBattle(true);
    // A team that the skill doesn't reach is out of view until endTeamView(); with no impacts both
    // stay.
    if (!m_step.impacts.empty())
        for (TeamType team : {TeamType::Own, TeamType::Enemy})
            for (BattleHero* hero : m_field.team(team)) hero->showHero(reaches(team));
    cutIn(CutIn::Kind::TeamSkill, [this] { castTeamSkill(); });
}

void StepPlayer::castTeamSkill() {
    constexpr double Breath = 0.15;
    double seconds = 0;
    // The other side's is not shown.
    if (m_step.team == TeamType::Own)
        seconds = m_field
                      .play(battleTables().getSkillCastEffect(m_step.skill),
                            {.place = FieldMiddle, .scale = 1.25f, .stretch = CastStretch, .delay = Breath})
                      .length;
    if (seconds > 0) m_field.darken(seconds);
    soundAt(0, battleTables().getSkillCastSound(m_step.skill));
    after(Breath + seconds, [this] {
        // landSkill() has run by the time finish() is called and has kept the field busy for the
        // same 0.1 seconds more, so the step does not end before the view does.
        after(landSkill() + 0.1, [this] { endTeamView(); });
        finish();
    });
}

void StepPlayer::endTeamView() {
    m_field.scene().showCombineBattle(false);
    for (TeamType team : {TeamType::Own, TeamType::Enemy})
        for (BattleHero* hero : m_field.team(team)) hero->showHero(true);
}

// ---- Where a skill lands

double StepPlayer::landSkill() {
    m_lastLanding = 0;
    if (m_step.impacts.empty()) return 0;
    using enum MCondition::Spread;
    const MCondition::Spread spread = battleTables().getSkillOnEffectType(m_step.skill);
    const double seconds = spread == Once ? landOnce() : spread == OnEach ? landOnEach() : landThriceOnEach();
    keepBusy(seconds + 0.1);
    return seconds;
}

double StepPlayer::landOnce() {
    const bool isOnOwnTeam = m_step.kind == StepKind::TeamSkill && m_step.team == TeamType::Enemy;
    // The foes' team skill bursts 142 lower, at (640, 218).
    const double hit = playHitEffect(FieldMiddle - Vec2{0, isOnOwnTeam ? 142.f : 0}, 1, 0, 0.68);
    soundAt(0, battleTables().getSkillOnSound(m_step.skill));
    for (const rules::Impact& impact : m_step.impacts) landAt(hit, impact);
    return hit;
}

double StepPlayer::landOnEach() {
    const bool reachesFoes = reaches(getOtherTeam(m_step.team));
    soundAt(0, battleTables().getSkillOnSound(m_step.skill));
    for (const rules::Impact& impact : m_step.impacts) {
        const BattleHero& hero = *m_field.heroOf(impact.unit);
        // What hurts the foes does not burst over those whom it helps.
        const bool isSpared = reachesFoes && hero.getTeamType() == m_step.team;
        // 0.1 for a spared unit, whose events still wait for the landings before it.
        landAt(std::max(0.1, isSpared ? 0 : playHitEffect(hero.position(), hero.scaleX(), 0, 0.68)), impact);
    }
    return m_lastLanding;
}

double StepPlayer::landThriceOnEach() {
    const bool isSeen = static_cast<bool>(battleTables().getSkillOnEffect(m_step.skill));
    // Runs on from target to target: each has three bursts 0.5 seconds apart, so the second
    // target's first comes at 1.5. Events land with the third burst of their own target.
    double start = 0;
    for (const rules::Impact& impact : m_step.impacts) {
        const BattleHero& hero = *m_field.heroOf(impact.unit);
        double hit = 0.1;
        for (const float side : {-1.f, 1.f, 0.f}) {
            if (!isSeen) break;
            const Vec2 aside{side * (hero.width() / 2 + static_cast<float>(randomInt(0, 29))), 0};
            hit = playHitEffect(hero.position() + aside, hero.scaleX(), start, 0.5);
            after(start, [this] { soundAt(0, battleTables().getSkillOnSound(m_step.skill)); });
            start += 0.5;
        }
        landAt(hit, impact);
    }
    return m_lastLanding + (isSeen ? 0.4 : 0);
}

double StepPlayer::playHitEffect(Vec2 place, float scale, double delay, double hitShare) {
    const effects::Timing timing =
        m_field.play(battleTables().getSkillOnEffect(m_step.skill),
                     {.place = place, .scale = scale, .stretch = HitStretch, .delay = delay});
    if (timing.shake)
        after(delay + *timing.shake, [this] { m_field.scene().shake(getOtherTeam(m_step.team), 2); });
    // The effect's own moment of the hit, or else a share of its length: a length of 2 and a share
    // of 0.5 give 1 second after the delay.
    return delay + timing.hit.value_or(timing.length * hitShare);
}

void StepPlayer::landAt(double seconds, const rules::Impact& impact) {
    m_lastLanding = std::max(m_lastLanding, seconds);
    // The latest moment so far, not `seconds`: impacts due at 0.9 and then 0.1 both show at 0.9,
    // which keeps their order. The reference holds because m_step stays as it is until `done`.
    after(m_lastLanding, [this, &impact] { show(impact.events); });
}

// ---- Pacing

void StepPlayer::cutIn(CutIn::Kind kind, Next next, const std::string& spirit) {
    CutIn picture{.kind = kind, .team = m_step.team, .skill = m_step.skill, .spirit = spirit};
    if (m_actor) {
        picture.hero = m_actor->getModelId();
        picture.style = m_actor->unit().style;
        picture.career = m_actor->unit().occupation;
    }
    for (int pos = 1; pos <= 3; ++pos)
        if (const BattleHero* hero = m_field.getTeamHero(m_step.team, pos))
            picture.heroes[pos - 1] = hero->getModelId();
    m_field.scene().playCutIn(picture, {&m_field, [next](BattleField&) { next(); }});
}

void StepPlayer::show(const rules::Events& events) {
    // Events of one list start together, and the longest decides how long the field is busy.
    for (const rules::Event& event : events) keepBusy(showReaction(m_field, event));
}

void StepPlayer::keepBusy(double seconds) {
    m_busyUntil = std::max(m_busyUntil, m_field.ownTime() + seconds);
}

void StepPlayer::after(double seconds, Next next) {
    // `next` then runs before after() returns, so callers must have set their state first.
    if (seconds <= Action::SameMoment) return next();
    m_field.run(act::sequence({act::wait(seconds), act::call(std::move(next))}));
}

bool StepPlayer::reaches(TeamType team) const {
    return std::ranges::any_of(m_step.impacts, [&](const rules::Impact& impact) {
        return m_field.heroOf(impact.unit)->getTeamType() == team;
    });
}
