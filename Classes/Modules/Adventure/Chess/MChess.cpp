/*
 * Joins the tables of the dice boards with the player's record and sends the commands for them.
 * The period whose hours are running decides which boards, limits and record count. withData
 * fetches the record when it is old, empty or in doubt, so pages go through it before they read.
 * Board commands pass through ask, which marks the record as doubtful on failure; updateData
 * merges what arrives into the record.
 */
#include "Classes/Modules/Adventure/Chess/MChess.h"

#include <algorithm>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"
#include "Classes/Modules/Player/Config/MConfig.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/core/Bounds.h"
#include "engine/core/Text.h"

MChess* MChess::instance() { return Session::manager<MChess>(); }

void MChess::onUpdateFinished() {
    for (Table* table : {&m_boards, &m_periods, &m_events, &m_limits, &m_stores}) table->load();
}

// The first period that is open now, or null between periods. The reference points into the loaded
// table.
const JsonValue& MChess::chessDate() {
    for (const auto& [key, window] : instance()->m_periods.rows().members())
        if (ServerClock::isAvailable(window)) return window;
    return JSON_NULL;
}

std::vector<std::string> MChess::boards() {
    std::vector<std::string> boards;
    const std::string period = chessKey();
    for (const auto& [key, board] : instance()->m_boards.rows().members())
        if (board["chess_id"].toText() == period) boards.emplace_back(key);
    // The stable sort keeps boards of the same level in the order of the table.
    std::ranges::stable_sort(boards, {}, levelOfChess);
    return boards;
}

std::vector<chess::Cell> MChess::pathsOfChess(Id board) {
    // An origin of "120-80" starts the path at (120, 80); one that does not have two parts starts
    // it at (0, 0).
    const auto origin = split(row(board)["origin_coordinate"].textView(), "-");
    const auto figure = [&](int index) {
        return origin.size() == 2 ? static_cast<float>(leadingInt(origin[index])) : 0;
    };
    return chess::pathOf({figure(0), figure(1)}, row(board)["extend"].textView());
}

int MChess::postionOfChess(Id board) {
    // The path holds at least its start, so the upper bound is not below 0, and a step beyond a
    // shortened path ends on its last cell.
    return std::clamp(mine(board)["step"].asInt(), 0, static_cast<int>(pathsOfChess(board).size()) - 1);
}

ChessEvent MChess::eventOfChess(Id board, int cell) {
    // Two lookups: the cell's state names its "thing", and that is the key of the event's row. A
    // state whose row is missing counts as unknown in ChessEvent.
    const JsonValue& state = mine(board)[std::to_string(cell)];
    return {instance()->m_events[state["thing"].toText()], state};
}

std::vector<int> MChess::buffsOfChess(Id board) {
    std::vector<int> cells;
    for (const auto& [cell, mark] : mine(board)["buff"].members())
        if (!mark.isNull()) cells.push_back(leadingInt(cell));
    // Sorted as numbers, since as text cell 10 would come before cell 9.
    std::ranges::sort(cells);
    return cells;
}

std::string MChess::bossOfChess(Id board) {
    return MMonster::bossOfChessInGroup(mine(board)["boss_id"].textView());
}

std::int64_t MChess::hpOfBoss(Id board) {
    const JsonValue& left = mine(board)["boss_hp"];
    // No entry means that the boss has not been hurt; an entry of 0 is kept as it is.
    return left.isNull() ? hpMaxOfBoss(board) : left.asInt64();
}

std::int64_t MChess::hpMaxOfBoss(Id board) { return MMonster::hpOfId(bossOfChess(board)); }

JsonValue MChess::awardOfExtra(Id board, int elapsed) {
    return chess::quickTier(row(board)["boss_time_reward"], "light", elapsed);
}

JsonValue MChess::awardOfExtra(Id board) {
    // The time since the fight against the boss began, brought into the range of an int for the
    // tiers.
    return awardOfExtra(board, bounded(ServerClock::durationAfter(mine(board)["boss_begin_time"].asTime())));
}

const JsonValue& MChess::limitRow() {
    const int level = player().record["level"].asInt();
    const std::string period = chessKey();
    for (const auto& [key, limit] : instance()->m_limits.rows().members()) {
        const JsonValue& levels = limit["chess_level"];
        // Both ends of the range belong to it, and a row without a pair of levels fits every
        // level.
        const bool fits = levels.size() != 2 || (levels[0].asInt() <= level && level <= levels[1].asInt());
        // Without a record the level says nothing, so no row is chosen then.
        if (fits && limit["chess_id"].toText() == period && !player().record.isNull()) return limit;
    }
    return JSON_NULL;
}

MChess::LightAward MChess::lightAward(int number) {
    const std::string digit = std::to_string(number);
    const JsonValue &limit = limitRow(), time = ServerClock::getTimeStatus(chessDate());
    // With a limit of 3600 and 600 since the period began, 3000 remain. Outside the period -1
    // stands for no time left.
    const int remain =
        time["status"].asInt() == 1 ? limit["time" + digit].asInt() - time["begin"].asInt() : -1;
    // The record alone may still say Running after the time is up; that becomes Expired below. An
    // earned award keeps its status and can still be claimed.
    const int status = player().record["light_history"]["award" + digit].asInt();
    return {.award = Element::elementOfData(limit["award" + digit]),
            .condition = limit["condition" + digit].asAmount(),
            .remain = remain,
            .status = status == LightAward::Running && remain < 1 ? LightAward::Expired : status};
}

// The bar has two stretches, up to the mark and beyond it. With a mark of 0.4 and conditions of
// 100 and 300, 50 light fill 0.4 * 0.5 = 0.2, and 200 fill 0.4 + 0.6 * 0.5 = 0.7.
float MChess::shareOfLight(float mark) {
    // A stretch that asks for nothing counts as full, which also avoids a division by 0.
    const auto part = [](Amount gathered, Amount wanted) {
        return wanted > 0 ? std::clamp(static_cast<float>(gathered) / static_cast<float>(wanted), 0.f, 1.f)
                          : 1;
    };
    const Amount first = lightAward(1).condition, second = lightAward(2).condition;
    if (lightAll() < first) return mark * part(lightAll(), first);
    return mark + (1 - mark) * part(lightAll() - first, second - first);
}

const JsonValue& MChess::timeOfStore() { return MConfig::activity("chess_shop_time"); }

std::vector<MChess::Good> MChess::goods() {
    // Sorts by the number in "id", not by the text of the key, and keeps goods that share an id.
    // What remains is the maximum less what the record says was bought under the row's key.
    std::multimap<int, Good> byOrder;
    for (const auto& [key, good] : instance()->m_stores[timeOfStore()["chess_id"].toText()].members())
        byOrder.emplace(good["id"].asInt(), Good{{.type = Element::Item, .id = good["item_id"].asText()},
                                                 good["cost"].asAmount(),
                                                 good["max"].asInt() - player().record["shop"][key].asInt()});
    std::vector<Good> goods;
    for (const auto& [order, good] : byOrder) goods.push_back(good);
    return goods;
}

MChess::Counts MChess::Counts::ofPlayer() {
    // Filled by position, so the order has to follow the fields of Counts.
    return {MChess::light(),      MPlayerData::coin(), MPlayerData::exp(),       MPlayerData::expOfUpgrade(),
            MPlayerData::level(), PlayerPoints::BP(),  MPlayerData::friendship()};
}

void MChess::updateData(const JsonValue& data) {
    // A record may know of the light alone: the boards have a request of their own.
    const JsonValue& chess = data["chess"];
    // A record with the list of boards is taken over; one without it is merged, so that the boards
    // already known are kept.
    if (chess.has("chess_list"))
        takeOver(m_player.record, chess);
    else if (!chess.isNull())
        Module::updateData(m_player.record, chess);
    // A board that was laid anew has lost cells.
    const std::string board = data["chess_refresh"].toText();
    // The new board replaces the old one as a whole, since merging would leave its lost cells
    // behind.
    if (const JsonValue& laid = chess["chess_list"][board]; !laid.isNull())
        m_player.record.edit("chess_list").set(board, laid);
}

// Runs the callback at once if the record can be used, otherwise after the answer. Callers must
// not count on it having run when this returns.
void MChess::withData(std::function<void()> then) {
    const bool areThere = !player().record["chess_list"].empty();  // The last answer may have had none.
    if (isCurrent() && areThere && !player().isInDoubt) return then();
    // The answer is of the period in which it was asked for, though the next may have begun since.
    const auto take = [then, period = chessKey()](const JsonValue& reply) {
        // A whole new value is set, so the doubt left by a failed command ends here as well.
        player() = {.record = reply["data"]["chess"], .period = period};
        then();
    };
    MNetwork::request({"Chess.client_data"}, {.answered = take});
}

// A move that the client has missed would have every later one refused, or a box that reads "free" charged
// for.
void MChess::ask(JsonValue command, std::function<void(const JsonValue&)> answered) {
    // Nothing is sent and the callback does not run: the player is told that the time is over and
    // led away from the board.
    if (!isCurrent() || !instance()->isAvailable()) return toast("开放时间已过"), goHome("drift");
    // After a failure it is open whether the server carried out the command. The mark makes the
    // next withData fetch the record instead of relying on the old one.
    MNetwork::request(MNetwork::Command(std::move(command)),
                      {.answered = [answered](const JsonValue& reply) { answered(reply["data"]); },
                       .failed = [](const JsonValue&) { player().isInDoubt = true; },
                       .insists = true});
}

void MChess::roll(Id board, int point, ForView<Roll> rolled) {
    JsonValue command = JsonValue::list({"Chess.shai", board});
    // The number is added only if one was chosen; without it the command asks for an ordinary
    // throw.
    if (point > 0) command.append(point);
    ask(command, [rolled](const JsonValue& data) { rolled({data["shaizi"].asInt(), data["run_reward"]}); });
}

void MChess::shopping(Id board, ForView<JsonValue> opened) {
    ask(JsonValue::list({"Chess.box", board}),
        [opened](const JsonValue& data) { opened(data["box_reward"]); });
}

void MChess::getRobber(Id board, ForView<> known) {
    // Only tells that the answer has come, without handing on its data.
    ask(JsonValue::list({"Chess.get_fight_chess_info", board}), [known](const JsonValue&) { known(); });
}

void MChess::surrender(Id board, ForView<> done) {
    ask(JsonValue::list({"Chess.surrender", board}), [done](const JsonValue&) { done(); });
}

void MChess::takeAward(int number, ForView<JsonValue> taken) {
    // The key, "award1" or "award2", is the one under which lightAward reads the status.
    ask(JsonValue::list({"Chess.get_light_award", "award" + std::to_string(number)}),
        [taken](const JsonValue& data) { taken(data["award"]); });
}

// Asked for anew after a broken reply it would be bought twice.
void MChess::buy(Id item, int count) { MNetwork::request({"Chess.buy", item, count}, {.insists = true}); }
