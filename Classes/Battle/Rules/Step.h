#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Classes/Battle/Rules/Buffer.h"
#include "Classes/Battle/Rules/Kinds.h"

// What the rules tell the field. A step is over in the rules before any of it is shown, so bars and
// panels follow the events' `after`, never the units themselves.
namespace rules {

enum class SkillStatus { NotReady, Ready, Ordered };

// All that bars and panels show of a unit at one moment.
struct UnitState {
    bool canAct() const { return !isDead || isZombie; }
    bool operator==(const UnitState&) const = default;

    int hp = 0;  // Not below 0.
    int hpMax = 0;
    int energy = 0;
    int energyMax = 0;
    bool isDead = false;
    bool isZombie = false;    // Dead, and acts all the same.
    bool isSilenced = false;  // An effect keeps it from casting its ultimate.
    SkillStatus skillStatus = SkillStatus::NotReady;
    int spiritPower = 0;
    int spiritPowerMax = 0;  // 0 without a spirit.
    bool isSpiritReady = false;
};

// One thing that happens to one unit. Members that the kind's comment doesn't name keep their defaults.
struct Event {
    enum class Kind {
        Changed,       // Nothing but `after`: energy, the maximum of hit points, the spirit's power.
        Struck,        // By a plain blow: amount, shown, rate, isCritical, source.
        SkillStruck,   // amount, shown, rate, isCritical; source when a unit cast the skill.
        Killed,        // Instant death: amount. It may have been resisted before it.
        EffectAtWork,  // buff's name, text. After a rebound ReboundStruck or Blocked follows on the attacker.
        ReboundStruck,  // amount.
        Poisoned,       // At the start of its turn: amount.
        Dodged,
        Blocked,      // Invincible, or immune to a skill's element: text.
        Immune,       // To the element of a plain blow: text.
        Healed,       // By a cure or a skill: amount, isCritical.
        LifeStolen,   // Healed by a vampire skill: amount.
        Regenerated,  // At the start of its turn: amount.
        Tip,          // text: "破甲", "冰冻", "免疫中毒", "清除不良状态" …
        BuffAdded,    // buff. Also when one of that name is shown already, and on the friend, who keeps none.
        BuffRemoved,  // buff.
        HitTimes,     // amount: the multiplier on the hero's panel.
        Revived,
        Raised,  // As a zombie.
        ZombieFell,
        Died,   // Time to play the death and drop the awards.
        Score,  // amount. Defend battles: all damage done to the boss. Guild versus: all the enemies lost.
    };

    bool operator==(const Event&) const = default;

    Kind kind = Kind::Changed;
    UnitIndex unit = nobody;
    int amount = 0;
    int shown = 0;   // The number to print, followed by "*" and the rate unless that is 0.
    float rate = 0;  // Of the elements.
    bool isCritical = false;
    UnitIndex source = nobody;
    std::string text;  // A key of the text table.
    Buffer buff;
    UnitState after;
};

using Events = std::vector<Event>;

// What happens at the moment when a blow, a cure or a skill reaches one unit, to it and to others.
struct Impact {
    bool operator==(const Impact&) const = default;

    UnitIndex unit = nobody;
    Events events;
};

// A skill of the player's side was cast: for the analytics.
struct SkillUse {
    bool operator==(const SkillUse&) const = default;

    std::string skill;
    std::string label;
};

// One step of a wave. To be played in the order before, impacts, after.
struct Step {
    enum class Kind {
        Opening,         // before: all that the gift skills did. Round 1 begins.
        SpiritUltimate,  // actor: the spirit's master.
        TeamSkill,       // team; no actor.
        Ultimate,
        Turn,
        FriendHelp,
        NewRound,  // before: buffs that ran out, spirits' power. Takes no time.
        Over,      // before: the timed buffs go.
    };
    enum class Deed {
        Nothing,  // Frozen, or without a target.
        Attack,   // An impact for each blow, three at most. The attacker may be dead after the last.
        Cure,     // One impact.
        Skill,    // An impact for each affected unit, or none at all.
    };

    bool isAction() const { return kind != Kind::Opening && kind != Kind::NewRound && kind != Kind::Over; }
    bool operator==(const Step&) const = default;

    Kind kind = Kind::Over;
    int round = 0;  // When the step is over.
    // At most five rounds were left when the step began.
    bool isCountDown = false;
    // Opening and NewRound, when there is news: rounds until the own team skill, 0 for "from now on".
    std::optional<int> teamSkillRounds;
    Battle_Result result = Battle_Result::Undecided;

    TeamType team = TeamType::Own;
    UnitIndex actor = nobody;
    Deed deed = Deed::Nothing;
    std::string skill;
    // Whom the actor approaches. Of a skill: the first affected unit of the other side, else the first.
    UnitIndex target = nobody;

    Events before;  // Turn: poison and healing over time, one after the other. Ultimates: the emptied gauge.
    std::vector<Impact> impacts;
    Events after;  // The deaths that a skill caused. Those of a blow end its impact.
    std::vector<SkillUse> skillUses;
};

}  // namespace rules
