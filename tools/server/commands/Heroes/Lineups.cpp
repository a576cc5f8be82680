// The seven lineups: who stands where, who leads, and the server's own choice of heroes and equipment.
#include <algorithm>
#include <functional>
#include <set>
#include <span>

#include "Classes/Modules/Heroes/Character/Model/HeroRules.h"
#include "engine/core/Text.h"
#include "tools/server/Commands.h"
#include "tools/server/commands/Guild/Guilds.h"
#include "tools/server/commands/Heroes/Heroes.h"
#include "tools/server/commands/Items/Items.h"
#include "tools/server/commands/Player/Player.h"

namespace standin {

namespace {

// Works on a team as an array of five hero keys read from the turn's state. Manual changes alter
// such a copy and hand it to store, which writes it back. The server's own choice ranks the free
// heroes in strongestOf, puts the front in order with arrange, and ends in the same store.
// settleLineups then derives leader, strength and supporters' bonus from the stored keys, so the
// commands themselves leave strength and bonus alone. A command that finds no suitable team stores
// nothing and stays silent, which the client takes as a refusal.
constexpr int NormalTeamCount = 4;
constexpr int LineupLesson = 3;
constexpr int Defender = 1, Healer = 4;  // Careers.

const JsonValue& recordOf(const Turn& turn, int team) {
    return turn.state["samurai"]["lineup"][std::to_string(team)];
}

// Supporters count as much as the front here: the two last slots add their full cost.
int costOf(const Turn& turn, const Lineup& lineup) {
    int cost = 0;
    for (const std::string& key : lineup)
        if (!key.empty()) cost += heroTypeOf(turn, key)["cost"].asInt();
    return cost;
}

// The limit that costOf is held against: the amount of the player's level plus that of the VIP
// row.
int leadershipOf(const Turn& turn) {
    return turn.table("json/user_exp.json")[std::to_string(levelOf(turn))]["cost"].toInt() +
           vipOf(turn)["cost"].toInt();
}

// Why these heroes can't stand together; null when they can.
const char* flawOf(const Turn& turn, const Lineup& lineup) {
    // Two different heroes of one type share a "sid", so the second insert fails and shows the
    // clash. A hero entered twice is caught in the same way, which strongestOf relies on.
    std::set<std::string> types;
    for (const std::string& key : lineup)
        if (!key.empty() && !types.insert(heroOf(turn, key)["sid"].asText()).second)
            return "同名武将不能同时上阵";
    // A cost equal to the limit still passes: 40 of 40 is allowed, 41 is not.
    return costOf(turn, lineup) > leadershipOf(turn) ? "COST不足" : nullptr;
}

// Writes all five slots, empty ones as the empty key, so nothing of the former team is left
// behind. Two supporters without a front are refused before the first slot is written.
void store(Turn& turn, int team, const Lineup& lineup) {
    const auto isFilled = [](const std::string& key) { return !key.empty(); };
    turn.require(std::any_of(lineup.begin(), lineup.begin() + MainSlotCount, isFilled),
                 "至少要有一名武将出战");
    for (int slot = 1; slot <= SlotCount; ++slot)
        turn.edit({"samurai", "lineup", std::to_string(team), "list", std::to_string(slot)}) =
            lineup[slot - 1];
}

// Arguments are team, slot, hero key and a mark for the guided lesson. A hero from the bench
// pushes the slot's occupant out; one from the same team trades places with it.
void changeSlot(Turn& turn) {
    const int team = turn.count(1, TeamCount);
    const std::string key = turn.text(3);
    turn.require(heroOf(turn, key)["search"].asInt() == 0, "该武将正在探索中");
    Lineup lineup = lineupOf(turn, team);
    // Remembered by key before the swap, because afterwards the recorded slot number may point at
    // somebody else.
    const std::string leader = lineup[leaderSlotOf(turn, team) - 1];
    std::string& slot = lineup[turn.count(2, SlotCount) - 1];
    // Must come before the slot is overwritten, while its old key can still be read. With A, B in
    // slots 1 and 2, putting B into 1 first gives A, A and then B, A. If B goes to the empty slot
    // 3, its old place becomes empty.
    std::ranges::replace(lineup, key, std::string(slot));  // Within a team two heroes change places.
    slot = key;
    // Checked on the finished arrangement, so a hero that only moved isn't counted twice.
    if (const char* flaw = flawOf(turn, lineup)) turn.refuse(flaw);
    store(turn, team, lineup);
    // The leader's badge goes along with its hero.
    const auto seat = std::find(lineup.begin(), lineup.begin() + MainSlotCount, leader) - lineup.begin();
    // The seat counts from 0, the record from 1. A leader who left the front isn't found, and the
    // number stays: whoever now stands in that slot leads. Where the front was empty before, an
    // empty seat may be found; leaderSlotOf passes over it.
    if (seat < MainSlotCount) turn.edit({"samurai", "lineup", std::to_string(team), "leader"}) = seat + 1;
    if (turn.number(4) != 1) return;
    finishGuideStep(turn, LineupLesson);
    // The lesson asks again until it hears of the change, whose first answer may have been lost.
    turn.tellWhole({"samurai", "lineup"});
}

// Taking the last hero out of the front is refused by store. The leader's number isn't touched,
// since leaderSlotOf moves on from an empty slot.
void emptySlot(Turn& turn) {
    const int team = turn.count(1, TeamCount);
    Lineup lineup = lineupOf(turn, team);
    lineup[turn.count(2, SlotCount) - 1].clear();
    store(turn, team, lineup);
}

// Only the first three slots can lead, hence the narrower range for the slot.
void chooseLeader(Turn& turn) {
    const int team = turn.count(1, TeamCount), slot = turn.count(2, MainSlotCount);
    turn.require(!lineupOf(turn, team)[slot - 1].empty(), "这个位置没有武将");
    turn.edit({"samurai", "lineup", std::to_string(team), "leader"}) = slot;
}

// --- The server's own choice

using Wish = std::function<bool(int slot, const JsonValue& type)>;

// Slot by slot the strongest hero that fits, and is wanted there. A slot for which there is none stays empty.
Lineup strongestOf(const Turn& turn, const Wish& isWanted, int favouredNature = 0) {
    // Pairs of negated rank and key: an ascending sort puts the strongest first, and equal ranks
    // follow the order of their keys.
    std::vector<std::pair<int, std::string>> heroes;
    for (const auto& [key, hero] : turn.state["samurai"]["samurai"].members()) {
        const JsonValue& type = heroTypeOf(turn, std::string(key));
        // A favoured nature counts half as much again: strength 1000 weighs 3000, the same as 1500
        // of another nature with 2 each.
        const int weight = type["stype"].asInt() == favouredNature ? 3 : 2;
        // Types marked "off" and heroes away on a search aren't candidates at all.
        if (type["off"].toInt() == 0 && hero["search"].asInt() == 0)
            heroes.emplace_back(-weight * hero["strength"].asInt(), key);
    }
    std::ranges::sort(heroes);

    Lineup lineup;
    for (int slot = 0; slot < SlotCount; ++slot)
        for (const auto& [rank, key] : heroes) {
            // The candidate is put in first, so that flawOf can judge it together with the slots
            // already filled, and is cleared again when it fails. Earlier slots aren't revisited:
            // a costly first choice may leave too little for the later ones.
            lineup[slot] = key;
            if (isWanted(slot, heroTypeOf(turn, key)) && !flawOf(turn, lineup)) break;
            lineup[slot].clear();
        }
    return lineup;
}

void storeAndTell(Turn& turn, const Lineup& lineup) {
    store(turn, turn.count(1, TeamCount), lineup);
    turn.tellWhole({"samurai", "lineup", turn.text(1)});  // Also when nothing changed: silence means "can't".
}

int strengthOf(const Turn& turn, const std::string& key) {
    return key.empty() ? 0 : heroOf(turn, key)["strength"].asInt();
}

// As the guide teaches it: a defender is hit first, and who heals stands behind the others. Who led goes on
// leading; from the bench nobody can, and then the strongest does.
void arrange(Turn& turn, int team, Lineup& lineup) {
    // Sorting through this view moves only the first three slots; the supporters keep their
    // places.
    const std::span front(lineup.data(), MainSlotCount);
    const auto placeOf = [&](const std::string& key) {
        const int career = key.empty() ? 0 : heroTypeOf(turn, key)["occupation"].asInt();
        // The order is defender, others, healer, empty. Careers 4, 2, 1 thus become 1, 2, 4, and
        // an empty slot goes to the end.
        return career == Defender ? 0 : career == Healer ? 2 : career == 0 ? 3 : 1;
    };
    // Stable, so heroes of the same rank keep the order in which they were chosen.
    std::ranges::stable_sort(front, {}, placeOf);
    // Reads the team as it is still stored. Were the new lineup stored first, this would name a
    // hero of the new team instead of the one who led.
    const std::string leader = lineupOf(turn, team)[leaderSlotOf(turn, team) - 1];
    // An empty leader must not be searched for, or it would match an empty slot of the new front.
    auto seat = leader.empty() ? front.end() : std::ranges::find(front, leader);
    if (seat == front.end())
        seat = std::ranges::max_element(front, {},
                                        [&](const std::string& key) { return strengthOf(turn, key); });
    turn.edit({"samurai", "lineup", std::to_string(team), "leader"}) =
        static_cast<int>(seat - front.begin()) + 1;
}

// Arguments are team, nature of the foe and scene. Two teams are worked out, one free and one with
// a defender in front, and the better bargain is stored.
void chooseHeroes(Turn& turn) {
    constexpr int beatenBy[] = {0, 2, 3, 1, 0, 0, 7, 6};  // By the code of the foe's nature.
    // Keeps the index inside the table: negative numbers are read as 0, which favours nobody, and
    // anything above 7 as 7.
    const int foe = std::clamp<int>(turn.number(2), 0, std::size(beatenBy) - 1);
    // A scene of limited time may admit only some natures to the front.
    const JsonValue& scene = turn.table("json/guanka_activity_scene.json")[turn.text(3)];
    const std::vector<std::string> admitted = split(scene["stype_limit"].textView(), ",");
    const auto isAdmitted = [&](int slot, const JsonValue& type) {
        // The scene's limit holds for the front alone; supporters may be of any nature.
        return slot >= MainSlotCount || scene["stype_limit"].textView().empty() ||
               std::ranges::count(admitted, type["stype"].toText()) > 0;
    };
    // Adds one demand to the scene's: slot 1 must hold a defender.
    const auto isShield = [&](int slot, const JsonValue& type) {
        return isAdmitted(slot, type) && (slot > 0 || type["occupation"].asInt() == Defender);
    };
    Lineup lineup = strongestOf(turn, isAdmitted, beatenBy[foe]);
    if (lineup[0].empty()) return;
    // A shield is worth a stronger hero, but not one twice as strong.
    const Lineup shielded = strongestOf(turn, isShield, beatenBy[foe]);
    // With a shield in slot 1 the others move down, so the third of the front is the one it costs.
    // A shield of 600 is taken against 1200, one of 599 isn't; an empty third slot costs nothing.
    const std::string& displaced = lineup[MainSlotCount - 1];
    if (!shielded[0].empty() &&
        (displaced.empty() || 2 * strengthOf(turn, shielded[0]) >= strengthOf(turn, displaced)))
        lineup = shielded;
    // Before the store, since arrange looks up the former leader in the state.
    arrange(turn, turn.count(1, TeamCount), lineup);
    storeAndTell(turn, lineup);
}

// A floor's rule lists careers, natures or heroes for the first slots, or one grade for all five. It counts
// natures from 0, the hero table from 1.
void chooseHeroesByRule(Turn& turn) {
    // Kind 1 demands careers, 2 natures, 3 a grade and 4 particular heroes; the column below
    // follows from that.
    const JsonValue& rule = turn.row("json/tower_rule.json", turn.text(2));
    const int kind = rule["type"].toInt();
    const char* column = kind == 1 ? "occupation" : kind == 2 ? "stype" : "star";
    std::vector<std::string> demands = split(rule["icon"].textView(), ",");
    // The single grade is repeated for all five slots. It is copied first because assign may not
    // take a reference into the vector it refills.
    if (kind == 3 && !demands.empty()) demands.assign(SlotCount, std::string(demands.front()));
    demands.resize(std::min<std::size_t>(demands.size(), SlotCount));

    const Lineup lineup = strongestOf(turn, [&](int slot, const JsonValue& type) {
        if (slot >= std::ssize(demands)) return true;
        if (kind == 4) return type == turn.table("json/samurai_list.json")[demands[slot]];
        // For natures the hero's number is lowered by one before comparing: "2" in the rule is met
        // by "stype" 3. Other kinds compare the numbers as they are.
        return type[column].asInt() - (kind == 2) == leadingInt(demands[slot]);
    });
    // A team that leaves any demanded slot empty isn't stored, as it would break the floor's rule.
    // Slots beyond the demands may stay empty.
    if (!lineup[0].empty() && std::count(lineup.begin(), lineup.begin() + demands.size(), "") == 0)
        storeAndTell(turn, lineup);
}

// The best pieces that the player has, whoever wears them, to the first slots first.
void chooseEquipment(Turn& turn) {
    // A value of its own, not a reference, because wearEquip changes the stored pieces while the
    // loops below still read them.
    const JsonValue pieces = turn.state["equip"]["equip_list"];
    Turn::require(pieces.size() > 0, "还没有装备，去铁匠铺打造吧");
    std::vector<std::tuple<int, int, std::string>> spare;
    // Ranked by quality, then level, both negated so that the ascending sort puts the best first;
    // the key settles ties.
    for (const auto& [key, piece] : pieces.members())
        spare.emplace_back(-equipRow(turn, piece)["quality"].asInt(), -piece["level"].asInt(), key);
    std::ranges::sort(spare);

    for (const std::string& hero : lineupOf(turn, turn.count(1, TeamCount))) {
        if (hero.empty()) continue;
        std::set<int> filled;
        // Walks from best to worst. A piece that is put on leaves the list at once, so a hero in a
        // later slot can't take it away again.
        std::erase_if(spare, [&](const auto& ranked) {
            const std::string& key = std::get<std::string>(ranked);
            const int type = equipRow(turn, pieces[key])["type"].asInt();
            // The order of the two tests matters: a type counts as filled only by a piece the hero
            // may wear. The other way round, a forbidden piece would block the next best of its
            // type.
            if (!mayWear(turn, hero, pieces[key]) || !filled.insert(type).second) return false;
            wearEquip(turn, hero, key);
            return true;
        });
    }
}

// Only the first four teams can be the default.
void chooseDefault(Turn& turn) { turn.edit({"samurai", "default_lineup"}) = turn.count(1, NormalTeamCount); }

const Commands commands = {
    {"Zerizur.change_lineup", changeSlot},       {"Zerizur.remove_from_lineup", emptySlot},
    {"Zerizur.set_lineup_leader", chooseLeader}, {"Zerizur.set_default_lineup", chooseDefault},
    {"Zerizur.auto_lineup", chooseHeroes},       {"Zerizur.auto_lineup_tower", chooseHeroesByRule},
    {"Zerizur.auto_equip", chooseEquipment},
};

}  // namespace

Lineup lineupOf(const Turn& turn, int team) {
    Lineup lineup;
    for (int slot = 1; slot <= SlotCount; ++slot) {
        const std::string key = recordOf(turn, team)["list"][std::to_string(slot)].asText();
        // A key whose hero the player no longer has reads as an empty slot, so callers can look up
        // whatever key they get without being refused.
        if (turn.state["samurai"]["samurai"].has(key)) lineup[slot - 1] = key;
    }
    return lineup;
}

int defaultTeamOf(const Turn& turn) { return turn.state["samurai"]["default_lineup"].asInt(); }

int leaderSlotOf(const Turn& turn, int team) {
    const Lineup lineup = lineupOf(turn, team);
    // Tries the recorded slot, forced into 1 to 3, and then the front in order. With 3 recorded
    // and only slot 2 filled, the answer is 2. An empty front gives 1, so callers must be ready
    // for an empty key there.
    for (const int slot : {std::clamp(recordOf(turn, team)["leader"].asInt(), 1, MainSlotCount), 1, 2, 3})
        if (!lineup[slot - 1].empty()) return slot;
    return 1;
}

const JsonValue& lineupBonusOf(const Turn& turn, int team) {
    return turn.state["samurai"]["lineup_enhance"][std::to_string(team)];
}

// Supporters are included, in the order of the slots.
std::vector<std::string> heroesOfDefaultLineup(const Turn& turn) {
    std::vector<std::string> keys;
    for (const std::string& key : lineupOf(turn, defaultTeamOf(turn)))
        if (!key.empty()) keys.push_back(key);
    return keys;
}

// Looks through the stored lists directly. The key must not be empty, since it would match an
// empty slot. Some teams count only under conditions that isLineupInUse decides, the guild among
// them.
bool isHeroInUse(const Turn& turn, std::string_view key) {
    const bool hasGuild = !guilds::ownId(turn).empty();
    for (const auto& [team, lineup] : turn.state["samurai"]["lineup"].members())
        for (const auto& [slot, hero] : lineup["list"].members())
            if (hero.textView() == key && heroRules::isLineupInUse(leadingInt(team), hasGuild)) return true;
    return false;
}

void settleLineups(Turn& turn) {
    for (int team = 1; team <= TeamCount; ++team) {
        const Lineup lineup = lineupOf(turn, team);
        // Slots count from 0 here: from 0 the sum covers the whole team, from MainSlotCount only
        // the two supporters.
        const auto sumFrom = [&](int first, const char* value) {
            int sum = 0;
            for (int slot = first; slot < SlotCount; ++slot)
                sum += turn.state["samurai"]["samurai"][lineup[slot]][value].asInt();
            return sum;
        };
        const std::string name = std::to_string(team);
        turn.edit({"samurai", "lineup", name, "leader"}) = leaderSlotOf(turn, team);
        turn.edit({"samurai", "lineup", name, "strength"}) = sumFrom(0, "strength");
        // Summed before the percentage is taken, so the fraction is cut once: supporters with 1234
        // and 567 attack give 1801 and a bonus of 180, where cutting each would give 179.
        for (const char* value : {"hp", "attack", "defense"})
            turn.edit({"samurai", "lineup_enhance", name, value}) =
                sumFrom(MainSlotCount, value) * SupportPercent / 100;
    }
    // After the loop, because it passes on the strength just written for the default team.
    turn.edit({"player", "strength"}) = JsonValue(recordOf(turn, defaultTeamOf(turn))["strength"]);
}

}  // namespace standin
