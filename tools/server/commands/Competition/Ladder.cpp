/*
 * Builds an arena's ranks out of computed robots and the other players, so that only the player's
 * exchanges of places need storing. A seat fixes who somebody is, and a rank says where they stand
 * now; a rival is found by turning the rank into a seat, then looking for a player in it, then
 * making up the robot. Duels fought by the player and challenges suffered while away both end in
 * the same settling step, which moves the seats and writes the log. The constructor must have
 * placed the players before ranks are read. The free functions at the end shape lineups and logs
 * for other commands too.
 */
#include "tools/server/commands/Competition/Ladder.h"

#include <algorithm>
#include <cmath>

#include "tools/server/commands/Heroes/Heroes.h"
#include "tools/server/commands/Player/Player.h"

namespace standin {

namespace {

constexpr int TopLevel = 70, BottomLevel = 18, RobotZeal = 30, FirstRobotNumber = 1000;
constexpr calendar::Time BetweenChallenges = 5 * calendar::hour;
constexpr const char* RobotBands[] = {"铁甲", "青衣", "赤焰", "玄冰", "疾风", "金刀", "云隐", "雷鸣", "白羽"};
constexpr const char* RobotFamilies[] = {
    "赵", "钱", "孙", "李", "周", "吴", "郑", "王", "冯", "陈", "卫", "蒋", "沈", "韩", "杨", "朱",
    "秦", "许", "何", "吕", "张", "曹", "严", "华", "金", "魏", "陶", "姜", "戚", "谢", "邹", "柏",
    "窦", "章", "苏", "潘", "葛", "范", "彭", "鲁", "韦", "马", "方", "任", "袁", "柳", "史", "唐"};
constexpr const char* RobotTrades[] = {"武师", "游侠", "教头", "镖师", "剑客", "力士", "先锋"};

// The last seats are for those who have never fought a duel: their levels fall by so many more.
constexpr int BeginnersSeats = 200, BeginnersFall = 10;

// The square root makes levels fall quickly near the top and slowly further down. Seat 1 has level
// 70, seat 751 has 70 - 26 = 44, and seat 3001 has 70 - 10 - 52 = 8, the 10 being the beginners'
// extra fall.
int levelOfSeat(int seat) {
    const int behind = std::max(seat - (Ladder::Ranks - BeginnersSeats), 0) * BeginnersFall / BeginnersSeats;
    return TopLevel - behind -
           static_cast<int>((TopLevel - BottomLevel) * std::sqrt(1.0 * seat / Ladder::Ranks));
}

// The inverse of the square root in levelOfSeat, without the beginners' fall: level 44 is halfway
// down, so 3001 * 0.25 gives seat 751. Levels above 70 count as 70. Change both formulas together,
// or players land among robots of another level.
int firstSeatOfLevel(int level) {
    const double way = std::max(TopLevel - level, 0) / double{TopLevel - BottomLevel};
    return 1 + static_cast<int>(Ladder::Ranks * way * way);
}

// No two are called the same.
std::string nameOfRobot(int seat) {
    // Stride has no factor in common with Names (9 * 48 * 7 = 3024), so the products run through
    // all names before one repeats, and neighbouring seats get unlike names. Seat 1 gives 1009,
    // which is band 3, family 0 and trade 1. Changing the length of a table can break this, and
    // the assertion below only checks the count.
    constexpr int Families = std::size(RobotFamilies), Trades = std::size(RobotTrades), Stride = 1009;
    constexpr int Names = std::size(RobotBands) * Families * Trades;
    static_assert(Names >= Ladder::Ranks);
    const int name = seat * Stride % Names;
    return std::string(RobotBands[name / Families / Trades]) + RobotFamilies[name / Trades % Families] +
           RobotTrades[name % Trades];
}

// Holds as long as the other players' numbers stay below 1000, since robots are numbered 1000 plus
// their seat.
bool isRobot(const Other& rival) { return rival.number >= FirstRobotNumber; }

}  // namespace

Ladder::Ladder(Turn& turn, const char* area) : m_turn(turn), m_area(area) {
    const int gate = configOf(turn, "gn_arena").asInt();
    for (const Other& other : others::all(turn)) {
        if (other.level < gate || other.isRegular) continue;
        // The dice are made from the area and the player's number, not from the moment, because
        // stored exchanges refer to seats and a player has to turn up in the same one whenever the
        // ladder is built. Level 44 rolls between seats 751 and 810.
        int seat =
            Dice(area, other.number).roll(firstSeatOfLevel(other.level), firstSeatOfLevel(other.level - 1));
        while (m_players.contains(seat)) ++seat;
        m_players[seat] = other;
    }
}

int Ladder::ownRank() const {
    const int rank = Turn::bounded(m_turn.state[m_area]["rank"], Ranks);
    // Ranks start at 1, so 0 can stand for a player who has no rank yet.
    return rank > 0 ? rank : Ranks;
}

int Ladder::seatAt(int rank) const {
    // Only ranks whose holder has changed have an entry; for others the seat equals the rank.
    const int moved = Turn::bounded(m_turn.kept["ladders"][m_area][std::to_string(rank)], Ranks);
    return moved > 0 ? moved : rank;
}

Other Ladder::rivalAt(int rank) const {
    // Nobody's seat is looked up at the player's own rank, so callers have to deal with that rank
    // first, as entryAt does.
    Turn::require(rank >= 1 && rank <= Ranks && rank != ownRank(), "对手的排名已经变化");
    const int seat = seatAt(rank);
    if (const auto player = m_players.find(seat); player != m_players.end()) return player->second;
    return {.number = FirstRobotNumber + seat,
            .uid = "robot_" + std::to_string(seat),
            .name = nameOfRobot(seat),
            .level = levelOfSeat(seat),
            .zeal = RobotZeal};
}

JsonValue Ladder::entryAt(int rank) const {
    JsonValue entry =
        JsonValue::object({{"id", m_turn.uid()}, {"rank", rank}, {"true_rank", rank}, {"isrobot", 0}});
    if (rank == ownRank()) return entry;
    const Other rival = rivalAt(rank);
    entry.set("id", rival.uid);
    // For another player the id is enough, since the introduction brings the rest; a robot is
    // unknown elsewhere and needs its details in the entry.
    if (!isRobot(rival)) return others::introduce(m_turn, rival.uid), entry;
    entry.set("isrobot", 1);
    entry.set("name", rival.name);
    entry.set("level", std::to_string(rival.level));
    entry.set("leader_card", others::lineupOf(m_turn, rival)[0]["sid"]);
    entry.set("strength", others::strengthOf(m_turn, rival));
    return entry;
}

JsonValue Ladder::entries(int first, int count) const {
    // Near the end the window slides up instead of shrinking: ten entries from rank 3000 become
    // 2992 to 3001. The count may not exceed Ranks.
    first = std::clamp(first, 1, Ranks - count + 1);
    JsonValue list = JsonValue::list();
    for (int rank = first; rank < first + count; ++rank) list.append(entryAt(rank));
    return list;
}

std::vector<int> Ladder::offers() const {
    // Steps grow with the distance from the top. Rank 3001 has a step of 120 and is offered 2401,
    // 2521, 2641, 2761 and 2995; rank 6 has a step of 1 and is offered 1 to 5.
    const int own = ownRank(), step = std::max(own / 25, 1);
    if (own <= 5) return {1, 2, 3, 4, own == 5 ? 6 : 5};
    // The last, to whom the guide leads, is somebody close by.
    return {own - 5 * step, own - 4 * step, own - 3 * step, own - 2 * step, own - std::max(step / 20, 1)};
}

void Ladder::settle(Role role, int rivalRank, bool isWon, JsonValue line, calendar::Time time) {
    const int before = ownRank();
    // Places change only when the winner stood lower: the player beats a better rank, or loses as
    // defender to a worse one. A lost challenge changes nothing.
    const bool swaps = isWon ? rivalRank < before : rivalRank > before && role == Defender;
    // Has to come before the exchange, after which rivalRank is the player's own rank and rivalAt
    // would refuse it.
    line.set("name", rivalAt(rivalRank).name);
    if (swaps) {
        const int seat = seatAt(rivalRank);
        JsonValue& seats = m_turn.kept.edit("ladders").edit(m_area);
        // The rival's seat moves to the rank that the player leaves. After a win from 3001 against
        // 2900, rank 3001 leads to seat 2900, and rank 2900 needs no entry because the player
        // stands there.
        seats.set(std::to_string(before), seat);
        seats.remove(std::to_string(rivalRank));
        m_turn.edit({m_area, "rank"}) = rivalRank;
    }
    line.set("type", role);
    line.set("win", isWon ? 1 : 2);
    line.set("old_rank", before);
    line.set("rank", ownRank());
    line.set("t", time);
    addToLog(m_turn.edit({m_area, "log"}), line);
    // Only a duel that the player has just fought is reported at once; a suffered one shows in the
    // log.
    if (role == Defender) return;
    m_turn.tell("old_rank", before);
    m_turn.tell("new_rank", ownRank());
}

bool Ladder::isChallenged(const Turn& turn, const char* area) {
    return !others::actsSinceLastCommand(turn, area, BetweenChallenges).empty();
}

void Ladder::sufferChallenges(const std::function<JsonValue(const Other&)>& lineOf) {
    for (Act act : others::actsSinceLastCommand(m_turn, m_area, BetweenChallenges)) {
        // The rank is read anew for each act, as the one before may have moved the player down.
        // From rank 100 the challenger stands 1 to 3 places below; past the last rank there is
        // nobody, so the act is dropped.
        const int rank = ownRank() + act.dice.roll(1, 1 + ownRank() / 50);
        if (rank > Ranks) continue;
        settle(Defender, rank, act.dice.chance(60), lineOf ? lineOf(rivalAt(rank)) : JsonValue(), act.time);
    }
}

JsonValue teamOfHeroes(const JsonValue& heroes) {
    JsonValue team = JsonValue::object({{"leader", 1}});
    for (int slot = 1; slot <= SlotCount; ++slot) {
        const JsonValue& hero = heroes[slot - 1];
        // An empty slot keeps its place in the lineup with an empty key but gets no record under
        // "samurai".
        const std::string key = hero.isNull() ? "" : "rival_" + std::to_string(slot);
        team.edit("lineup").set(std::to_string(slot), key);
        if (key.empty()) continue;
        team.edit("samurai").set(key, JsonValue::object({{"sid", hero["sid"]}, {"level", hero["level"]}}));
    }
    return team;
}

JsonValue ownTeamOf(const Turn& turn, int team) {
    JsonValue heroes;
    for (const std::string& key : lineupOf(turn, team)) heroes.append(turn.state["samurai"]["samurai"][key]);
    JsonValue shown = teamOfHeroes(heroes);
    // Replaces the 1 that teamOfHeroes assumes, since the player may have put the leader in
    // another slot.
    shown.set("leader", leaderSlotOf(turn, team));
    return shown;
}

void addToLog(JsonValue& log, const JsonValue& line) {
    constexpr int MostLines = 20;
    // Anything that isn't a list yet, such as a log never written to, starts as an empty one.
    if (!log.isList()) log = JsonValue::list();
    log.append(line);
    while (log.size() > MostLines) log.removeItem(0);
}

}  // namespace standin
