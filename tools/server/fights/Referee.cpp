/*
 * Plays battles on the server with the rules engine, either to the end by itself or along a record
 * of ultimates that a client reported. openWave puts the random numbers into the wave, and each
 * replay reads them from there, so the same wave can be fought again. A Replay is one run from the
 * start of a wave and serves once. Where a record can be read in several ways, checkWave makes a
 * new Replay for each, and the list of choices carries the search from one to the next.
 */
#include "tools/server/fights/Referee.h"

#include <optional>

#include "Classes/Battle/Rules/Battle.h"
#include "Classes/Battle/Rules/Skills/Formula.h"
#include "engine/core/Files.h"
#include "engine/core/Text.h"

namespace standin {

namespace {

constexpr int randomNumbers = 211;  // A prime: the list never falls into step with the rounds.
// Bounds the work of one check, since each replay fights the wave from its start. Ten choices
// between two orders would already allow 1024 replays.
constexpr int mostReplays = 64;

void carryOver(JsonValue& record, const rules::Unit& unit) {
    record.set("hp", unit.state().hp);
    record.set("energy", unit.energy);
    record.set("fight_times", unit.fightTimes + 1);
    if (unit.spirit) record.edit("spirit").set("now_power", unit.spirit->power);
}

// One way in which a wave may have gone. A record names only action and position: not whose ultimate it was,
// nor whether it came before or after a new round. Where that leaves a choice, `choices` says which to take.
class Replay {
public:
    // `taken` is an index into the orders possible at that action and `count` their number;
    // `taken` stays below `count`.
    struct Choice {
        std::size_t taken, count;
    };

    Replay(const Turn& turn, Battle_Pattern kind, const JsonValue& wave)
        : m_wave(wave),
          m_isDuel(rules::rulesOf(kind).isDuel),
          m_battle({.kind = kind, .data = wave, .skills = turn.table("json/skill_list.json")}, m_formula) {
        m_battle.spellGiftSkill();
    }

    Verdict fightOut() {
        JsonValue hurt, healed;
        // A step without an actor has no unit to credit, so it isn't tallied.
        for (rules::Step step; (step = m_battle.fightNext()).kind != rules::Step::Kind::Over;)
            if (step.actor != rules::nobody) tally(step, hurt, healed);
        Verdict outcome = verdict();
        outcome.hurt = hurt;
        outcome.healed = healed;
        return outcome;
    }

    // None when the record can't be followed this way. Adds the choices that it meets for the first time.
    std::optional<Verdict> follow(const JsonValue& record, std::vector<Choice>& choices) {
        std::size_t choicesMet = 0;
        while (m_battle.checkResult() == Battle_Result::Undecided) {
            // The record is keyed by the number of the action that comes next, one more than those
            // already counted.
            const std::string action = std::to_string(m_battle.getActionCount() + 1);
            const std::vector<Order> orders = ordersFor(record[action].asText());
            // The entry names something that nobody can do at this point, so an earlier choice was
            // wrong or the record is.
            if (orders.empty()) return std::nullopt;
            // Only actions with several possible orders use up a choice. Those met in earlier
            // replays are taken as the list says; the first one beyond its end is added and starts
            // with its first order.
            if (orders.size() > 1 && choicesMet == choices.size()) choices.push_back({0, orders.size()});
            give(orders[orders.size() > 1 ? choices[choicesMet++].taken : 0], record[action]);
            // The battle writes its own record while it runs. An action must leave the very entry
            // that was reported, or this way is a dead end.
            if (m_battle.fightNext().isAction() && m_battle.getRecordBeSkill()[action] != record[action])
                return std::nullopt;
        }
        // Entries for actions that the fight never reached would otherwise go unnoticed: the loop
        // looks up only those it comes to.
        if (m_battle.getRecordBeSkill().size() != record.size()) return std::nullopt;
        return verdict();
    }

private:
    enum class Order { None, TeamSkill, Ultimate, AutoFight };

    void tally(const rules::Step& step, JsonValue& hurt, JsonValue& healed) const {
        using enum rules::Event::Kind;
        const rules::Unit& actor = m_battle.unit(step.actor);
        for (const rules::Impact& impact : step.impacts)
            for (const rules::Event& event : impact.events) {
                const bool hurts = event.kind == Struck || event.kind == SkillStruck || event.kind == Killed;
                if (!hurts && event.kind != Healed && event.kind != LifeStolen) continue;
                JsonValue& team = (hurts ? hurt : healed).edit(std::to_string(static_cast<int>(actor.team)));
                // The sums count sizes, so an amount's sign is dropped.
                Turn::addTo(team.edit(std::to_string(actor.pos)), std::abs(event.amount));
            }
    }

    // Lists what the entry may mean right now, in the order in which checkWave tries it. The entry
    // is compared with the team skill's id and also read as a position, and one position may fit a
    // hero and an enemy alike.
    std::vector<Order> ordersFor(const std::string& entry) const {
        if (entry.empty()) return {Order::None};
        const auto isReady = [&](TeamType team) {
            const rules::Unit* unit = m_battle.getTeamHero(team, leadingInt(entry));
            return unit && !unit->isFriend && unit->isCastSkill();
        };
        const JsonValue& teamSkill = m_wave["corps"]["beskill"];
        std::vector<Order> orders;
        if (entry == teamSkill["id"].textView() && !isTeamSkillSpent() &&
            m_battle.getRound() >= teamSkill["before_condition"].asInt())
            orders.push_back(Order::TeamSkill);
        if (isReady(TeamType::Own)) orders.push_back(Order::Ultimate);
        if (isReady(TeamType::Enemy)) orders.push_back(Order::AutoFight);
        // With nobody next in line the entry may belong to a later step, so going on without an
        // order is possible too.
        if (!m_battle.getNextFightHero()) orders.push_back(Order::None);
        return orders;
    }

    void give(Order order, const JsonValue& entry) {
        // Set for each step, so that auto battle, once switched on for an enemy's ultimate,
        // doesn't run on into the next step.
        m_battle.setAutoBattle(order == Order::AutoFight);
        if (order == Order::Ultimate)
            m_battle.orderUltimate(m_battle.getTeamHero(TeamType::Own, entry.toInt())->index);
        if (order == Order::TeamSkill) m_battle.orderTeamSkill();
        m_hasCastTeamSkill |= order == Order::TeamSkill;
    }

    // The skill may have been cast in this replay or in an earlier wave, whose verdict left the
    // mark "casted" in the corps.
    bool isTeamSkillSpent() const {
        return m_hasCastTeamSkill || m_wave["corps"]["beskill"]["casted"].toBool();
    }

    Verdict verdict() const {
        Verdict verdict{.result = m_battle.checkResult(), .after = m_wave};
        JsonValue& after = verdict.after;
        after.edit("corps").edit("beskill").set("casted", isTeamSkillSpent() ? 1 : 0);
        for (const rules::Unit& unit : m_battle.units()) {
            if (unit.isFriend) continue;
            if (unit.team == TeamType::Own) {
                carryOver(after.edit("corps").edit("samurai").edit(unit.onlyKey), unit);
                continue;
            }
            // Measured from the hit points with which the unit entered. One that ends above them
            // adds nothing: from 500 to 620 counts as 0, not as -120.
            verdict.damage += std::max(unit.record["hp"].asInt() - unit.state().hp, 0);
            // In a duel the enemies' damage counts, but the wave keeps them as they came.
            if (m_isDuel) continue;
            JsonValue& monsters = after.edit("enemy").edit("lineup");
            carryOver(monsters.edit(std::to_string(unit.pos)), unit);
            if (unit.isDead) monsters.remove(std::to_string(unit.pos));
        }
        return verdict;
    }

    JsonValue m_wave;
    bool m_isDuel;
    // The script of the package, like the tables: what a client has downloaded is not the server's.
    rules::Formula m_formula{Files::packagedPath("download/formula/formula.lua")};
    // Must stay below m_formula: members are built in the order of their declaration, and the
    // battle's constructor takes the formula.
    rules::Battle m_battle;
    bool m_hasCastTeamSkill = false;
};

}  // namespace

void openWave(Turn& turn, JsonValue& wave) {
    JsonValue numbers = JsonValue::list();
    while (numbers.size() < randomNumbers) numbers.append(turn.random(1, 10000));
    // Set before the telling below, so that the client gets the same numbers with which the server
    // will replay the wave.
    wave.set("rand_list", numbers);
    for (const auto& [name, value] : wave.members())
        if (!value.isNull()) turn.tell(name, value);
}

Verdict fightOut(const Turn& turn, Battle_Pattern kind, const JsonValue& wave) {
    return Replay(turn, kind, wave).fightOut();
}

Verdict checkWave(const Turn& turn, Battle_Pattern kind, const JsonValue& wave, const JsonValue& ultimates,
                  Battle_Result reported) {
    std::vector<Replay::Choice> choices;
    // A depth-first search through the choices. With two choices of two orders each, the replays
    // take 0 0, then 0 1, 1 0 and 1 1; a choice whose orders are used up is dropped and the one
    // before it moves on.
    for (int replays = 0; replays < mostReplays; ++replays) {
        const std::optional<Verdict> verdict = Replay(turn, kind, wave).follow(ultimates, choices);
        // A replay that fits the record but ends differently from the report isn't enough; another
        // reading may still end as reported.
        if (verdict && (reported == Battle_Result::Undecided || verdict->result == reported)) return *verdict;
        // The last choice that has another way left takes it.
        while (!choices.empty() && ++choices.back().taken == choices.back().count) choices.pop_back();
        if (choices.empty()) break;
    }
    Turn::refuse("战斗校验失败，请重新挑战");
}

}  // namespace standin
