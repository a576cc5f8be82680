/*
 * Handles the player's own record: experience and level, five pools of points, daily limits, the
 * VIP row and the guides. Awards reach it through the goods table, which leads to giveExp or
 * changePoints, while the tables of commands and routines tie the rest to client calls and to
 * moments such as a new day. A pool is stored as a count with the moment from which it regrows,
 * and changePoints writes both together. Level and experience depend on each other, so
 * keepExpWithinLevel brings them back into agreement after a command.
 */
#include "tools/server/commands/Player/Player.h"

#include <algorithm>

#include "Classes/Modules/Player/PlayerData/PointPool.h"
#include "engine/core/Text.h"
#include "tools/server/Commands.h"
#include "tools/server/world/Deeds.h"
#include "tools/server/world/Others.h"

namespace standin {

namespace {

constexpr int EnergyOfLevelUp = 10, LongestSignature = 30;
constexpr int MostPoints = 500;                    // In any pool; the client warns of what would be lost.
constexpr int FirstCode = 500000, Codes = 500000;  // Those of the other players lie below.

// The member is the pool's key in the player's record, interval is the configuration key that
// holds its time of regrowth, and lack is the refusal when more is spent than is there.
struct PoolKind {
    const char* member;
    const char* interval;
    const char* lack;
    bool overflows = true;  // Up to MostPoints; else what is over its own maximum is lost.
};
constexpr PoolKind Energy{"energy", "all_003", "体力不足"};
constexpr PoolKind DriftEnergy{"pl", "all_004", "精力不足"};
constexpr PoolKind BossPoints{"sp", "sp_001", "讨伐精力不足", false};
constexpr PoolKind BattlePoints{"bp", "", "战力不足", false};
constexpr PoolKind JewelEnergy{"jewel_energy", "power_recover", "契约能量不足"};

// Writes down what has grown back, with the change. The part of an interval that has passed is not lost.
void changePoints(Turn& turn, const PoolKind& kind, int change) {
    PointPool pool = poolOf(turn, kind.member);
    pool.interval = configOf(turn, kind.interval).asInt();
    turn.require(pool.points() + change >= 0, kind.lack);
    // With an interval of 300 seconds and 200 still to go, 100 have passed. Setting regrow to 100
    // seconds before now lets the next point come after the same 200 seconds.
    const int passed = pool.secondsToNext() == 0 ? 0 : pool.interval - pool.secondsToNext();
    // The cap holds back gains but takes nothing that is already there. A pool that may not
    // overflow, with 120 points and a maximum of 100, stays at 120 when 5 are given; one that may
    // overflow goes from 495 to 500 when 10 are given.
    turn.edit({"player", kind.member, "num"}) = std::min(
        pool.points() + change, std::max(pool.points(), kind.overflows ? MostPoints : pool.maximum()));
    turn.edit({"player", kind.member, "regrow"}) = pool.now - passed;
}

// The pool is a template argument, so the two lambdas need no capture. Paying is a negative
// change, which puts it under the same check for a lack of points as any other change.
template <const PoolKind& kind>
Goods pointsCalled(const char* name) {
    return {name,
            [](Turn& turn, const JsonValue& amount) { changePoints(turn, kind, Turn::bounded(amount)); },
            [](Turn& turn, const JsonValue& amount) { changePoints(turn, kind, -Turn::bounded(amount)); }};
}

// Null past the last row of the table, which is how giveExp knows where to stop.
const JsonValue& expOfLevel(const Turn& turn, int level) {
    return turn.table("json/user_exp.json")[std::to_string(level)]["user_exp"];
}

// Also puts right a prepared player whose level was set by hand.
void keepExpWithinLevel(Turn& turn) {
    // If level 5 starts at 100 and level 6 at 150, experience may lie from 100 to 149. Anything
    // outside goes back to 100, not to the nearer end. The max keeps the range from turning empty
    // when the next row has no higher figure.
    const int least = expOfLevel(turn, levelOf(turn)).asInt();
    const int most = std::max(least, expOfLevel(turn, levelOf(turn) + 1).asInt() - 1);
    const std::int64_t exp = turn.state["player"]["exp"].asInt64();
    if (exp < least || exp > most) turn.edit({"player", "exp"}) = least;
}

// One award may climb several levels. If level 2 needs 100 and level 3 needs 250, a player of
// level 1 who comes to 260 ends at level 3, with 20 energy given and a maximum raised by 2.
// Experience must fit the level before the amount is added, or a wrong old value would count
// towards the climb.
void giveExp(Turn& turn, const JsonValue& amount) {
    keepExpWithinLevel(turn);
    turn.add({"player", "exp"}, Turn::bounded(amount));
    for (;;) {
        const JsonValue& needed = expOfLevel(turn, levelOf(turn) + 1);
        if (needed.isNull() || needed.asInt() > turn.state["player"]["exp"].asInt()) break;
        turn.edit({"player", "level"}) = levelOf(turn) + 1;  // Whatever it was.
        // Comes before the maximum rises, so that what has grown back until now is counted under
        // the old maximum.
        changePoints(turn, Energy, EnergyOfLevelUp);
        turn.add({"player", "energy", "max"}, 1);
    }
    // The loop also ends where there is no next row, so the range is checked once more.
    keepExpWithinLevel(turn);
}

void startClocks(Turn& turn) {
    // Without this a new player's pools would reckon their growth from whatever moment the record
    // came with.
    for (const PoolKind& kind : {Energy, DriftEnergy, BossPoints, BattlePoints, JewelEnergy})
        turn.edit({"player", kind.member, "regrow"}) = Turn::now();
}

void renewLimits(Turn& turn) {
    for (const auto& [limit, used] : turn.state["player"]["game_times_limit"].members())
        turn.edit({"player", "game_times_limit", limit}) = 0;
}

void buyPoints(Turn& turn) {
    const std::string kind = turn.text(1);
    turn.require(kind == "energy" || kind == "piaoliu_energy", "数据不存在");
    // The number of the next purchase picks the row of the table: after 2 purchases today, row "3"
    // sets the price and the points. The VIP row holds the daily cap under the same name as the
    // counter.
    const int bought = Turn::bounded(turn.state["player"]["game_times_limit"][kind]);
    const JsonValue& offer = turn.table("json/reply.json")[std::to_string(bought + 1)];
    turn.require(!offer.isNull() && bought < vipOf(turn)[kind].asInt(), "今日购买次数已用完");
    turn.pay(offer["gold"]);
    turn.give(offer[kind == "energy" ? "reply_energy" : "reply_piaoliu"]);
    turn.add({"player", "game_times_limit", kind}, 1);
    deeds::raise(turn, "points_bought", 1, kind);
}

void sign(Turn& turn) {
    turn.require(countCharacters(turn.text(1)) <= LongestSignature, "签名太长了");
    turn.edit({"player", "sign"}) = turn.text(1);
}

// A script may have put somebody of its own into "userlist".
void tellOfLeader(Turn& turn) {
    const std::string uid = turn.text(1);
    const JsonValue scripted = turn.state["userlist"][uid];
    const JsonValue summary = scripted.isNull() ? others::summaryOf(turn, others::of(turn, uid)) : scripted;
    // Tells of this one player, not of the whole list. The equipment goes out a second time, under
    // "f_leader".
    turn.tell("userlist", JsonValue::object({{uid, summary}}));
    turn.told.edit("f_leader").edit(uid).set("equip", summary["equip"]);
}

void tellEverything(Turn& turn) {
    for (const auto& [area, part] : turn.state.members()) turn.tellWhole({area});
}

const Goods goods[] = {
    {"exp", giveExp},
    pointsCalled<Energy>("energy"),
    pointsCalled<DriftEnergy>("piaoliu_energy"),
    pointsCalled<BossPoints>("sp"),
    pointsCalled<BattlePoints>("bp"),
    pointsCalled<JewelEnergy>("jewel_energy"),
};

void giveInviteCode(Turn& turn) {
    // A roll from 0 to 499999 puts the code between 500000 and 999999, clear of the other players'
    // codes.
    const int code = FirstCode + Dice(turn.uid()).roll(0, Codes - 1);
    turn.edit({"player", "code"}) = std::to_string(code);
}

const Routine routines[] = {
    {Routine::Creation, giveInviteCode},
    {Routine::Creation, startClocks},
    {Routine::NewDay, renewLimits},
    {Routine::AfterCommand, keepExpWithinLevel},
};

const Commands commands = {
    {"Player.user_init", tellEverything},
    {"player.sleep_reload", tellEverything},
    {"Player.gold_buy_energy", buyPoints},
    {"Player.sign", sign},
    {"Player.leader_info", tellOfLeader},
    {"Guide.update_state", [](Turn& turn) { finishGuide(turn, turn.text(1)); }},
    {"Guide.zolvane_guide_level",
     [](Turn& turn) {
         turn.edit({"player", "guide", "zolvane_step"}) = 0;
     }},
};

}  // namespace

// Held to 999 whatever the record says, since the level is used to build keys of tables.
int levelOf(const Turn& turn) {
    constexpr int Highest = 999;
    return Turn::bounded(turn.state["player"]["level"], Highest);
}

// Builds a cleaned copy, with its numbers bounded and regrow no later than now. The interval is
// left out here; changePoints fills it in before it asks for the points.
PointPool poolOf(const Turn& turn, std::string_view member) {
    const JsonValue& stored = turn.state["player"][member];
    JsonValue record = JsonValue::object({{"num", Turn::bounded(stored["num"])},
                                          {"max", Turn::bounded(stored["max"])},
                                          {"regrow", std::min(Turn::timeOf(stored["regrow"]), Turn::now())}});
    for (const JsonValue& bonus : stored["max_expired"].items())
        record.edit("max_expired").append(JsonValue::list({Turn::timeOf(bonus[0]), Turn::bounded(bonus[1])}));
    return {.record = record, .now = Turn::now()};
}

// The last row whose cost the player's guild_gp covers, or row 0 if there is none. With costs of
// 0, 100 and 500, a guild_gp of 300 reaches row 1.
const JsonValue& vipOf(const Turn& turn) {
    const JsonValue& levels = turn.table("json/vip.json");
    int reached = 0;
    for (int level = 0; level < levels.size(); ++level)
        if (levels[level]["gold_cost"].asAmount() <= turn.state["player"]["guild_gp"].asAmount())
            reached = level;
    return levels[reached];
}

int usedToday(const Turn& turn, std::string_view what) { return Turn::bounded(turn.kept["today"][what]); }

// Counted in kept and not in state, so tellEverything does not send it.
void useToday(Turn& turn, std::string_view what) { Turn::addTo(turn.kept.edit("today").edit(what), 1); }

const JsonValue& configOf(const Turn& turn, std::string_view key) {
    return turn.table("json/allcontrol.json")[key]["detail"];
}

void requireGate(const Turn& turn, std::string_view key) {
    turn.require(levelOf(turn) >= configOf(turn, key).asInt(),
                 turn.table("json/allcontrol.json")[key]["des"].asText());
}

// Finishing step 7 while standing at 7 leads to 8. Finishing 7 again changes nothing, but 8 is
// told once more.
void finishGuideStep(Turn& turn, int step) {
    if (turn.state["player"]["guide"]["step"].asInt() == step) turn.add({"player", "guide", "step"}, 1);
    turn.tellWhole({"player", "guide", "step"});  // Whoever repeats a step has missed the first answer.
}

void finishGuide(Turn& turn, std::string_view flag) {
    turn.edit({"player", "guide", "pemoki_step", flag}) = 1;
}

}  // namespace standin
