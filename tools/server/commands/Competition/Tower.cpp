// The tower. Its lords follow from the clock; what the player's fights or a script made of a floor stands
// under "floors" in `kept`, and holds for a lord's term from its "occupy_time" on. Time counts here from the
// player's first visit on: "tower_paid_at" in `kept` is when the floor's award was last paid.
#include <algorithm>

#include "Classes/ModuleBase/MTool.h"

#include "Classes/Modules/Competition/Tower/MTower.h"
#include "Classes/Modules/Competition/Tower/TowerRules.h"
#include "engine/core/Text.h"
#include "tools/server/Commands.h"
#include "tools/server/commands/Competition/Ladder.h"
#include "tools/server/commands/Heroes/Heroes.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/fights/Fights.h"

namespace standin {

namespace {

constexpr int TowerTeam = 7, TowerRounds = 20, CandidatesOfFloor = 4, MostFatigue = 80, Landing = 10;
constexpr calendar::Time LordsTerm = 2 * calendar::day, BetweenAwards = 10 * calendar::minute;
// The log's types: the first two happen to the player as lord, the last two are the player's own
// doing.
enum TowerEvent { Challenged = 1, Robbed, Robbery, Challenge };

int towerCount(const Turn& turn, const char* name) { return Turn::bounded(turn.state["tower"][name]); }
int topFloor(const Turn& turn) { return turn.table("json/tower.json").size(); }
int heldFloor(const Turn& turn) { return towerCount(turn, "occupy_floor"); }
// The highest whose guardian is beaten.
int clearedFloor(const Turn& turn) {
    // While "have_boss" is set, no floor counts as cleared, so the guardian of floor 1 is next.
    // clearFloor resets it.
    return towerCount(turn, "have_boss") ? 0 : towerCount(turn, "climb_floor");
}
const JsonValue& floorRow(const Turn& turn, int floor) {
    return turn.row("json/tower.json", std::to_string(floor));
}

bool isTowerOpen(const Turn& turn) {
    return levelOf(turn) >= configOf(turn, "explore").asInt() && !turn.kept["tower_closed"].toBool();
}

bool isWithin(const Turn& turn, const char* hours, calendar::Time time = Turn::now()) {
    const auto clockOf = [&](int end) { return MTool::timeToSecond(configOf(turn, hours)[end].textView()); };
    // Midnight is the end of the day before.
    const calendar::Time clock = (calendar::dateOf(time).clock + calendar::day - 1) % calendar::day + 1;
    // Both ends belong to the hours, and the start has to be the smaller one.
    return clock >= clockOf(0) && clock <= clockOf(1);
}

// Who holds which floor.
class Lords {
public:
    // In an order that stays: a lord's term outlasts the days on which the players rise.
    explicit Lords(Turn& turn) : m_turn(turn), m_everybody(others::onFirstDay(turn)) {
        std::erase_if(m_everybody, [](const Other& other) { return other.isRegular; });
        // The sort is stable so that players of equal level keep their order; a place in this list
        // decides who is lord, and must mean the same player at each command.
        std::ranges::stable_sort(m_everybody, std::greater(), &Other::level);
    }

    // A few players contend for each floor, the strongest for the top.
    const std::string& candidate(int floor, Dice& dice) const {
        // The top floor draws from places 0 to 3, the next one down from 4 to 7, and so on. When
        // there are fewer players than places, the remainder starts again with the strongest. The
        // list must not be empty, as its size is the divisor.
        const std::size_t place =
            (topFloor(m_turn) - floor) * CandidatesOfFloor + dice.roll(0, CandidatesOfFloor - 1);
        return m_everybody.at(place % m_everybody.size()).uid;
    }

    // Three sources in order of precedence: the player's own holding, then what was stored for the
    // floor, then what the clock gives. The stored record must not come first, since an old one
    // may still stand there while the player holds the floor.
    JsonValue of(int floor) const {
        const JsonValue& tower = m_turn.state["tower"];
        if (floor == heldFloor(m_turn))
            return entry(m_turn.uid(), Turn::timeOf(tower["occupy_time"]), tower["occupy_rule"].asText(),
                         towerCount(m_turn, "def_times"));
        const JsonValue& made = m_turn.kept["floors"][std::to_string(floor)];
        // A stored record counts for two days from its start and is then ignored, without being
        // removed. One with an empty "_id" keeps the floor free for that time.
        if (const calendar::Time since = Turn::timeOf(made["occupy_time"]); Turn::now() < since + LordsTerm)
            return entry(made["_id"].asText(), since, made["occupy_rule"].asText(),
                         Turn::bounded(made["def_times"]));

        // Each floor's terms begin at an offset of its own, so that the lords don't all change at
        // the same moment.
        const calendar::Timetable terms{.every = LordsTerm,
                                        .from = Dice("floor", floor).roll(0, LordsTerm - 1)};
        // The number of the term is part of the dice, so the answer stays the same throughout a
        // term and nothing has to be stored. The rolls below are drawn in sequence; adding or
        // reordering one gives other lords to running terms.
        Dice dice("lord", floor, terms.numberAt());
        if (!dice.chance(80)) return entry("", 0, "", 0);
        const std::string& uid = candidate(floor, dice);
        const std::vector<std::string> rules = split(floorRow(m_turn, floor)["rule"].textView(), ",");
        const std::string rule = !rules.empty() && dice.chance(30) ? dice.pick(rules) : "";
        const calendar::Time since = terms.at().begin;
        // Defences grow as the term goes on, one for every 2 to 8 hours depending on the lord:
        // with a roll of 6, a lord of 24 hours has 4.
        return entry(uid, since, rule,
                     static_cast<int>((Turn::now() - since) / (dice.roll(2, 8) * calendar::hour)));
    }

    // By floor, with the lords introduced.
    JsonValue list(int lowest, int highest) const {
        JsonValue floors = JsonValue::object();
        // Callers may ask for floors below 1 or above the top; these are cut off here, and a range
        // with nothing left gives an empty object.
        for (int floor = std::max(lowest, 1); floor <= std::min(highest, topFloor(m_turn)); ++floor) {
            const JsonValue lord = of(floor);
            if (!lord["_id"].textView().empty()) others::introduce(m_turn, lord["_id"].textView());
            floors.set(std::to_string(floor), lord);
        }
        return floors;
    }

    static JsonValue entry(const std::string& uid, calendar::Time since, const std::string& rule,
                           int defences) {
        // A floor without a lord has the time 0, which also means that no protection is running
        // when fightLord looks at it.
        return JsonValue::object({{"_id", uid},
                                  {"occupy_time", uid.empty() ? 0 : since},
                                  {"occupy_rule", rule},
                                  {"def_times", defences}});
    }

private:
    Turn& m_turn;
    std::vector<Other> m_everybody;
};

void tellFloors(Turn& turn, int lowest, int highest) {
    turn.tell("tower_list", Lords(turn).list(lowest, highest));
}

// To another player, or to nobody.
void handOverFloor(Turn& turn, const std::string& uid, calendar::Time time = Turn::now()) {
    // The record has to be written before "occupy_floor" is cleared below, since that tells which
    // floor it is. A player who holds none leaves no record. The new lord starts without a rule
    // and without defences.
    if (const int floor = heldFloor(turn); floor > 0)
        turn.kept.edit("floors").set(std::to_string(floor),
                                     JsonValue::object({{"_id", uid}, {"occupy_time", time}}));
    for (const char* name : {"occupy_floor", "occupy_time", "def_times"}) turn.edit({"tower", name}) = 0;
    turn.edit({"tower", "occupy_rule"}) = "";
}

void takeFloor(Turn& turn, int floor) {
    // The player holds one floor at most, so the former one is given up first and stays free for a
    // term. This also clears the old rule and the count of defences.
    handOverFloor(turn, "");
    turn.edit({"tower", "occupy_floor"}) = floor;
    turn.edit({"tower", "occupy_time"}) = Turn::now();
    tellFloors(turn, 1, clearedFloor(turn));
}

JsonValue lootOf(const Turn& turn, int floor) {
    JsonValue loot;
    for (const auto& [kind, amount] : floorRow(turn, floor)["lord_award"].members())
        if (amount.asAmount() > 0) loot.set(kind, towerRules::loot(amount.asAmount()));
    return loot;
}

void logTowerEvent(Turn& turn, TowerEvent type, bool isWon, const Other& rival, int floor,
                   const JsonValue& loot, calendar::Time time = Turn::now()) {
    // Here a loss is 0, whereas the ladder's log writes 2 for it.
    const JsonValue line = JsonValue::object({{"type", type},
                                              {"win", isWon ? 1 : 0},
                                              {"name", rival.name},
                                              {"floor", floor},
                                              {"param", loot},
                                              {"t", time}});
    addToLog(turn.edit({"tower", "log"}), line);
}

// --- As time passes

Amount guildBonusAt(Turn& turn, int floor) {
    const std::string guild = turn.state["player"]["clan"]["clan_id"].asText();
    if (guild.empty() || floor < towerRules::FirstFloorWithGuildBonus) return 0;
    const std::optional<Other> lord = others::find(turn, Lords(turn).of(floor)["_id"].asText());
    const Amount stayAward = floorRow(turn, floor)["stay_award"]["prestige"].asAmount();
    // The bonus needs a lord of the player's own guild on the floor; a free floor or a lord from
    // elsewhere gives 0.
    return lord && lord->guild == guild ? towerRules::guildBonus(floor, stayAward) : 0;
}

void payFloorAward(Turn& turn, calendar::Time until) {
    // Counts the ten-minute marks passed, not the time elapsed: paid at minute 9 and called at
    // minute 31, it gives 3 - 0 = 3 steps. The rest of a step is therefore neither lost nor paid
    // twice, however often this runs.
    const auto steps = until / BetweenAwards - Turn::timeOf(turn.kept["tower_paid_at"]) / BetweenAwards;
    if (steps <= 0) return;
    turn.kept.set("tower_paid_at", until);
    // A lord is paid for the floor held, anybody else for the floor climbed to, and at least for
    // floor 1.
    const int held = heldFloor(turn),
              floor = std::clamp(held > 0 ? held : towerCount(turn, "climb_floor"), 1, topFloor(turn));
    JsonValue award = floorRow(turn, floor)[held > 0 ? "lord_award" : "stay_award"];
    // Added before the multiplication below, so the bonus counts for each step, judged by who is
    // lord at the time of payment.
    if (held == 0) Turn::addTo(award.edit("prestige"), guildBonusAt(turn, floor));
    for (const auto& [kind, amount] : award.members()) {
        turn.give(kind, steps * amount.asAmount());
        // Keeps the sum that the floor has paid, which is the limit for what sufferRobbery can
        // take.
        turn.add({"tower", "total_award", kind}, steps * amount.asAmount());
    }
}

// A robber takes from what the floor has paid, and never diamonds that the player has from elsewhere. Gives
// what is gone.
JsonValue sufferRobbery(Turn& turn, int floor) {
    JsonValue taken;
    for (const auto& [kind, amount] : lootOf(turn, floor).members()) {
        const JsonValue& owned = turn.state[kind == "gold" ? "player" : "tower"][kind];
        // The smallest of three: the floor's loot, what the player has, and what the floor has
        // paid. With 50, 30 and 40, the player loses 30, so neither balance falls below zero.
        const int lost =
            std::min({amount.asInt(), owned.asInt(), turn.state["tower"]["total_award"][kind].asInt()});
        turn.add({kind == "gold" ? "player" : "tower", kind}, -lost);
        turn.add({"tower", "total_award", kind}, -lost);
        taken.set(kind, lost);
    }
    return taken;
}

void sufferAttack(Turn& turn, Act act) {
    const int floor = heldFloor(turn);
    const bool isRobbery = isWithin(turn, "rob_begin", act.time);
    // Outside both kinds of hours, or without a floor, an attack comes to nothing. Where the hours
    // overlap, it counts as a robbery.
    if (floor < 1 || floor > topFloor(turn) || !(isRobbery || isWithin(turn, "tower_begin", act.time)))
        return;
    // A new lord is left alone for the floor's "daddy_time", measured at the moment of the attack
    // and not at that of the command.
    if (act.time <
        Turn::timeOf(turn.state["tower"]["occupy_time"]) + floorRow(turn, floor)["daddy_time"].toInt())
        return;
    // Attackers come from the same few players who contend for the floor when the clock chooses
    // its lord.
    const Other rival = others::of(turn, Lords(turn).candidate(floor, act.dice));
    // Fatigue wears the defence down: 0 gives a chance of 85, 10 gives 55, and 25 or more gives
    // 10.
    const bool holds = act.dice.chance(
        85 - 3 * std::min(towerRules::fatigue(floorRow(turn, floor), towerCount(turn, "def_times")), 25));
    // Pays up to the moment of the defeat first. The robber takes from that sum too, and after a
    // handover the same time would be paid as a mere stay.
    if (!holds) payFloorAward(turn, act.time);
    // After a successful robbery the log shows what was really taken, otherwise the loot that the
    // floor stands for.
    const JsonValue loot = isRobbery && !holds ? sufferRobbery(turn, floor) : lootOf(turn, floor);
    logTowerEvent(turn, isRobbery ? Robbed : Challenged, holds, rival, floor, loot, act.time);
    if (holds) return turn.add({"tower", "def_times"}, 1);
    if (isRobbery) return;
    // The rival's term runs from the attack, which may lie well before the present command.
    handOverFloor(turn, rival.uid, act.time);
    turn.edit({"player", "tower_attacked"}) = floor;
}

void catchUpWithTower(Turn& turn) {
    if (!turn.kept.has("tower_paid_at")) return;
    // Attacks have to be handled in the order of time, since a lost one pays the award up to its
    // own moment and may end the holding. Only then is the rest paid up to now.
    for (const Act& act : others::actsSinceLastCommand(turn, "tower", 2 * calendar::hour, 60))
        sufferAttack(turn, act);
    payFloorAward(turn, Turn::now());
}

void renewTowerDay(Turn& turn) {
    // Fills the tokens up to the daily number but keeps a surplus: 2 of 5 becomes 5, and 7 of 5
    // stays 7.
    const int tokens = std::max(towerCount(turn, "num"), towerCount(turn, "num_max"));
    turn.edit({"tower", "num"}) = tokens;
    turn.edit({"tower", "rob_ids"}) = JsonValue::list();
    turn.edit({"tower", "rob_times"}) = 0;
}

// Each week the guardians above the last landing come back, unless the player holds a floor among them.
void wakeGuardians(Turn& turn, calendar::Span) {
    if (!turn.kept.has("tower_paid_at")) return;
    // Climbed to 37 falls back to 30, but a lord of floor 34 stays at 34. Below the first landing
    // it is 1. "best_floor" is left alone, so the channel still leads back up.
    const int floor = std::max({towerCount(turn, "climb_floor") / Landing * Landing, heldFloor(turn), 1});
    turn.edit({"tower", "climb_floor"}) = floor;
    turn.edit({"tower", "fail_times"}) = 0;
}

// --- Commands

void checkTowerOpen(Turn& turn) {
    const bool isOpen = turn.text(1) == "tower" && isTowerOpen(turn);
    turn.tell("check_result", isOpen ? JsonValue::object({{"tower", 1}}) : JsonValue::object());
}

void enterTower(Turn& turn) {
    turn.require(isTowerOpen(turn), "尚未开启!");
    // Starts the clock for awards and attacks; until this is set, catchUpWithTower and
    // wakeGuardians do nothing.
    if (!turn.kept.has("tower_paid_at")) turn.kept.set("tower_paid_at", Turn::now());
    turn.edit({"player", "tower_attacked"}) = 0;
    turn.tellWhole({"tower"});
    // Goes one floor beyond the cleared ones, to that of the guardian who comes next.
    tellFloors(turn, 1, clearedFloor(turn) + 1);
}

void useTokens(Turn& turn, int count) { turn.take({"tower", "num"}, count, "战令不足"); }

void clearFloor(Turn& turn, int floor) {
    // The best floor never falls, while the climbed one is set to whatever is given.
    const int best = std::max(floor, towerCount(turn, "best_floor"));
    turn.edit({"tower", "climb_floor"}) = floor;
    turn.edit({"tower", "best_floor"}) = best;
    for (const char* name : {"have_boss", "fail_times"}) turn.edit({"tower", name}) = 0;
}

// The channel passes guardians that were beaten before, for a token each.
void enterFloor(Turn& turn) {
    // From 30 cleared floors to floor 35 the channel passes 5 guardians and costs 5 tokens,
    // provided that the best floor is at least 35.
    const int floor = turn.count(1, topFloor(turn)), passed = floor - clearedFloor(turn);
    if (turn.argument(2).toBool() && passed > 0) {
        turn.require(floor <= towerCount(turn, "best_floor"), "尚未到达过该层");
        useTokens(turn, passed);
        clearFloor(turn, floor);
    }
    // Also holds after the channel, which has just moved the cleared floor; without the channel
    // only the next floor is open.
    turn.require(floor <= clearedFloor(turn) + 1, "请先战胜守层BOSS");
    tellFloors(turn, floor, floor);
}

void tellTowerLists(Turn& turn) {
    const Lords lords(turn);
    // The list for the channel reaches one floor past the best one and replaces the two lists
    // below.
    if (turn.number(1) == 2)
        return turn.tell("tunnel_list", lords.list(1, towerCount(turn, "best_floor") + 1));
    const int own = heldFloor(turn) > 0 ? heldFloor(turn) : towerCount(turn, "climb_floor");
    turn.tell("top_list", lords.list(topFloor(turn) - 9, topFloor(turn)));
    // Ten floors, from eight below the player's to the one above; Lords::list cuts off what lies
    // outside the tower.
    turn.tell("self_list", lords.list(own - 8, own + 1));
}

void requireRuleKept(const Turn& turn, const std::string& rule, int team) {
    std::vector<towerRules::Entrant> lineup;
    for (const std::string& key : lineupOf(turn, team)) {
        const std::string sid = turn.state["samurai"]["samurai"][key]["sid"].asText();
        const JsonValue& type = turn.table("json/samurai_list.json")[sid];
        lineup.push_back({sid, type["occupation"].asInt(), type["stype"].asInt() - 1, type["star"].asInt()});
    }
    turn.require(towerRules::keeps(turn.table("json/tower_rule.json")[rule], lineup), "阵容不符合该层的规则");
}

void setFloorRule(Turn& turn) {
    const std::string rule = turn.text(1);
    const int floor = heldFloor(turn);
    turn.require(floor > 0, "您还不是层主");
    // An empty rule lifts the present one; any other has to be among those that the floor's row
    // lists.
    turn.require(
        rule.empty() || std::ranges::count(split(floorRow(turn, floor)["rule"].textView(), ","), rule) > 0,
        "该层不能设定此规则");
    // The lord's own defending team must keep the rule too, so this is checked before the rule is
    // stored.
    requireRuleKept(turn, rule, TowerTeam);
    turn.edit({"tower", "occupy_rule"}) = rule;
    tellFloors(turn, floor, floor);
}

// Whether the player has won.
bool duelLord(Turn& turn, int floor, const JsonValue& lord, TowerEvent type) {
    const Other rival = others::of(turn, lord["_id"].textView());
    // Comes before the token is taken, so a lineup that breaks the lord's rule costs nothing.
    requireRuleKept(turn, lord["occupy_rule"].asText(), turn.count(1, TeamCount));
    useTokens(turn, 1);
    // Never below 20, because the fatigue is cut at 80. A fatigue of 35 leaves 65, and an attack
    // of 400 becomes 260; other values of the hero stay as they are.
    const int vigour =
        100 - std::min(towerRules::fatigue(floorRow(turn, floor), lord["def_times"].asInt()), MostFatigue);
    JsonValue heroes;
    for (JsonValue hero : others::lineupOf(turn, rival).items()) {
        for (const char* value : {"attack", "defense"}) hero.set(value, hero[value].asInt() * vigour / 100);
        heroes.append(hero);
    }
    // A robbery is rewarded with the floor's loot, a challenge with coins by height: floor 12
    // gives 2400.
    const JsonValue award =
        type == Robbery ? lootOf(turn, floor) : JsonValue::object({{"coin", 200 * floor}});
    const bool isWon = duel(turn, Battle_Pattern::TowerOwner,
                            JsonValue::object({{"max_round", TowerRounds}, {"award", award}}),
                            corpsNamedAt(turn, 1), corpsOfHeroes(turn, withSupport(heroes)))
                           .isWon();
    logTowerEvent(turn, type, isWon, rival, floor, lootOf(turn, floor));
    // A lord who has held out is stored with one defence more. The record keeps the original
    // "occupy_time", so a lord chosen by the clock still leaves at the end of the same term, but
    // from now on tires only through fights.
    JsonValue tired = lord;
    Turn::addTo(tired.edit("def_times"), 1);
    if (!isWon) turn.kept.edit("floors").set(std::to_string(floor), tired);
    return isWon;
}

void robLord(Turn& turn, int floor, const JsonValue& lord) {
    turn.require(isWithin(turn, "rob_begin"), "现在不是掠夺时间");
    turn.require(!lord["_id"].textView().empty(), "该层没有层主");
    // Looks at the lord, not the floor, so one who has moved to another floor can't be robbed
    // again that day. renewTowerDay empties the list.
    turn.require(std::ranges::count(turn.state["tower"]["rob_ids"].items(), lord["_id"]) == 0,
                 "您已抢过该层");
    if (!duelLord(turn, floor, lord, Robbery)) return;
    // Reached only after a victory, so a failed robbery can be tried again for another token.
    turn.edit({"tower", "rob_ids"}).append(lord["_id"]);
    turn.add({"tower", "rob_times"}, 1);
}

// Lineup 0 takes a floor that has no lord, without a battle.
void fightLord(Turn& turn) {
    const int floor = turn.count(2, topFloor(turn));
    turn.require(floor <= clearedFloor(turn), "先战胜守层BOSS才有资格挑战层主");
    turn.require(floor != heldFloor(turn), "您已是该层的层主");
    const JsonValue lord = Lords(turn).of(floor);
    // Branches off before the check of the hours, as robberies have their own.
    if (turn.argument(3).toBool()) return robLord(turn, floor, lord);

    turn.require(isWithin(turn, "tower_begin"), "休战时间");
    const bool isFree = lord["_id"].textView().empty();
    // The client chose lineup 0 or a real one by what it last saw. If a lord has come or gone
    // since, the two disagree and the fight is refused.
    turn.require(isFree == (turn.number(1) == 0), "该层的层主已经变化");
    turn.require(lord["occupy_time"].asInt64() + floorRow(turn, floor)["daddy_time"].toInt() <= Turn::now(),
                 "保护时间");
    // For a free floor the duel is skipped, and with it the token, the rule and the log entry.
    if (isFree || duelLord(turn, floor, lord, Challenge)) takeFloor(turn, floor);
}

// Until it is won, an attempt counts as lost.
void fightGuardian(Turn& turn) {
    const int floor = turn.count(2, topFloor(turn));
    turn.require(isWithin(turn, "tower_begin"), "休战时间");
    turn.require(floor == clearedFloor(turn) + 1, "该层的守层BOSS现在不能挑战");
    useTokens(turn, 1);
    // Counted at the start, so a fight that is broken off stays a failure; clearFloor sets the
    // count back to 0 after a victory.
    turn.add({"tower", "fail_times"}, 1);
    const JsonValue& row = floorRow(turn, floor);
    const JsonValue terms = JsonValue::object({{"max_round", TowerRounds},
                                               {"groups", JsonValue::list({row["group"]})},
                                               {"award", row["boss_award"]}});
    beginWaves(turn, Battle_Pattern::TowerBoss, terms, corpsNamedAt(turn, 1), turn.text(3));
    // Remembers the floor for checkGuardian, which takes it from here and not from the client.
    turn.kept.set("guardian_floor", floor);
}

void checkGuardian(Turn& turn) {
    if (checkWaves(turn, Battle_Pattern::TowerBoss, {}, turn.number(2)))
        clearFloor(turn, Turn::bounded(turn.kept["guardian_floor"]));
}

void buyTokens(Turn& turn) {
    const int count = turn.count(1);
    turn.pay("gold", count * towerRules::PriceOfToken);
    turn.add({"tower", "num"}, count);
}

void updateFloor(Turn& turn) {
    const int floor = turn.count(1, topFloor(turn));
    tellFloors(turn, floor, floor);
}

const Commands towerCommands = {
    {"Activity.open_check", checkTowerOpen}, {"Tower.enter", enterTower},
    {"Tower.enter_floor", enterFloor},       {"Tower.update_data", updateFloor},
    {"Tower.tower_list", tellTowerLists},    {"Tower.set_rule", setFloorRule},
    {"Tower.buy_chance", buyTokens},         {"Tower.owner_fight", fightLord},
    {"Tower.boss_fight", fightGuardian},     {"Tower.boss_fight_check", checkGuardian},
};

// The catching up runs before each command, so that commands see the floor as the attacks have
// left it and the awards already paid.
const Routine towerRoutines[] = {{Routine::NewDay, renewTowerDay},
                                 {Routine::BeforeCommand, catchUpWithTower}};
const Schedule towerWeeks(calendar::Weekly, wakeGuardians);

JsonValue guardianInTheWay(Turn& turn) {
    // Makes up for the token that fightGuardian is going to take, so the fight can't fail for want
    // of one.
    turn.add({"tower", "num"}, 1);
    return JsonValue::object({{"floor", clearedFloor(turn) + 1}});
}

JsonValue lordInTheWay(Turn& turn) {
    // fightLord accepts cleared floors only, so a player who has none gets floor 1 cleared by the
    // next line.
    const int floor = std::max(clearedFloor(turn), 1);
    clearFloor(turn, floor);
    // The player may be the lord of this very floor and couldn't challenge it then. This must
    // precede the record below, which would otherwise be overwritten with a free floor.
    handOverFloor(turn, "");
    turn.add({"tower", "num"}, 1);
    Dice dice("foe");
    const std::string uid = Lords(turn).candidate(floor, dice);
    // The stored record overrides the clock, so a lord is certain to be there, without a rule that
    // the player's lineup might break and without any defences yet.
    turn.kept.edit("floors").set(std::to_string(floor),
                                 Lords::entry(uid, Turn::now() - calendar::hour, "", 0));
    return JsonValue::object({{"floor", floor}, {"rob", false}});
}

const Foe towerFoes[] = {{MTower::GuardianFight, guardianInTheWay}, {MTower::LordFight, lordInTheWay}};

}  // namespace

}  // namespace standin
