#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "Classes/Battle/Rules/Step.h"
#include "Classes/Battle/Rules/Unit.h"

namespace rules {

class Combat;
class Formula;
class SkillCasting;

struct WaveSetup {
    Battle_Pattern kind = Battle_Pattern::Campaign;
    JsonValue data;    // The "data" of the fight reply.
    JsonValue skills;  // The skill table: a skill's art decides which side it reaches first.
    // For the battle log and the round log. Without them no line is put together.
    std::function<void(const std::string& line)> recordBattle;
    std::function<void(const std::string& line)> recordBattleRound;
    std::function<std::string(const std::string& sid)> nameOfId;
};

// One wave of a battle. It works out a step at a time, whole, and returns what happened; nothing here
// waits or draws. The same reply and the same orders at the same steps give the same wave.
class Battle {
public:
    // The formula must outlive the wave.
    Battle(WaveSetup setup, Formula& formula);
    ~Battle();

    // The first step: the gift skills, then round 1 begins.
    Step spellGiftSkill();
    // Each further step, until one is of the kind Over.
    Step fightNext();

    // The player's orders. They are read at the start of a step, and stand until they are carried out.
    void setAutoBattle(bool isOn) { m_isAuto = isOn; }
    // False when the unit has no ultimate, or its energy isn't full any more.
    bool orderUltimate(UnitIndex unit);
    void orderTeamSkill() { m_isTeamSkillOrdered = true; }

    // Own units, then enemies, each in the order of their lineup; the friend comes last.
    const std::vector<Unit>& units() const;
    const Unit& unit(UnitIndex index) const { return units()[static_cast<std::size_t>(index)]; }
    // Each is null when there is none. The friend is the own position 6.
    const Unit* getTeamHero(TeamType team, int pos) const;
    const Unit* getFriendHero() const { return getTeamHero(TeamType::Own, friendPos); }
    // Whose turn or help is next in this round.
    const Unit* getNextFightHero() const;

    Battle_Result checkResult() const;
    int getRound() const { return m_round; }
    int getMaxRound() const { return m_maxRound; }
    int getActionCount() const { return m_actionCount; }
    std::int64_t getDrawCount() const;
    // The ultimates and team skills so far, as a wave check reports them.
    const JsonValue& getRecordBeSkill() const { return m_ultimateRecord; }

    // Why a reviving ultimate can't be ordered yet: a key of the text table, or empty.
    std::string getBeSkillTips(UnitIndex unit) const;

private:
    struct TeamSkill {
        JsonValue record;
        bool isUsed = false;
    };
    struct FriendHelp {
        int round;
        std::string action;
    };

    void finish(Step& step);
    bool castSpiriterSkill(Step& step);
    bool castCombineSkill(Step& step);
    bool castUltimate(Step& step);
    bool takeTurn(Step& step);
    bool runFriendHelp(Step& step);
    void fightNewRound(Step& step);

    void beginRound(Step& step);
    void sortBySpeed();
    void beginAction(Step& step, Step::Kind kind, const Unit& actor);
    void doFightAction(Step& step, Unit& actor);
    void actPlainly(Step& step, Unit& actor);
    void attackNormal(Step& step, Unit& attacker, Unit& target);
    std::optional<TeamType> dueTeamSkill() const;
    std::optional<int> teamSkillNews() const;
    TeamSkill& teamSkillOf(TeamType team) { return team == TeamType::Own ? m_ownSkill : m_enemySkill; }
    std::size_t nextTurnIndex() const;
    std::vector<FriendHelp>::const_iterator dueFriendHelp() const;

    const KindRules& m_kind;
    std::unique_ptr<Combat> m_combat;
    std::unique_ptr<SkillCasting> m_casting;
    int m_maxRound;
    TeamSkill m_ownSkill;
    TeamSkill m_enemySkill;
    std::vector<FriendHelp> m_friendHelps;

    int m_round = 0;
    int m_actionCount = 0;
    int m_actionsBeforeRound = 0;
    int m_emptyRounds = 0;  // In a row.
    std::vector<Unit*> m_turnOrder;
    std::size_t m_turnIndex = 0;
    std::vector<Unit*> m_spiritMasters;  // In their spirits' order.
    JsonValue m_ultimateRecord = JsonValue::object();
    bool m_isAuto = false;
    bool m_isTeamSkillOrdered = false;
};

}  // namespace rules
