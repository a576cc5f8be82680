/*
 * Plays one battle step from its first events to the callback that ends it, as a chain of calls
 * booked on the field's timer. The step's kind picks the opening: ticks one by one, a friend's
 * arrival, a team pose or a cut-in. Turns, friends and ultimates then go through act to an attack,
 * a cure or a skill, while the rest land their skill directly. All paths meet in finish, which
 * waits until m_busyUntil has passed. The booked calls read m_step, m_actor and m_target, so the
 * next play must wait for the callback.
 */
#include "Classes/Battle/Field/Steps/StepPlayer.h"

#include <algorithm>

#include "Classes/Battle/Field/BattleEffects.h"
#include "Classes/Battle/Field/BattleField.h"
#include "Classes/Battle/Field/Steps/Reactions.h"
#include "Classes/Battle/Field/Steps/SkillLanding.h"
#include "Classes/Battle/Field/Units/Floaters.h"
#include "Classes/Battle/Scene/BattleScene.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/ViewBase/Home.h"
#include "engine/Director.h"
#include "engine/time/Actions.h"

namespace {

using StepKind = rules::Step::Kind;
using Deed = rules::Step::Deed;

constexpr double BetweenSteps = 0.5;
constexpr double Brisk = 0.75;  // Of a motion's own length.
constexpr double CastStretch = 2.4;

const MCondition& battleTables() { return *MCondition::instance(); }

void soundCastOf(const std::string& skill) {
    if (const std::string name = battleTables().getSkillCastSound(skill); !name.empty())
        MSound::playSound(name);
}

// Only they are larger than life.
bool isGiant(const BattleHero& hero) { return hero.home().scale > 1; }

// Where an attacker stands, from its target's feet.
Vec2 facing(const BattleHero& target, const BattleHero& attacker) {
    // The distance is at least 110, which holds up to a width of 150. A width of 200 gives 200 *
    // 0.4 + 50 = 130, so the attacker stands at (130, -25) from a foe and at (-130, 25) from an
    // own hero.
    const float away = target.isOwn() ? -1 : 1;
    const float widest = isGiant(attacker) ? attacker.width() : target.width();
    return {away * std::max(110.f, widest * 0.4f + 50), away * -25};
}

}  // namespace

void StepPlayer::play(rules::Step step, std::function<void()> done) {
    m_step = std::move(step);
    m_done = std::move(done);
    m_actor = m_field.heroOf(m_step.actor);
    m_target = m_field.heroOf(m_step.target);
    // Cleared for each step, since goHome and the choice of motion rely on it. m_busyUntil is
    // kept, being a point in the field's time.
    m_isAway = false;
    prepare();

    if (m_step.kind == StepKind::Turn) return tick(0);
    if (m_step.kind == StepKind::FriendHelp) return bringFriend();
    if (m_step.kind == StepKind::TeamSkill) return poseForTeamSkill();
    const Next cast = [this] {
        // Shown after any cut-in, not under it. Of the kinds that get this far, only an ultimate
        // goes on to a deed.
        show(m_step.before);
        if (m_step.kind == StepKind::Ultimate) return act();
        landSkill();
        finish();
    };
    // Needs an actor with a spirit; neither is checked here.
    if (m_step.kind == StepKind::SpiritUltimate)
        cutIn(CutIn::Kind::Spirit, cast, m_actor->unit().spirit->sid);
    else if (m_actor->isOwn())
        cutIn(CutIn::Kind::Ultimate, cast);
    else
        cast();
}

// Workers have until the caster has walked up and struck its pose.
void StepPlayer::prepare() {
    const std::string& skill = m_step.skill;
    m_art = {effects::prepare(battleTables().getSkillCastEffect(skill)),
             effects::prepare(battleTables().getSkillOnEffect(skill))};
    for (const std::string& sound :
         {battleTables().getSkillCastSound(skill), battleTables().getSkillOnSound(skill)})
        if (!sound.empty()) MSound::prepareSound(sound);
}

// Poison and healing over time, each seen before the next.
void StepPlayer::tick(std::size_t index) {
    // With no events, or after the last, the deed follows. Each wait is the reaction's own, so a
    // poison tick holds the next event back for 1.1 seconds.
    if (index == m_step.before.size()) return act();
    m_field.after(showReaction(m_field, m_step.before[index]), [this, index] { tick(index + 1); });
}

void StepPlayer::bringFriend() {
    // Leaves before the friend is shown; finish makes the same test, so it hides only a friend who
    // came.
    if (m_step.deed == Deed::Nothing) return finish();
    m_field.showFriend(true);
    m_field.after(0.6, [this] {
        const Next help = [this] { show(m_step.before), act(); };
        m_step.deed == Deed::Skill ? cutIn(CutIn::Kind::Ultimate, help) : help();
    });
}

void StepPlayer::act() {
    if (m_step.deed == Deed::Skill) return castSkill();
    // Only a skill can do without a target; an attack or a cure with none ends the step here.
    if (m_step.deed == Deed::Nothing || !m_target) return finish();
    m_step.deed == Deed::Attack ? attack() : cure();
}

void StepPlayer::finish() {
    // Impacts that land meanwhile may ask for more time.
    if (const double left = m_busyUntil - m_field.ownTime(); left > Action::SameMoment)
        return m_field.after(left, [this] { finish(); });
    if (m_step.kind == StepKind::FriendHelp && m_step.deed != Deed::Nothing) m_field.showFriend(false);
    show(m_step.after);
    // Empties m_done before the callback runs, so the callback can start the next step and have
    // its own m_done kept.
    m_field.after(BetweenSteps, std::exchange(m_done, nullptr));
}

void StepPlayer::approach(Vec2 fromTarget) {
    m_isAway = true;
    // Depth makes it as large as its target. Only a giant stays one, and makes none of its visitor.
    const float scale = isGiant(*m_actor) ? m_actor->home().scale : std::min(m_target->home().scale, 1.f);
    m_actor->blinkTo({m_target->position() + fromTarget, scale});
}

void StepPlayer::confront() {
    approach(facing(*m_target, *m_actor));
    // Heroes who stand before a giant's feet stay in sight.
    if (!isGiant(*m_actor)) m_actor->stepForward();
}

// Who has fallen on the way stays there.
void StepPlayer::goHome() {
    // Resets the flag in the same test, so the way back is taken once. Those who never left go
    // straight to finish.
    if (std::exchange(m_isAway, false) && m_actor->state().canAct()) {
        m_actor->face(!m_actor->isOwn());
        m_actor->blinkTo(m_actor->home());
    }
    finish();
}

void StepPlayer::attack() {
    BattleEvent::NaturesMet.post(m_actor->unit().style, m_target->unit().style);
    // Range 2 strikes from where it stands; m_isAway stays false, and strike then uses the plain
    // attack motion.
    if (m_actor->range() != 2) confront();
    strike(0);
}

void StepPlayer::strike(std::size_t blow) {
    // One blow for each impact; with none at all the attacker goes straight home.
    if (blow == m_step.impacts.size()) return goHome();
    if (blow > 0) floaters::showWord(m_field.tipLayer(), *m_actor, "连击");
    const double seconds = m_actor->body().perform(m_isAway ? m_actor->body().anyAttack() : "attack", Brisk);
    const double rest = blow + 1 < m_step.impacts.size() ? 0.3 : 0.1;
    // Each blow's events show halfway through its motion. With a motion of 0.8 seconds they come
    // at 0.4, a further blow starts at 1.1, and after the last one the attacker leaves at 0.9.
    m_field.after(seconds / 2, [this, blow] { show(m_step.impacts[blow].events); });
    m_field.after(seconds + rest, [this, blow] { strike(blow + 1); });
}

void StepPlayer::cure() {
    // Only an own hero curing someone else walks up; other healers act on the spot, and goHome has
    // nothing to undo.
    if (m_actor->isOwn() && m_target != m_actor) {
        m_actor->face(true);
        approach({-80, 90});
    }
    const double seconds = m_actor->body().perform("skill", Brisk);
    m_field.after(seconds / 2, [this] {
        for (const rules::Impact& impact : m_step.impacts) show(impact.events);
    });
    m_field.after(seconds, [this] { goHome(); });
}

void StepPlayer::castSkill() {
    const std::string& skill = m_step.skill;
    if (const std::string name = battleTables().getSkillName(skill); !m_actor->isOwn() && !name.empty())
        floaters::showWord(m_field.tipLayer(), *m_actor, name, 30);
    // A skill with a spirit gets a cut-in in place of the walk, the pose, the cast effect and the
    // cast sound, and so needs no way home.
    if (const JsonValue& spirit = m_actor->unit().record["skills"]["2"][skill]["monster_spirit"];
        !spirit.isNull())
        return cutIn(
            CutIn::Kind::Summons, [this] { landSkill(), finish(); }, spirit.asText());

    if (m_target && m_target != m_actor && battleTables().getSkillRangeType(skill) == 1) confront();
    const double seconds = m_actor->body().perform("skill", Brisk);
    m_field.playOn(*m_actor, battleTables().getSkillCastEffect(skill), {.stretch = CastStretch});
    soundCastOf(skill);
    // The skill is released at half the motion, or at 0.5 / 0.75, two thirds of it, after walking
    // up. For 1.2 seconds that is 0.6 or 0.8.
    const double release = seconds * (m_isAway ? 0.5 / Brisk : 0.5);
    m_field.after(release, [this, rest = seconds - release] {
        // Who has come close stays to see it land.
        const double landed = landSkill();
        // With 0.4 seconds of motion left and the last landing at 0.9, a caster who is away leaves
        // after 1.1. One at home needs no such wait, as landSkill keeps finish back.
        m_field.after(m_isAway ? std::max(rest, landed + 0.2) : rest, [this] { goHome(); });
    });
}

void StepPlayer::poseForTeamSkill() {
    show(m_step.before);
    constexpr double PoseAt = 0.8, LightsAt = 1.55;
    // Stays 0 for the own side, or when no foe can act, and the announcement then follows without
    // a pose. Otherwise it becomes the end of the longest light.
    double ready = 0;
    if (m_step.team == TeamType::Enemy)
        for (BattleHero* hero : m_field.team(TeamType::Enemy)) {
            if (!hero->state().canAct()) continue;
            m_field.after(PoseAt, [hero] { hero->body().perform("holdsk", 2); });
            for (const char* light : {"rising1", "rising2"}) {
                const effects::Timing rising = m_field.playOn(
                    *hero, {effects::FieldFolder, light, effects::Light}, {.stretch = 3, .delay = LightsAt});
                ready = std::max(ready, LightsAt + rising.length);
            }
        }
    m_field.after(ready, [this] { announceTeamSkill(); });
}

void StepPlayer::announceTeamSkill() {
    m_field.scene().showCombineBattle(true);
    showTeams(false, false);  // No feet below the banner.
    cutIn(CutIn::Kind::TeamSkill, [this] { castTeamSkill(); });
}

void StepPlayer::castTeamSkill() {
    constexpr double Breath = 0.15, PlayingOut = 1.2;
    const bool isForNobody = m_step.impacts.empty();
    // Brings back only the sides the skill reaches, after the banner hid both; a skill without
    // impacts brings back both.
    showTeams(isForNobody || reaches(m_field, m_step, TeamType::Own),
              isForNobody || reaches(m_field, m_step, TeamType::Enemy));
    m_field.showDrops(false);
    double seconds = 0;
    // The other side's is not shown.
    if (m_step.team == TeamType::Own)
        seconds = m_field
                      .play(battleTables().getSkillCastEffect(m_step.skill),
                            {.place = Director::DesignSize.middle(),
                             .scale = 1.25f,
                             .stretch = CastStretch,
                             .delay = Breath})
                      .length;
    // Skipped for the other side, whose time is 0, so its skill lands after the 0.15 seconds of
    // Breath alone.
    if (seconds > 0) m_field.darken(seconds);
    soundCastOf(m_step.skill);
    m_field.after(Breath + seconds, [this] {
        const double landed = landSkill();
        // Holds finish until the effect has played out, so the step's last events don't come
        // before the team view is due to close.
        keepBusy(landed + PlayingOut);
        // The effect plays out under the stars, unless the heroes' cards have numbers to show.
        const bool needsCards = reaches(m_field, m_step, TeamType::Own);
        m_field.after(landed + (needsCards ? 0.1 : PlayingOut), [this] { endTeamView(); });
        finish();
    });
}

void StepPlayer::endTeamView() {
    m_field.scene().showCombineBattle(false);
    showTeams(true, true);
    m_field.showDrops(true);
}

void StepPlayer::showTeams(bool own, bool enemy) {
    for (BattleHero* hero : m_field.team(TeamType::Own)) hero->showHero(own);
    for (BattleHero* hero : m_field.team(TeamType::Enemy)) hero->showHero(enemy);
}

double StepPlayer::landSkill() {
    const double seconds =
        SkillLanding::play(m_field, m_step, [this](const rules::Events& events) { show(events); });
    // The small margin lets the last impact show its events before finish looks again. Landing at
    // 1.2 keeps the field busy until 1.3, and a blow shown then asks for 0.4 more, until 1.6.
    keepBusy(seconds + 0.1);
    return seconds;
}

void StepPlayer::cutIn(CutIn::Kind kind, Next next, const std::string& spirit) {
    CutIn picture{.kind = kind, .team = m_step.team, .skill = m_step.skill, .spirit = spirit};
    // A team skill may have no actor. Places in the team without a hero keep the picture's
    // default.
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
    // The events start together, so the longest wait counts and not the sum: 0.4 and 1.1 give 1.1.
    for (const rules::Event& event : events) keepBusy(showReaction(m_field, event));
}

void StepPlayer::keepBusy(double seconds) {
    // Can only move the end later, so a short reaction never cuts a longer one off.
    m_busyUntil = std::max(m_busyUntil, m_field.ownTime() + seconds);
}
