/*
 * Turns one rules event into what is seen and heard on the fighter it concerns. The fighter is
 * first brought to the state the event left it in, then the low-health flash is set, and only then
 * does the event's kind choose the motion, light, sound, number or word. Nothing here waits: the
 * seconds returned tell the caller how long to hold back what comes next, and 0 asks for no time.
 * Blows and points also go out as battle events.
 */
#include "Classes/Battle/Field/Steps/Reactions.h"

#include "Classes/Battle/Field/BattleEffects.h"
#include "Classes/Battle/Field/BattleField.h"
#include "Classes/Battle/Field/BattleGuideScript.h"
#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Field/Units/Floaters.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Guild/MGuild.h"

namespace {

// Holds references only, so it must not outlive the call that builds it; no timer is given a
// pointer to it.
class Reaction {
public:
    Reaction(BattleField& field, BattleHero& hero, const rules::Event& event)
        : m_field(field), m_hero(hero), m_event(event) {}

    double show();
    void warnOfLowHp() const;

private:
    static constexpr double BlowTime = 0.4, WordTime = 0.7, TickTime = 1.1, RiseTime = 1;

    void struck();
    void score() const;
    void number(const UnitDisplay::Number& number);
    void damage() { number({.value = m_event.shown, .rate = m_event.rate}); }
    void word(const std::string& key) { floaters::showWord(m_field.tipLayer(), m_hero, key); }
    void light(const EffectArt& art, double stretch = 1) {
        m_field.playOn(m_hero, art, {.stretch = stretch});
    }
    void light(const char* name, double stretch = 1) {
        light({effects::SkillFolder, name, effects::Light}, stretch);
    }
    void buffLight(const std::string& effect);

    BattleField& m_field;
    BattleHero& m_hero;
    const rules::Event& m_event;
};

double Reaction::show() {
    using enum rules::Event::Kind;
    // Comes before the switch so that the critical sign joins whatever the kind itself shows, even
    // where a case returns early.
    if (m_event.isCritical && m_event.kind != Healed) {
        MSound::playSound("critical.mp3");
        floaters::showCritical(m_field.tipLayer(), m_hero);
    }
    switch (m_event.kind) {
        // The new state and the low-health check have already been dealt with in showReaction, so
        // nothing is left to show.
        case Changed:
            break;
        case Struck:
            struck();
            return BlowTime;
        case SkillStruck:
            m_hero.recoil(HeroBody::Recoil::Skill);
            // Posts true whatever isCritical says, unlike struck(), and adds no light or sound of
            // an attacker.
            BattleEvent::Struck.post(m_hero.getTeamType(), true);
            damage();
            return BlowTime;
        case Killed:
            m_hero.recoil(HeroBody::Recoil::Skill);
            light("sudden", 5);
            number({.value = m_event.amount});
            return BlowTime;
        case EffectAtWork:
            buffLight(m_event.buff.name);
            word(m_event.text);
            break;
        case ReboundStruck:
            number({.value = m_event.amount});
            break;
        case Poisoned:
            m_hero.body().perform("be_atk");
            number({.value = m_event.amount, .isTick = true});
            return TickTime;
        case Dodged:
            m_hero.recoil(HeroBody::Recoil::Dodge);
            MSound::playSound("dodge.mp3");
            word("闪避");
            return 0.9;
        // Falls through to share the word and the wait of Blocked, once the guide has been told.
        case Immune:
            theBattle().guide().noteImmunity();
            [[fallthrough]];
        case Blocked:
            word(m_event.text);
            return WordTime;
        case Healed:
        case Regenerated:
            light("skill_1004_b");
            MSound::playSound("heal.mp3");
            number({.value = m_event.amount, .isHeal = true, .isTick = m_event.kind == Regenerated});
            // Regeneration holds the next tick back for 1.1 seconds; a plain heal asks for no time
            // and may overlap what follows.
            return m_event.kind == Regenerated ? TickTime : 0;
        case LifeStolen:
            light("buff_vampire", 2);
            word("嗜血");
            number({.value = m_event.amount, .isHeal = true});
            break;
        case Tip:
            word(m_event.text);
            break;
        case BuffAdded:
            m_hero.addBuff(m_event.buff);
            break;
        case BuffRemoved:
            m_hero.removeBuff(m_event.buff);
            break;
        case HitTimes:
            if (m_hero.display()) m_hero.display()->showHitTimes(m_event.amount);
            break;
        case Revived:
        case Raised:
            m_hero.playRevive();
            return RiseTime;
        // Awards drop only here, before the shared fall; a ZombieFell event enters below and drops
        // none.
        case Died:
            m_field.dropAwards(m_hero);
            [[fallthrough]];
        case ZombieFell:
            m_hero.playDead();
            break;
        case Score:
            score();
            break;
    }
    return 0;
}

void Reaction::struck() {
    m_hero.recoil(HeroBody::Recoil::Blow);
    BattleEvent::Struck.post(m_hero.getTeamType(), m_event.isCritical);
    damage();
    // The source may have no hero on the field. Recoil, news and number are already out by then,
    // and only the attack's light and sound are left off.
    const BattleHero* attacker = m_field.heroOf(m_event.source);
    if (!attacker) return;
    const MCondition& tables = *MCondition::instance();
    light(tables.attackEffect(attacker->unit().occupation, attacker->range()), 2);
    if (const std::string sound = tables.attackSound(attacker->unit().occupation, attacker->range());
        !sound.empty())
        MSound::playSound(sound);
}

void Reaction::score() const {
    // Versus points round up: 1 and 100 both give 1, 101 gives 2, and 0 stays 0. The sum is
    // widened first so that adding 99 can't overflow an int.
    if (theBattle().getBattlePattern() == Battle_Pattern::GuildVersus)
        BattleEvent::VersusPoints.post(static_cast<int>((std::int64_t{m_event.amount} + 99) / 100));
    else
        BattleEvent::GuardPoints.post(m_event.amount / MGuild::divisorOfGuard());
}

// The hero's own display gets the first chance; a floating number stands in when there is no
// display or it declines.
void Reaction::number(const UnitDisplay::Number& number) {
    if (!m_hero.display() || !m_hero.display()->showBoones(number))
        floaters::showNumber(m_field.tipLayer(), m_hero, number);
}

// Once, where the buff's own light would last.
void Reaction::buffLight(const std::string& effect) {
    // Particle effects are passed over, which leaves just the word that follows in show().
    if (const EffectArt art = MCondition::instance()->bufOfEffect(effect); !art.isParticles()) light(art);
}

// The first hero takes most blows; the whole screen says when it can't take many more.
void Reaction::warnOfLowHp() const {
    // Runs for each event of that hero, so healing or death also switches the flash off. The
    // division drops the fraction: 309 of 1000 gives 30 and flashes, 310 gives 31 and does not.
    // Testing hpMax first keeps the division from a zero.
    const rules::UnitState& now = m_event.after;
    if (m_hero.isOwn() && m_hero.getTeamPos() == 1)
        m_field.showLowHpFlash(now.hp > 0 && now.hpMax > 0 && std::int64_t{now.hp} * 100 / now.hpMax <= 30);
}

}  // namespace

double showReaction(BattleField& field, const rules::Event& event) {
    BattleHero* hero = field.heroOf(event.unit);
    if (!hero) return 0;
    hero->follow(event.after);
    Reaction reaction(field, *hero, event);
    reaction.warnOfLowHp();
    return reaction.show();
}
