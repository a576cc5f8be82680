// The dice boards. A period lasts for the days in a row on which its window is open; the next one begins with
// new boards, new light awards and a full store. Light points that are held stay.
#include <algorithm>

#include "Classes/Modules/Adventure/Chess/ChessRules.h"

#include "Classes/Modules/Adventure/Chess/MChess.h"
#include "tools/server/Commands.h"
#include "tools/server/commands/Adventure/Adventure.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/world/Deeds.h"
#include "tools/server/world/Others.h"

namespace standin {

namespace {

const std::string boardsFile = "json/chess.json", eventsFile = "json/chess_event.json";

struct BoardPeriod {
    std::string id;
    // Kept as the mark of the period: another begin means that new boards are due.
    calendar::Time begin = 0;
};

BoardPeriod openBoardPeriod(const Turn& turn) {
    for (const auto& [key, window] : turn.table("json/chess_open.json").members()) {
        if (!calendar::isOpen(window)) continue;
        // Goes back from the start of today, a day at a time, while the second before was still
        // open. For a window from Friday to Sunday, asked on Sunday, it ends at the start of
        // Friday. It takes at most seven steps.
        calendar::Time begin = Turn::now() - calendar::dateOf().clock;
        for (int days = 0; days < 7 && calendar::isOpen(window, begin - 1); ++days) begin -= calendar::day;
        return {window["chess_id"].asText(), begin};
    }
    Turn::refuse("开放时间已过");
}

// One board of the player, for the length of a command.
class Board {
public:
    // The order of the members matters: row needs id, and it is looked up through the parameter
    // because m_turn is declared last and not yet bound.
    Board(Turn& turn, std::string key) : id(std::move(key)), row(turn.row(boardsFile, id)), m_turn(turn) {}

    const std::string id;
    const JsonValue& row;

    const JsonValue& state() const { return m_turn.state["chess"]["chess_list"][id]; }
    JsonValue& edit(std::string_view member) { return m_turn.edit({"chess", "chess_list", id, member}); }
    // The last cell of the path is the boss's. It is dealt no event, and neither is cell 0.
    int end() const { return static_cast<int>(chess::pathOf({}, row["extend"].textView()).size()) - 1; }
    int step() const { return Turn::bounded(state()["step"], end()); }
    // Cells lie under their numbers, beside members such as "step" and "boss" of the same object.
    const JsonValue& cell() const { return state()[std::to_string(step())]; }
    JsonValue& editCell(std::string_view member) { return edit(std::to_string(step())).edit(member); }
    const JsonValue& eventAt(int cell) const {
        return m_turn.table(eventsFile)[state()[std::to_string(cell)]["thing"].textView()];
    }
    const JsonValue& event() const { return eventAt(step()); }
    // An unfinished robber bars the next roll until he is beaten or paid off through passRobber.
    bool isRobbed() const { return chess::effectOf(event()) == chess::Robber && !cell()["finish"].toBool(); }

    void lay();
    void walk(int cells);

private:
    Turn& m_turn;
};

void gainLight(Turn& turn, Amount light) {
    // The doubled amount goes both to the light held and to the sum that earns light awards.
    if (calendar::isOpen(turn.table("json/activity.json")["chess_double"])) light *= 2;
    turn.give("light", light);
    turn.add({"chess", "light_all"}, light);
}

void loseLight(Turn& turn, int light) {
    // Takes no more than is held: a loss of 50 from 30 takes 30. The sum in "light_all" is not
    // lowered, so a loss does not set back the light awards.
    turn.add({"chess", "light"}, -Turn::bounded(turn.state["chess"]["light"], light));
}

// Events are dealt from a deck that holds each as often as its "cells" says.
void Board::lay() {
    std::vector<std::string> deck;
    for (const auto& [key, event] : m_turn.table(eventsFile).members())
        deck.insert(deck.end(), Turn::bounded(event["cells"], 99), std::string(key));
    // An empty deck would also make the remainder below divide by zero.
    Turn::require(!deck.empty(), "棋盘尚未开放");
    Dice dice(id, m_turn.random(0, Turn::MostCount));
    dice.shuffle(deck);

    JsonValue laid = JsonValue::object(
        {{"step", 0}, {"boss", 0}, {"boss_id", row["boss"]}, {"chess_boss_reward", row["boss_reward"]}});
    for (int cell = 1, last = end(); cell < last; ++cell) {
        const int colour = dice.roll(1, 3);
        // A deck shorter than the board is dealt again from its top: with 5 cards, cell 7 gets
        // card 2. A cell of colour 3 is worth 30 light.
        laid.set(std::to_string(cell), JsonValue::object({{"thing", deck[cell % deck.size()]},
                                                          {"light_colour", colour},
                                                          {"light_award", 10 * colour}}));
    }
    // The whole board is replaced, so buffs, the robber and the boss's remaining health go with
    // the old one.
    m_turn.edit({"chess", "chess_list", id}) = laid;
}

void Board::walk(int cells) {
    const auto typeAt = [this](int cell) { return eventAt(cell)["event_type"].asInt(); };
    const int target = chess::stopOf(step(), cells, end(), typeAt);
    edit("step") = target;
    if (target == end()) {
        // Opens the boss fight and starts the clock by which fightBoardBoss finds the bonus for a
        // quick victory.
        edit("boss") = 1;
        edit("boss_begin_time") = Turn::now();
        return;
    }
    const JsonValue effect = event()["event_effect"];
    const chess::Effect kind = chess::effectOf(event());
    // These two wait unfinished for a command of their own; the other kinds take effect at once.
    if (kind == chess::Robber || kind == chess::Box) return;
    editCell("finish") = 1;
    // Only the cell is noted. buffedCorps looks up the stats and percents by it at each fight.
    if (kind == chess::Buff) edit("buff").set(std::to_string(target), 1);
    if (kind == chess::LightWon) gainLight(m_turn, effect["light"].asAmount());
    if (kind == chess::LightLost) loseLight(m_turn, effect["light"].asInt());
    // A cell with a light award of 20 and an effect of 3 brings 60, before any doubling.
    if (kind == chess::Multiplier) gainLight(m_turn, Turn::bounded(cell()["light_award"]) * effect.toInt());
    // The cell where the rush ends takes effect as well, since this is a full walk from the new
    // step.
    if (kind == chess::Rush) walk(effect.toInt());
}

void beginBoardPeriod(Turn& turn) {
    const BoardPeriod period = openBoardPeriod(turn);
    // Stores the new begin and compares the old one in a single step; when they match, nothing is
    // laid again.
    if (std::exchange(turn.kept.edit("chess_period"), period.begin) == JsonValue(period.begin)) return;
    const JsonValue none = JsonValue::object({{"award1", 0}, {"award2", 0}});
    // What is not named here is dropped, such as the counts of the store and light awards earned
    // but not taken.
    turn.edit({"chess"}) = JsonValue::object({{"light", turn.state["chess"]["light"].asAmount()},
                                              {"light_all", 0},
                                              {"light_history", none},
                                              {"level", levelOf(turn)}});
    for (const auto& [key, row] : turn.table(boardsFile).members())
        if (row["chess_id"].textView() == period.id) Board(turn, std::string(key)).lay();
}

Board askedBoard(Turn& turn) {
    beginBoardPeriod(turn);
    Board board(turn, turn.text(1));
    // A key from another period's boards has a row too, so the board must be matched with the open
    // period.
    Turn::require(board.row["chess_id"].textView() == openBoardPeriod(turn).id, "开放时间已过");
    Turn::require(levelOf(turn) >= board.row["chess_level"].asInt(), "您的等级不足");
    return board;
}

const JsonValue& lightLimit(const Turn& turn) {
    return turn.row("json/chess_limit.json", openBoardPeriod(turn).id);
}

void earnLightAwards(Turn& turn) {
    const calendar::Time passed = Turn::now() - openBoardPeriod(turn).begin;
    for (const std::string number : {"1", "2"}) {
        const JsonValue &limit = lightLimit(turn), &mine = turn.state["chess"];
        // An award is 0 until reached, 1 when earned and 2 when taken. Both 1 and 2 count as true
        // here, so a taken award is not opened again. The sum must be reached before the time is
        // up, counted from the period's begin.
        if (!mine["light_history"]["award" + number].toBool() && passed < limit["time" + number].asInt() &&
            mine["light_all"].asInt64() >= limit["condition" + number].asAmount())
            turn.edit({"chess", "light_history", "award" + number}) = 1;
    }
}

// With a second argument the remote die names the face, in place of energy.
void rollDie(Turn& turn) {
    Board board = askedBoard(turn);
    // Both checks come before the payment, so a roll that they refuse costs nothing.
    Turn::require(board.step() < board.end(), "请先讨伐BOSS");
    Turn::require(!board.isRobbed(), "强盗挡住了去路");
    const bool isRemote = !turn.argument(2).isNull();
    const int face = isRemote ? turn.count(2, 6) : turn.random("die", 1, 6);
    if (isRemote)
        turn.pay("item", JsonValue::object({{"item_1070", 1}}));
    else
        turn.pay("piaoliu_energy", board.row["run_cost"]);
    board.walk(face);
    giveAndTell(turn, board.row["run_reward"], "run_reward");
    turn.tell("shaizi", face);
    // Comes after the walk, which may have raised the sum of light.
    earnLightAwards(turn);
}

// Each opening that misses the special prize makes it likelier.
void openBoardBox(Turn& turn) {
    constexpr int Pity = 10;
    Board board = askedBoard(turn);
    const JsonValue event = board.event();
    Turn::require(chess::effectOf(event) == chess::Box, "这里没有宝箱");
    // The first opening of a cell is free. The member stays once written, even as 0, so each later
    // opening costs gold.
    if (board.cell().has("box_num")) turn.pay("gold", event["event_box_cost"]);
    const int pity = Turn::bounded(board.cell()["box_num"]);
    JsonValue prizes = event["event_effect"], special = event["event_box_special"];
    // Every miss adds 10: a special prize of weight 5 has 25 after two misses in a row.
    special.set("weight", special["weight"].asInt() + pity);
    prizes.append(special);
    // drawAward returns the prize without its weight, so the special one must lose its own before
    // the two are compared, but after it was added to the draw.
    special.remove("weight");
    const JsonValue prize = drawAward(turn, "board_box", prizes);
    board.editCell("box_num") = prize == special ? 0 : pity + Pity;
    board.editCell("finish") = 1;
    turn.give(prize);
    turn.tell("box_reward", prize);
}

// Another player, somewhat weaker than this one.
void showRobber(Turn& turn, Board& board) {
    constexpr int Percent = 75;
    Turn::require(board.isRobbed(), "这里没有强盗");
    // A robber once drawn stays the same through defeats, until passRobber clears him.
    if (!board.state()["enemy"].isNull()) return turn.tellWhole({"chess", "chess_list", board.id, "enemy"});
    // A corps of strength 10000 looks for a robber near 7500.
    const Other robber = others::nearStrength(turn, strengthOfCorps(corpsOf(turn, 1)) / 100 * Percent);
    const JsonValue heroes = others::lineupOf(turn, robber);
    JsonValue enemy = JsonValue::object({{"uid", robber.uid},
                                         {"name", robber.name},
                                         {"level", robber.level},
                                         {"strength", others::strengthOf(turn, robber)},
                                         {"leader", JsonValue::object({{"sid", heroes[0]["sid"]}})}});
    for (int i = 0; i < heroes.size(); ++i) {
        const std::string key = std::to_string(i + 1);
        // Each place in the lineup points to the hero under the same number, counted from 1.
        enemy.edit("lineup").set(key, key);
        enemy.edit("samurai").set(
            key, JsonValue::object({{"sid", heroes[i]["sid"]}, {"level", heroes[i]["level"]}}));
    }
    board.edit("enemy") = enemy;
}

void passRobber(Board& board) {
    board.editCell("finish") = 1;
    // Without this the next robber on the board would be this one again.
    board.edit("enemy") = nullptr;
}

JsonValue buffedCorps(Turn& turn, const Board& board) {
    JsonValue corps = corpsNamedAt(turn, 2);
    for (const auto& [cell, mark] : board.state()["buff"].members())
        for (const auto& [stat, percent] : board.eventAt(JsonValue(cell).toInt())["event_effect"].members())
            for (const auto& [key, unit] : corps["samurai"].members())
                corps.edit("samurai").edit(key).set(stat,
                                                    unit[stat].asInt64() * (100 + percent.asInt()) / 100);
    return corps;
}

void fightRobber(Turn& turn) {
    Board board = askedBoard(turn);
    // Draws the robber if the client has not asked for him yet, so that an enemy is there to read
    // below.
    showRobber(turn, board);
    const Other robber = others::of(turn, board.state()["enemy"]["uid"].textView());
    // The effect lists three amounts of light: lost by surrender, won by victory and lost by
    // defeat.
    const JsonValue stakes = board.event()["event_effect"];
    JsonValue spoils = board.row["run_reward"];
    spoils.remove("bp");  // A duel's award would run over their pool.
    const JsonValue terms = JsonValue::object({{"max_round", 20}, {"award", spoils}});
    const Verdict verdict =
        duel(turn, Battle_Pattern::ChessRobber, terms, buffedCorps(turn, board), corpsOfOther(turn, robber));
    // The robber is not passed here, so he still bars the way and can be fought again.
    if (!verdict.isWon()) return loseLight(turn, stakes[2].asInt());
    gainLight(turn, stakes[1].asAmount());
    passRobber(board);
    earnLightAwards(turn);
}

void surrenderToRobber(Turn& turn) {
    Board board = askedBoard(turn);
    Turn::require(board.isRobbed(), "这里没有强盗");
    loseLight(turn, board.event()["event_effect"][0].asInt());
    passRobber(board);
}

void fightBoardBoss(Turn& turn) {
    Board board = askedBoard(turn);
    Turn::require(board.state()["boss"].toBool(), "BOSS不在这里");
    turn.pay("sp", board.row["boss_cost"]);
    const std::string group = board.row["boss"].asText();
    const int whole = healthOfGroup(turn, group);
    // The health left by an earlier try counts; without one the boss is whole.
    const int health = board.state().has("boss_hp") ? Turn::bounded(board.state()["boss_hp"], whole) : whole;
    const RaidOutcome outcome =
        fightStandingBoss(turn, {Battle_Pattern::ChessBoss, {}, "", buffedCorps(turn, board), turn.text(3)},
                          {group, health, whole});
    // Written before the outcome is looked at, so the wounds of a lost fight last. After a
    // victory, lay clears it.
    board.edit("boss_hp") = outcome.hp;
    if (!outcome.isWon) return turn.tell("win", 2);

    // Must be read before the board is laid anew, which drops the begin time.
    const int took = Turn::bounded(Turn::now() - Turn::timeOf(board.state()["boss_begin_time"]));
    const JsonValue tier = chess::quickTier(board.row["boss_time_reward"], "light", took);
    const Amount bonus = tier["remain"].asInt() > 0 ? tier["award"].asAmount() : 0;
    tellVictory(turn, board.row["boss_reward"]);
    // The bonus does not pass through gainLight, so it is not doubled; the sum for the light
    // awards is therefore raised by hand below.
    turn.give("light", bonus);
    turn.add({"chess", "light_all"}, bonus + board.row["boss_reward"]["light"].asAmount());
    turn.tell("chess_boss_reward", board.row["boss_reward"]);
    earnLightAwards(turn);

    board.lay();
    // Set after lay, which would have wiped it.
    board.edit("boss_defeat_time") = took;
    turn.tellWhole({"chess", "chess_list", board.id});
    turn.tell("chess_refresh", board.id);
}

void takeLightAward(Turn& turn) {
    beginBoardPeriod(turn);
    const std::string key = turn.text(1);
    // The exact 1 refuses an award that is not reached, one already taken and a key that the
    // history does not hold.
    Turn::require(turn.state["chess"]["light_history"][key].asInt() == 1, "奖励尚未达成或已经领取");
    turn.edit({"chess", "light_history", key}) = 2;
    turn.give(lightLimit(turn)[key]);
    turn.tell("award", lightLimit(turn)[key]);
}

// Asked for by the item's id, counted by the good's key.
void buyForLight(Turn& turn) {
    const JsonValue& window = turn.table("json/activity.json")["chess_shop_time"];
    Turn::require(calendar::isOpen(window), "商店已经关闭");
    beginBoardPeriod(turn);
    const int count = turn.count(2);
    for (const auto& [key, good] :
         turn.row("json/chess_shop.json", window["chess_id"].textView()).members()) {
        if (good["item_id"] != turn.argument(1)) continue;
        // With a max of 5 and 3 already bought, 2 more pass and 3 are refused. The counts last
        // until the next period begins.
        Turn::require(Turn::bounded(turn.state["chess"]["shop"][key]) + count <= good["max"].asInt(),
                      "剩余数不足");
        turn.pay("light", good["cost"].asAmount() * count);
        turn.give("item", JsonValue::object({{turn.text(1), count}}));
        turn.add({"chess", "shop", key}, count);
        return deeds::raise(turn, "bought:chess", count);
    }
    Turn::refuse("没有这件商品");
}

const Commands boardCommands = {
    {"Chess.client_data", [](Turn& turn) { beginBoardPeriod(turn), turn.tellWhole({"chess"}); }},
    {"Chess.shai", rollDie},
    {"Chess.box", openBoardBox},
    {"Chess.get_fight_chess_info",
     [](Turn& turn) {
         Board board = askedBoard(turn);
         showRobber(turn, board);
     }},
    {"Chess.fight_chess", fightRobber},
    {"Chess.surrender", surrenderToRobber},
    {"Chess.fight_chess_boss", fightBoardBoss},
    {"Chess.get_light_award", takeLightAward},
    {"Chess.buy", buyForLight},
};

Board firstOpenBoard(Turn& turn) {
    beginBoardPeriod(turn);
    Board board(turn, std::string((*turn.state["chess"]["chess_list"].members().begin()).name));
    // Begins at step 0 with the boss closed, whatever the player had reached; both entries below
    // count on that.
    board.lay();
    return board;
}

const Foe boardFoes[] = {
    {MChess::RobberFight,
     [](Turn& turn) {
         Board board = firstOpenBoard(turn);
         // Puts the robber on the first cell, so that a walk of one stops at him whatever the deck
         // dealt.
         board.edit("1").set("thing", "robber");
         board.walk(1);
         return JsonValue::object({{"chess_id", board.id}});
     }},
    {MChess::BossFight,
     [](Turn& turn) {
         Board board = firstOpenBoard(turn);
         // Stops one cell short, because it is the walk onto the last cell that opens the boss and
         // starts his clock.
         board.edit("step") = board.end() - 1;
         board.walk(1);
         return JsonValue::object({{"chess_id", board.id}});
     }},
};

}  // namespace

}  // namespace standin
