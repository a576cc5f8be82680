/*
 * Puts the state of both teams into one input for the formula script and lands the answer on the
 * units. A cast runs through inputOf, respond and entriesOf, and ends in dealSkillResult for each
 * entry. Casts that are the deed of a step also sort the combat's events into its before, impacts
 * and after; the others leave them where they are. The store and the random numbers carry over
 * from cast to cast, so the order of casts is part of the result.
 */
#include "Classes/Battle/Rules/Skills/SkillCasting.h"

#include "Classes/Battle/Rules/Battle.h"
#include "Classes/Battle/Rules/Health.h"
#include "Classes/Battle/Rules/Numbers.h"
#include "Classes/Battle/Rules/Skills/Formula.h"
#include "Classes/Battle/Rules/Skills/SkillResult.h"

namespace rules {
namespace {

constexpr std::int64_t mostNumbersOfSkill = 100'000;  // Against a reply that would eat the memory.

void noteUse(Step& step, const Caster& caster, const SkillInfo& skill, std::string_view label) {
    if (caster.team == TeamType::Own) step.skillUses.push_back({skill.name, std::string(label)});
}

}  // namespace

// The combat and the formula are kept by reference and must outlive this object.
SkillCasting::SkillCasting(const WaveSetup& setup, Combat& combat, Formula& formula)
    : m_combat(combat),
      m_formula(formula),
      m_skillTable(setup.skills),
      m_levelStage(setup.data["this_time"].asInt32()) {}

// The name must be that of a skill the caster has, for getSkill gives null otherwise. An ultimate
// empties the gauge before castAsDeed collects the events so far, which is how the emptied gauge
// gets into the step's before.
void SkillCasting::playSkill(Step& step, Unit& caster, const std::string& name) {
    const SkillInfo* ultimate = caster.skills.getBiSkill();
    if (ultimate && ultimate->name == name) clearEnergy(m_combat, caster);
    m_combat.log(caster, " 释放技能 ->", name);
    castAsDeed(step, {.team = caster.team, .unit = &caster}, *caster.skills.getSkill(name), "必杀技");
}

// The spirit must have an ultimate: getBiSkill is null without one.
void SkillCasting::castSpiritUltimate(Step& step, const Spirit& spirit) {
    castAsDeed(step, {.team = spirit.team, .spirit = &spirit}, *spirit.skills.getBiSkill(), "妖器技");
}

// The caster is a team without unit or spirit, so the script gets no fire_idx and no skill_info.
// The record still serves as the skill's info, and its range decides how many numbers are drawn.
void SkillCasting::castTeamSkill(Step& step, const JsonValue& record) {
    m_combat.log(step.team == TeamType::Own ? "我方" : "对方", " 发动组合计技能 ", record["id"].textView(),
                 "\n");
    castAsDeed(step, {.team = step.team}, {.name = record["id"].asText(), .info = record}, "组合技");
}

// Needs a caster with a unit or a spirit. The input is built anew for each skill, after the one
// before has been applied, so the script sees the changes that the earlier gifts made.
void SkillCasting::castGiftSkills(Step& step, const Caster& caster) {
    for (const SkillInfo* skill : caster.fighter()->skills.getStageSkillList(giftStage)) {
        if (caster.unit) m_combat.log(*caster.unit, " 释放天赋技能 ", skill->name);
        if (caster.spirit) m_combat.log(*caster.spirit, " 释放天赋技能 ", skill->name);
        noteUse(step, caster, *skill, caster.unit ? "武將天賦技" : "妖器天賦技");
        applyAtOnce(caster, inputOf(caster, *skill, step.round));
        announceDeaths(m_combat);
    }
}

// The damage of the blow goes to the script as "dmg". Whether the attacker is dead is asked once,
// before the first skill. Deaths are not announced here, unlike in castGiftSkills.
void SkillCasting::handleStage4Skill(Step& step, Unit& attacker, int damage) {
    if (attacker.isFriend || attacker.isDead) return;
    const Caster caster{.team = attacker.team, .unit = &attacker};
    for (const SkillInfo* skill : attacker.skills.getStageSkillList(afterBlowStage)) {
        m_combat.log(attacker, " 释放阶段4 技能 ", skill->name);
        JsonValue input = inputOf(caster, *skill, step.round);
        input.set("dmg", damage);
        applyAtOnce(caster, input);
    }
}

// Not a mere reading of the state: it may draw random numbers. Call it once for each cast, or the
// rest of the wave shifts.
JsonValue SkillCasting::inputOf(const Caster& caster, const SkillInfo& skill, int round) {
    Teams& teams = m_combat.teams;
    const TeamType other = getOtherTeam(caster.team);
    JsonValue input = JsonValue::object({
        {"section", m_levelStage},
        {"round", round},
        {"store", m_store},
        {"team", teams.getDocument(caster.team, Teams::Values::Live)},
        {"enemy", teams.getDocument(other, Teams::Values::Live)},
        {"base_team", teams.getDocument(caster.team, Teams::Values::AtLoad)},
        {"base_enemy", teams.getDocument(other, Teams::Values::AtLoad)},
        {"sname", skill.name},
        {"stype", std::to_string(skill.stage)},
    });
    // A skill without a range draws nothing and leaves the list where it was.
    if (!skill.info["range"].isNull()) input.set("randnum", getSkillRandom(caster.team, skill.info["range"]));
    if (caster.fighter()) {
        input.set("fire_idx", caster.unit ? documentKey(*caster.unit) : documentKey(*caster.spirit));
        input.set("skill_info", skill.info);
    }
    return input;
}

// So many numbers for each unit of "my team", of the "other team", or in all.
JsonValue SkillCasting::getSkillRandom(TeamType team, const JsonValue& range) {
    // Any other kind leaves times at 0, which gives an empty list and no draw.
    const std::string_view kind = range["1"].textView();
    std::int64_t times = 0;
    if (kind == "mt") times = std::ssize(m_combat.teams.of(team));
    if (kind == "ot") times = std::ssize(m_combat.teams.of(getOtherTeam(team)));
    if (kind == "num") times = 1;

    JsonValue numbers = JsonValue::list();
    // With "mt", "2" and five units in the caster's team, this is 5 * 2 = 10 draws. A product
    // below 0 draws none.
    const std::int64_t count = std::min(times * leadingInt(range["2"].textView()), mostNumbersOfSkill);
    while (numbers.size() < count) numbers.append(m_combat.random.getRandNum());
    m_combat.log("释放技能的 随机数 ", numbers);
    return numbers;
}

// A result that isn't an object becomes an empty response, so the cast goes on without entries.
SkillResponse SkillCasting::respond(const Caster& caster, const JsonValue& input) {
    const JsonValue result = m_formula.getFormulaResult(input);
    // Done before the result is checked: an answer without a store, or a failed script, empties
    // the store rather than keeping the old one.
    m_store = result["store"].isObject() ? result["store"] : JsonValue::object();
    m_combat.log("技能执行结果：\n", result);
    if (!result.isObject()) {
        m_combat.log(" 技能效果为空 进入下一个出手阶段");
        return {};
    }
    SkillResponse response = SkillResponse::of(result, caster.team, m_combat.teams);
    m_combat.log("\n处理后数据 ：\n{\"monsterTeam\":", response.monsterTeam, ",\"myTeam\":", response.myTeam,
                 "}");
    return response;
}

// Lists the entries of both sides, firstTeam's ahead, and drops keys at whose position no unit is
// found. Two keys can name one unit, since "p1" and "p10" are both position 1.
std::vector<SkillCasting::Entry> SkillCasting::entriesOf(SkillResponse response, TeamType firstTeam) {
    std::vector<Entry> entries;
    for (const TeamType team : {firstTeam, getOtherTeam(firstTeam)})
        for (const auto& [key, effects] : response.side(team).members())
            if (Unit* unit = m_combat.teams.getTeamHero(team, getValuePos(key)))
                entries.push_back({unit, effects});
    return entries;
}

void SkillCasting::castAsDeed(Step& step, const Caster& caster, const SkillInfo& skill,
                              std::string_view label) {
    step.deed = Step::Deed::Skill;
    step.skill = skill.name;
    // Must come before the effects are dealt, or what was told earlier would end up in the first
    // impact.
    step.before = m_combat.takeEvents();
    noteUse(step, caster, skill, label);

    // A unit holds one result at a time: of two entries for it, the later takes the place of the earlier.
    std::vector<Entry> entries;
    // Makes a difference only when the other side casts: for the player's casters both choices are
    // TeamType::Own.
    const TeamType firstTeam = reachesOwnSideFirst(skill.name) ? caster.team : TeamType::Own;
    for (Entry& entry : entriesOf(respond(caster, inputOf(caster, skill, step.round)), firstTeam)) {
        // The later entry also takes the earlier one's place in the order. Of A, B and a second A,
        // the second A's effects are dealt first, then B's.
        const auto earlier = std::ranges::find(entries, entry.unit, &Entry::unit);
        (earlier == entries.end() ? entries.emplace_back() : *earlier) = std::move(entry);
    }

    for (const auto& [unit, effects] : entries) {
        if (step.target == nobody && unit->team != caster.team) step.target = unit->index;
        dealSkillResult(m_combat, caster, *unit, effects);
        // Taken after each unit, so that an impact holds just the events which this entry caused.
        step.impacts.push_back({unit->index, m_combat.takeEvents()});
    }
    if (step.target == nobody && !entries.empty()) step.target = entries.front().unit->index;
    // Waits until all entries are dealt, so that the deaths go to after and not into an impact.
    announceDeaths(m_combat);
    step.after = m_combat.takeEvents();
}

// Takes the player's side first, whoever casts, and doesn't look for doubles: two entries for one
// unit are both dealt.
void SkillCasting::applyAtOnce(const Caster& caster, const JsonValue& input) {
    for (const auto& [unit, effects] : entriesOf(respond(caster, input), TeamType::Own))
        dealSkillResult(m_combat, caster, *unit, effects);
}

// A skill with a hit effect for each target reaches the caster's side while those effects still play.
bool SkillCasting::reachesOwnSideFirst(const std::string& skill) const {
    const JsonValue& row = m_skillTable[skill];
    const JsonValue& type = row["alpha_num"];
    // A type that is neither integer nor text counts as 2. With "effects2" filled, a missing type
    // therefore means own side first, while 0, 1 or "1" means not.
    const int onEffectType = type.isInt() || type.isText() ? intOrText(type) : 2;
    return !row["effects2"].textView().empty() && onEffectType != 0 && onEffectType != 1;
}

}  // namespace rules
