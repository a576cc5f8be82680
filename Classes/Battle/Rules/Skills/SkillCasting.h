#pragma once

#include "Classes/Battle/Rules/Damage.h"
#include "Classes/Battle/Rules/Skills/SkillResponse.h"

namespace rules {

class Formula;
struct WaveSetup;

// Casts skills: tells the formula script how things stand, and applies its answer unit by unit.
// Keeps the script's store, the only thing that it may remember during a wave.
class SkillCasting {
public:
    SkillCasting(const WaveSetup& setup, Combat& combat, Formula& formula);

    // Skills that are the deed of their step, and fill it.
    void playSkill(Step& step, Unit& caster, const std::string& name);
    void castSpiritUltimate(Step& step, const Spirit& spirit);
    void castTeamSkill(Step& step, const JsonValue& record);

    // Skills that happen by the way. Their events stay with the combat.
    void castGiftSkills(Step& step, const Caster& caster);
    void handleStage4Skill(Step& step, Unit& attacker, int damage);

private:
    struct Entry {
        Unit* unit;
        JsonValue effects;
    };

    JsonValue inputOf(const Caster& caster, const SkillInfo& skill, int round);
    JsonValue getSkillRandom(TeamType team, const JsonValue& range);
    SkillResponse respond(const Caster& caster, const JsonValue& input);
    std::vector<Entry> entriesOf(SkillResponse response, TeamType firstTeam);
    void castAsDeed(Step& step, const Caster& caster, const SkillInfo& skill, std::string_view label);
    void applyAtOnce(const Caster& caster, const JsonValue& input);
    bool reachesOwnSideFirst(const std::string& skill) const;

    Combat& m_combat;
    Formula& m_formula;
    JsonValue m_skillTable;
    int m_levelStage;
    JsonValue m_store = JsonValue::object();
};

}  // namespace rules
