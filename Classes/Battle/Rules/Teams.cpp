/*
 * Places the units of a wave from the reply, then answers who stands where, who is aimed at and
 * what the formula script sees. The constructor fills one vector in a fixed order: own team,
 * enemies, then the friend. `of` cuts the teams out of it by their two counts, so nothing may be
 * inserted or reordered later. Lookups search those spans and give pointers into the vector.
 */
#include "Classes/Battle/Rules/Teams.h"

#include "Classes/Battle/Rules/Numbers.h"

namespace rules {
namespace {

constexpr int frontRow = 3;
constexpr int enemySlots = 10;

}  // namespace

Teams::Teams(const JsonValue& data, const KindRules& kind) {
    const JsonValue& corps = data["corps"];
    for (const auto& [slot, key] : corps["lineup"].members()) {
        const int pos = leadingInt(slot);
        if (pos < 1 || pos > frontRow || key.textView().empty()) continue;
        place(TeamType::Own, pos, corps["samurai"][key.textView()]).isLeader =
            pos == corps["leader"].asInt32();
    }
    m_ownCount = m_units.size();

    const JsonValue& enemy = data["enemy"];
    for (const auto& [slot, entry] : enemy["lineup"].members()) {
        const int pos = leadingInt(slot);
        // A duel's enemy lineup holds keys into "samurai", as the own lineup does; for other kinds
        // the slot holds the whole record.
        const bool isVacant = kind.isDuel ? entry.textView().empty() : entry.empty();
        if (pos < 1 || pos > enemySlots || isVacant) continue;
        Unit& unit = place(TeamType::Enemy, pos, kind.isDuel ? enemy["samurai"][entry.textView()] : entry);
        unit.isLeader = pos == enemy["leader"].asInt32();
        if (kind.isDefend) unit.spirit.reset();
    }
    m_enemyCount = m_units.size() - m_ownCount;

    const JsonValue& helper = data["friend"]["samurai"];
    if (kind.isDuel || helper.isNull()) return;
    // The friend must come last and stay out of both counts: getFriendHero() takes the last unit
    // when there are more units than the counts add up to.
    Unit& unit = place(TeamType::Own, friendPos, helper);
    unit.isFriend = true;
    unit.spirit.reset();
}

std::span<Unit> Teams::of(TeamType team) {
    return team == TeamType::Own ? bothTeams().first(m_ownCount) : bothTeams().last(m_enemyCount);
}

Unit* Teams::getTeamHero(TeamType team, int pos) {
    if (team == TeamType::Own && pos == friendPos) return getFriendHero();
    // Slots "1" and "01" are one position: the later has it.
    Unit* found = nullptr;
    for (Unit& unit : of(team))
        if (unit.pos == pos) found = &unit;
    return found;
}

Unit* Teams::getHero(TeamType team, int pos) {
    const auto found = std::ranges::find(of(team), pos, &Unit::pos);
    return found == of(team).end() ? nullptr : &*found;
}

Unit* Teams::getNormalTargetHero(const Unit& actor) {
    return actor.isDoctor() ? getMinHpHero(actor.team) : getFirstAlive(getOtherTeam(actor.team));
}

int Teams::getDeadManCount(TeamType team) {
    return static_cast<int>(std::ranges::count_if(of(team), &Unit::isDead));
}

int Teams::getEnemyLostHp() {
    std::int64_t lost = 0;
    // Measured against the record's hp_max, which setHpMax leaves alone. With 120 left of 500 the
    // loss is 380; hp above that maximum counts as 0, so it can't hide another unit's loss.
    for (const Unit& unit : of(TeamType::Enemy))
        lost += std::max<std::int64_t>(std::int64_t{unit.record["hp_max"].asInt32()} - unit.hp, 0);
    return narrowed(lost);
}

JsonValue Teams::getDocument(TeamType team, Values values) {
    JsonValue& atLoad = team == TeamType::Own ? m_ownAtLoad : m_enemyAtLoad;
    if (values == Values::AtLoad && !atLoad.isNull()) return atLoad;

    JsonValue document = JsonValue::object();
    const auto add = [&](const Unit& unit) {
        document.set(documentKey(unit),
                     values == Values::Live ? unit.getInfoToJson() : unit.getDefaultToJson());
        if (unit.spirit) document.set(documentKey(*unit.spirit), unit.spirit->dumpAtLoad);
    };
    for (const Unit& unit : of(team)) add(unit);
    if (team == TeamType::Own && getFriendHero()) add(*getFriendHero());
    if (values == Values::AtLoad) atLoad = document;
    return document;
}

void Teams::setHpMax(Unit& unit, int hpMax) {
    unit.hpMax = hpMax;
    // The documents at load carry hpMax too, so the kept ones would go on showing the old maximum.
    m_ownAtLoad = m_enemyAtLoad = nullptr;
}

Unit& Teams::place(TeamType team, int pos, const JsonValue& record) {
    Unit& unit = m_units.emplace_back(team, pos, record);
    unit.index = static_cast<UnitIndex>(m_units.size() - 1);
    return unit;
}

Unit* Teams::getFirstAlive(TeamType team) {
    const auto found = std::ranges::find(of(team), false, &Unit::isDead);
    return found == of(team).end() ? nullptr : &*found;
}

// Starts from the first living unit and moves to a wounded one when the choice is unhurt or has
// more hp. With 100/100, 40/50 and 30/90 the choice goes 100, 40, 30: points count, not percent.
// If all are full the first stays; if all are dead the loop never touches the null choice.
Unit* Teams::getMinHpHero(TeamType team) {
    Unit* choice = getFirstAlive(team);
    for (Unit& unit : of(team))
        if (!unit.isDead && !unit.isHpFull() && (choice->isHpFull() || unit.getHp() < choice->getHp()))
            choice = &unit;
    return choice;
}

}  // namespace rules
