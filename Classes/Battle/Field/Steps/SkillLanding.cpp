/*
 * Plays a skill's hit effect and schedules the moment at which each impact's events are shown. The
 * skill's spread chooses between one effect for all, one on each fighter, or three on each; every
 * way ends in landAt, which books the impact on the field's timer and pushes m_lastLanding
 * onwards. The object is gone once play returns, so the booked calls carry a copy of the callback
 * but only a reference to the impact, which the caller's step must keep alive.
 */
#include "Classes/Battle/Field/Steps/SkillLanding.h"

#include <algorithm>

#include "Classes/Battle/Field/BattleField.h"
#include "Classes/Battle/Scene/BattleScene.h"
#include "Classes/ModuleBase/MSound.h"
#include "engine/Director.h"
#include "engine/core/Random.h"

namespace {

constexpr double HitStretch = 3;
constexpr double LateInEffect = 0.68;
constexpr double WithoutEffect = 0.1;  // Seconds until an impact that no effect announces.

}  // namespace

// Each impact's unit must have a hero on the field, for the result is used without a check. A step
// without impacts reaches nobody.
bool reaches(const BattleField& field, const rules::Step& step, TeamType team) {
    return std::ranges::any_of(step.impacts, [&](const rules::Impact& impact) {
        return field.heroOf(impact.unit)->getTeamType() == team;
    });
}

double SkillLanding::play(BattleField& field, const rules::Step& step, Show show) {
    if (step.impacts.empty()) return 0;
    SkillLanding landing(field, step, std::move(show));
    switch (MCondition::instance()->getSkillOnEffectType(step.skill)) {
        case MCondition::Spread::Once:
            landing.landOnce();
            break;
        case MCondition::Spread::OnEach:
            landing.landOnEach();
            break;
        case MCondition::Spread::ThriceEach:
            landing.landThriceOnEach();
            break;
    }
    return landing.m_lastLanding;
}

void SkillLanding::landOnce() {
    constexpr Vec2 TowardsHeroes{0, -142};
    const bool isOnHeroes = m_step.kind == rules::Step::Kind::TeamSkill && m_step.team == TeamType::Enemy;
    const Vec2 place = Director::DesignSize.middle() + (isOnHeroes ? TowardsHeroes : Vec2{});
    // One moment serves every impact. Without a mark, an effect 2 seconds long hits at 2 * 0.68 =
    // 1.36.
    const double hit = playHitEffect(place, 1, 0, LateInEffect);
    sound(0);
    for (const rules::Impact& impact : m_step.impacts) landAt(hit, impact);
}

void SkillLanding::landOnEach() {
    sound(0);
    for (const rules::Impact& impact : m_step.impacts) {
        const BattleHero& hero = *m_field.heroOf(impact.unit);
        // A spared fighter gets no effect and so falls back to 0.1 seconds, though landAt may
        // still move it later.
        const double hit =
            isSpared(impact) ? 0 : playHitEffect(hero.position(), hero.scaleX(), 0, LateInEffect);
        landAt(std::max(hit, WithoutEffect), impact);
    }
}

// Left of it, right of it, and home.
void SkillLanding::landThriceOnEach() {
    // The start is carried on from fighter to fighter: the first has effects at 0, 0.5 and 1, the
    // second at 1.5, 2 and 2.5. Each one's events wait for its third effect.
    constexpr double Apart = 0.5;
    const bool isSeen = static_cast<bool>(MCondition::instance()->getSkillOnEffect(m_step.skill));
    double start = 0;
    for (const rules::Impact& impact : m_step.impacts) {
        const BattleHero& hero = *m_field.heroOf(impact.unit);
        double hit = WithoutEffect;
        if (isSeen && !isSpared(impact))
            for (const float side : {-1.f, 1.f, 0.f}) {
                const Vec2 aside{side * (hero.width() / 2 + static_cast<float>(randomInt(0, 29))), 0};
                hit = playHitEffect(hero.position() + aside, hero.scaleX(), start, 0.5);
                sound(start);
                start += Apart;
            }
        landAt(hit, impact);
    }
    // Moves no landing, as all are booked by now; it only lengthens the time given to the caller.
    if (isSeen) m_lastLanding += 0.4;
}

double SkillLanding::playHitEffect(Vec2 place, float scale, double delay, double hitShare) {
    const effects::Timing timing =
        m_field.play(MCondition::instance()->getSkillOnEffect(m_step.skill),
                     {.place = place, .scale = scale, .stretch = HitStretch, .delay = delay});
    // The shake is counted from the effect's own start, hence the added delay, and goes to the
    // side opposite the caster's.
    if (timing.shake)
        m_field.after(delay + *timing.shake,
                      [&scene = m_field.scene(), hit = getOtherTeam(m_step.team)] { scene.shake(hit, 2); });
    return delay + timing.hit.value_or(timing.length * hitShare);
}

void SkillLanding::sound(double delay) const {
    if (const std::string name = MCondition::instance()->getSkillOnSound(m_step.skill); !name.empty())
        m_field.after(delay, [name] { MSound::playSound(name); });
}

void SkillLanding::landAt(double seconds, const rules::Impact& impact) {
    // Never lets an impact land before an earlier one: after a hit at 1.2, a spared fighter's 0.1
    // becomes 1.2.
    m_lastLanding = std::max(m_lastLanding, seconds);
    m_field.after(m_lastLanding, [show = m_show, &impact] { show(impact.events); });
}

// What hurts the foes does not burst over those whom it helps.
bool SkillLanding::isSpared(const rules::Impact& impact) const {
    // A skill that reaches only its caster's side spares nobody, so its effect does play there.
    return m_field.heroOf(impact.unit)->getTeamType() == m_step.team &&
           reaches(m_field, m_step, getOtherTeam(m_step.team));
}
