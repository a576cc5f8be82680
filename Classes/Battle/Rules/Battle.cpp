/*
 * Works out a wave step by step. After the constructor, spellGiftSkill() has to come first, since
 * it opens round 1; then fightNext() is called until its step is Over. Each such call tries the
 * possible actions in a fixed order of precedence, and when none is due it opens the next round.
 * The units live in Combat's teams, while the turn order and the spirit masters only point at
 * them, so the units must stay where they are for the whole wave. What the rules tell Combat piles
 * up as events until takeEvents() moves them into the step.
 */
#include "Classes/Battle/Rules/Battle.h"

#include <tuple>

#include "Classes/Battle/Rules/Buffs.h"
#include "Classes/Battle/Rules/Health.h"
#include "Classes/Battle/Rules/Numbers.h"
#include "Classes/Battle/Rules/Skills/SkillCasting.h"
#include "Classes/Battle/Rules/Skills/SkillChoice.h"

namespace rules {
namespace {

constexpr int countDownRounds = 5;
constexpr int spiritPowerPerRound = 10;
// Plain blows in one action, the first included.
constexpr int mostBlows = 3;
constexpr int mostActionsOfRound = 10'000;  // An ultimate that fills its own energy would go on for ever.
constexpr int mostEmptyRounds = 1000;       // Nobody is left to act, however far off the last round is.
// The before_condition_type for which before_condition is a round number.
constexpr int teamSkillByRound = 3;
constexpr const char* logRule = " ========================";

// The faster first; then the player's side; then the lower position.
void sortInTurnOrder(std::vector<Unit*>& units, const auto& speedOf) {
    // Speeds are negated so that an ascending sort puts the fastest first: 120 and 90 compare as
    // -120 and -90. Widening comes before the negation, so that the lowest int can't overflow.
    std::ranges::stable_sort(units, {}, [&](const Unit* unit) {
        return std::tuple(-std::int64_t{speedOf(*unit)}, unit->team, unit->pos);
    });
}

bool isDoubleHit(Combat& combat, const Unit& attacker) {
    if (!attacker.isAttrExist("double_hit")) return false;
    // The timed buffer hides the gift.
    const Buffer* timed = attacker.getBufOfList("double_hit");
    const std::int64_t chance = timed ? timed->value : attacker.getGiftAttr("double_hit");
    // Without the attribute this point isn't reached and no number is rolled. The order and count
    // of rolls are part of a wave's outcome, so a roll must not be added or moved lightly.
    const auto [number, isHit] = combat.random.roll(chance);
    combat.log("判断是否连击 概率", chance, " 随机数", number);
    return isHit;
}

}  // namespace

// Members are built in the order of their declaration: SkillCasting takes *m_combat, so m_combat
// has to stay declared before m_casting. It also makes the casting go first on destruction.
Battle::Battle(WaveSetup setup, Formula& formula)
    : m_kind(rulesOf(setup.kind)),
      m_combat(std::make_unique<Combat>(setup)),
      m_casting(std::make_unique<SkillCasting>(setup, *m_combat, formula)),
      m_maxRound(setup.data["max_round"].asInt32()),
      m_ownSkill{setup.data["corps"]["beskill"]},
      m_enemySkill{setup.data["enemy"]["beskill"]} {
    for (Unit& unit : m_combat->teams.bothTeams()) {
        m_turnOrder.push_back(&unit);
        if (unit.spirit) m_spiritMasters.push_back(&unit);
    }
    // The friend isn't in the turn order; it acts only through these entries, whose key gives the
    // round and whose value the action.
    if (getFriendHero())
        for (const auto& [round, action] : setup.data["friend"]["round"].members())
            m_friendHelps.push_back({leadingInt(round), action.asText()});
    // Spirits are sorted once, by the speed they start with, whereas the units are sorted anew
    // each round.
    sortInTurnOrder(m_spiritMasters, [](const Unit& master) { return master.spirit->stats[Velocity]; });
    m_combat->printInfo(m_turnOrder);
}

// Defined here because the header only declares Combat and SkillCasting, and unique_ptr needs the
// whole type to delete it.
Battle::~Battle() = default;

// Units cast in order of speed, then the spirits. beginRound() sorts again, as a gift may have
// changed a speed, and leaves the kind Opening as it is.
Step Battle::spellGiftSkill() {
    Step step{.kind = Step::Kind::Opening};
    sortBySpeed();
    for (Unit* unit : m_turnOrder) m_casting->castGiftSkills(step, {.team = unit->team, .unit = unit});
    for (Unit* master : m_spiritMasters)
        m_casting->castGiftSkills(step, {.team = master->team, .spirit = &*master->spirit});
    beginRound(step);
    return step;
}

// The result is taken before anything acts. The step with the deciding blow therefore still says
// Undecided, and only the next call returns Over.
Step Battle::fightNext() {
    Step step{.round = m_round, .result = checkResult()};
    // Not the friend's: it gains energy once in a wave.
    for (Unit* unit : m_turnOrder) unit->hasGainedEnergy = false;
    if (step.result != Battle_Result::Undecided) {
        finish(step);
        return step;
    }
    // With 20 rounds at most, this holds from round 15 on.
    step.isCountDown = m_maxRound - m_round <= countDownRounds;
    // The first that returns true ends the chain, so a step holds one action at most. The order is
    // the precedence: spirit, team skill, ultimate, turn, friend. Those that return false must
    // leave the step untouched for the next.
    const bool hasActed = castSpiriterSkill(step) || castCombineSkill(step) || castUltimate(step) ||
                          takeTurn(step) || runFriendHelp(step);
    if (!hasActed) fightNewRound(step);
    return step;
}

bool Battle::orderUltimate(UnitIndex index) {
    Unit& hero = m_combat->teams.all()[static_cast<std::size_t>(index)];
    if (!hero.getCastableUltimate() || !hero.isEnergyFull()) return false;
    hero.isCastBiSkill = true;
    return true;
}

const std::vector<Unit>& Battle::units() const { return m_combat->teams.all(); }

const Unit* Battle::getTeamHero(TeamType team, int pos) const {
    return m_combat->teams.getTeamHero(team, pos);
}

// Only looks ahead and moves nothing on. Null means that neither a turn nor a help is left in this
// round.
const Unit* Battle::getNextFightHero() const {
    if (const std::size_t next = nextTurnIndex(); next < m_turnOrder.size()) return m_turnOrder[next];
    return dueFriendHelp() == m_friendHelps.end() ? nullptr : getFriendHero();
}

// When both sides are wiped out, the wave goes on until its last round is over.
Battle_Result Battle::checkResult() const {
    const bool isOwnAlive = m_combat->teams.isAnyoneAlive(TeamType::Own);
    if (isOwnAlive != m_combat->teams.isAnyoneAlive(TeamType::Enemy))
        return isOwnAlive ? Battle_Result::Win : Battle_Result::Lose;
    // Time is also up after too many empty rounds in a row or too many actions within one round.
    // These two limits make sure that a wave ends, and they count as a defeat like the last
    // round's end.
    const bool isTimeUp = m_round > m_maxRound || m_emptyRounds >= mostEmptyRounds ||
                          m_actionCount - m_actionsBeforeRound >= mostActionsOfRound;
    return isTimeUp ? Battle_Result::Lose : Battle_Result::Undecided;
}

std::int64_t Battle::getDrawCount() const { return m_combat->random.drawn(); }

std::string Battle::getBeSkillTips(UnitIndex index) const {
    const SkillInfo* ultimate = unit(index).skills.getBiSkill();
    return ultimate && lacksDeadAllies(m_combat->teams, unit(index), *ultimate) ? "复活提示" : "";
}

void Battle::finish(Step& step) {
    Teams& teams = m_combat->teams;
    if (step.result == Battle_Result::Win)
        m_combat->log("战斗成功 adversaryHeroNum == 0 && ownLiveHeroNum > 0");
    else if (teams.isAnyoneAlive(TeamType::Enemy) && !teams.isAnyoneAlive(TeamType::Own))
        m_combat->log("战斗失败 ownLiveHeroNum == 0 && adversaryHeroNum > 0");
    else
        m_combat->log("mManager->getRound() > mManager->getMaxRound()");

    step.kind = Step::Kind::Over;
    // Removing the buffers tells events too, so the events are taken only after this loop.
    for (Unit& unit : teams.all()) {
        unit.isCastBiSkill = false;
        clearBuffer(*m_combat, unit);
    }
    step.before = m_combat->takeEvents();
}

bool Battle::castSpiriterSkill(Step& step) {
    const auto ready = std::ranges::find_if(m_spiritMasters, &Unit::isSpiritReady);
    if (ready == m_spiritMasters.end()) return false;
    Spirit& spirit = *(*ready)->spirit;
    // Counts the action, so it has to come before the log line that prints the number.
    beginAction(step, Step::Kind::SpiritUltimate, **ready);
    m_combat->log("\n", m_actionCount, " 回合 ", m_round, "队伍 ", spirit.team, " 妖器", spirit.pos,
                  " 出手：: 释放妖器 ：", spirit.skills.getBiSkill()->name, logRule);
    spirit.power = 0;
    m_combat->tell(Event::Kind::Changed, **ready);
    m_casting->castSpiritUltimate(step, spirit);
    return true;
}

bool Battle::castCombineSkill(Step& step) {
    // No single unit acts here, so the step is filled by hand instead of by beginAction(), and the
    // action is counted where it is recorded.
    const std::optional<TeamType> team = dueTeamSkill();
    if (!team) return false;
    TeamSkill& skill = teamSkillOf(*team);
    skill.isUsed = true;
    // Left standing, the order would cast the skill again in the next step.
    m_isTeamSkillOrdered = false;
    step.kind = Step::Kind::TeamSkill;
    step.team = *team;
    m_ultimateRecord.set(std::to_string(++m_actionCount), skill.record["id"].asText());
    m_combat->log("\n", m_actionCount, " 回合 ", m_round, ": 释放组合计 ：", skill.record["id"].textView(),
                  logRule);
    m_casting->castTeamSkill(step, skill.record);
    return true;
}

bool Battle::castUltimate(Step& step) {
    // Searches the whole turn order, not just the rest of it, and leaves m_turnIndex alone: an
    // ultimate neither needs nor uses up the unit's turn.
    const auto ready = std::ranges::find_if(
        m_turnOrder, [this](const Unit* unit) { return isBiSkillCast(*m_combat, *unit, m_isAuto); });
    if (ready == m_turnOrder.end()) return false;
    Unit& caster = **ready;
    beginAction(step, Step::Kind::Ultimate, caster);
    m_combat->log("\n出手：", m_actionCount, " 回合: ", m_round);
    m_ultimateRecord.set(std::to_string(m_actionCount), std::to_string(caster.pos));
    m_casting->playSkill(step, caster, caster.skills.getBiSkill()->name);
    return true;
}

bool Battle::takeTurn(Step& step) {
    // Units that can't act are passed over for good: the index moves beyond them, so one that
    // recovers later in the round gets no turn before the next.
    m_turnIndex = nextTurnIndex();
    if (m_turnIndex == m_turnOrder.size()) return false;
    Unit& actor = *m_turnOrder[m_turnIndex++];
    beginAction(step, Step::Kind::Turn, actor);
    m_combat->log("\n出手：", m_actionCount, " 回合: ", m_round, "\n");
    // A dead unit can still be the actor, as a zombie; its buffers don't tick.
    if (!actor.isDead) handleTurnBuffers(*m_combat, actor);
    doFightAction(step, actor);
    return true;
}

bool Battle::runFriendHelp(Step& step) {
    const auto due = dueFriendHelp();
    if (due == m_friendHelps.end()) return false;
    // Copied because erasing the entry ends the iterator's life. Erasing makes each help run once;
    // two for the same round run in two steps.
    const std::string action = due->action;
    m_friendHelps.erase(due);
    Unit& helper = *m_combat->teams.getFriendHero();
    beginAction(step, Step::Kind::FriendHelp, helper);
    m_combat->log("\n", m_actionCount, " 回合 ", m_round, ": 出手武将", helper);
    if (action == "normal") actPlainly(step, helper);
    if (action == "skill_attack" && helper.skills.getBiSkill())
        m_casting->playSkill(step, helper, helper.skills.getBiSkill()->name);
    return true;
}

void Battle::fightNewRound(Step& step) {
    step.kind = Step::Kind::NewRound;
    // Must come before beginRound(), which levels the two counters. If both are 12, nobody acted
    // and the count grows; a single action sets it back to 0.
    m_emptyRounds = m_actionCount == m_actionsBeforeRound ? m_emptyRounds + 1 : 0;
    for (Unit* unit : m_turnOrder) resetBuffer(*m_combat, *unit);
    beginRound(step);
}

void Battle::beginRound(Step& step) {
    // The round goes up first, because teamSkillNews() measures from it.
    step.round = ++m_round;
    step.teamSkillRounds = teamSkillNews();
    m_actionsBeforeRound = m_actionCount;
    m_turnIndex = 0;
    // The order now stands until the next round, so a speed changed in between takes effect only
    // then.
    sortBySpeed();
    m_combat->roundLog("第 ", m_round, " 回合 开始: \n");
    m_combat->printInfo(m_turnOrder);
    for (Unit* master : m_spiritMasters) {
        if (master->isDead || !master->isSpiritAtWork()) continue;
        Spirit& spirit = *master->spirit;
        // Power stops at full: 95 of 100 becomes 100, not 105. The sum is made in 64 bits so that
        // it can't overflow.
        spirit.power = std::min(narrowed(std::int64_t{spirit.power} + spiritPowerPerRound), spirit.fullPower);
        m_combat->tell(Event::Kind::Changed, *master);
    }
    step.before = m_combat->takeEvents();
}

void Battle::sortBySpeed() {
    sortInTurnOrder(m_turnOrder, [](const Unit& unit) { return unit.getStat(Velocity); });
}

void Battle::beginAction(Step& step, Step::Kind kind, const Unit& actor) {
    ++m_actionCount;
    step.kind = kind;
    step.team = actor.team;
    step.actor = actor.index;
}

void Battle::doFightAction(Step& step, Unit& actor) {
    // A unit in this state does nothing, yet its turn is spent and counted, and its buffers have
    // ticked already. What they told still has to reach the step.
    if (actor.isOnColded()) {
        m_combat->log(actor, " 处于麻痹状态");
        if (const Buffer* cold = actor.getBufOfList("cold")) m_combat->log(" 还剩下 ", cold->round, " 回合");
        step.before = m_combat->takeEvents();
        return;
    }
    m_combat->log(actor, " 出手!");
    // Silence only bars skills. The unit goes on to its plain action, just as it does when no
    // skill is chosen.
    if (actor.isOnSliented()) {
        m_combat->log(actor, " 处于沉默状态,无法释放技能,跳过技能触发判定 ");
    } else if (const SkillInfo* skill = getCanCastSkill(*m_combat, actor, m_round)) {
        m_casting->playSkill(step, actor, skill->name);
        return;
    }
    actPlainly(step, actor);
}

void Battle::actPlainly(Step& step, Unit& actor) {
    // Takes what was told so far, such as the ticks of the buffers, so that the impacts below hold
    // only what the action itself does.
    step.before = m_combat->takeEvents();
    Unit* target = m_combat->teams.getNormalTargetHero(actor);
    if (!target) return;
    step.target = target->index;
    if (actor.isDoctor()) {
        step.deed = Step::Deed::Cure;
        heroCureHero(*m_combat, actor, *target);
        step.impacts.push_back({target->index, m_combat->takeEvents()});
    } else {
        attackNormal(step, actor, *target);
    }
}

void Battle::attackNormal(Step& step, Unit& attacker, Unit& target) {
    step.deed = Step::Deed::Attack;
    // Each blow becomes an impact of its own, even one that returns no damage. The roll for
    // another blow stands last in the condition, so it is made only if that blow is possible;
    // after the third there is none.
    do {
        if (const std::optional<int> damage = heroAttackHero(*m_combat, attacker, target))
            m_casting->handleStage4Skill(step, attacker, *damage);
        announceDeaths(*m_combat);
        step.impacts.push_back({target.index, m_combat->takeEvents()});
    } while (attacker.isCanAction() && step.impacts.size() < mostBlows && !target.isDead &&
             isDoubleHit(*m_combat, attacker));
}

// Outside a duel the player's order decides, and only the own skill can be due. In a duel each
// side's skill is due in its set round, once.
std::optional<TeamType> Battle::dueTeamSkill() const {
    const auto exists = [](const TeamSkill& skill) { return !skill.record["id"].isNull(); };
    if (!m_kind.isDuel)
        return m_isTeamSkillOrdered && exists(m_ownSkill) ? std::optional(TeamType::Own) : std::nullopt;

    const auto isDue = [&](const TeamSkill& skill) {
        return exists(skill) && !skill.isUsed && skill.record["before_condition"].asInt32() == m_round;
    };
    // If both are due, the lower order goes first and a tie goes to the enemy: with 1 against 2
    // the own skill is cast now and the enemy's in a later step, with 2 against 2 it is the
    // reverse.
    if (isDue(m_ownSkill) && (!isDue(m_enemySkill) ||
                              m_ownSkill.record["order"].asInt32() < m_enemySkill.record["order"].asInt32()))
        return TeamType::Own;
    return isDue(m_enemySkill) ? std::optional(TeamType::Enemy) : std::nullopt;
}

// How many rounds are left until the own skill is due: due in round 5, it gives 2 in round 3 and 0
// in round 5. Empty once that round is past or the skill was cast in it.
std::optional<int> Battle::teamSkillNews() const {
    const JsonValue& skill = m_ownSkill.record;
    if (!m_kind.hasTeamSkills || skill["id"].isNull() || skill["casted"].asInt32() != 0 ||
        skill["before_condition_type"].asInt32() != teamSkillByRound)
        return std::nullopt;
    const int dueRound = skill["before_condition"].asInt32();
    if (dueRound < m_round || (dueRound == m_round && m_ownSkill.isUsed)) return std::nullopt;
    return dueRound - m_round;
}

// The size of the turn order means that nobody is left to act in this round.
std::size_t Battle::nextTurnIndex() const {
    std::size_t next = m_turnIndex;
    while (next < m_turnOrder.size() && !m_turnOrder[next]->isCanAction()) ++next;
    return next;
}

std::vector<Battle::FriendHelp>::const_iterator Battle::dueFriendHelp() const {
    return std::ranges::find(m_friendHelps, m_round, &FriendHelp::round);
}

}  // namespace rules
