#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/ModuleBase/WayBack.h"
#include "Classes/Modules/Adventure/Chess/ChessEvent.h"

struct BattleKind;

// The dice boards. Each period has some of them: a path of cells with events, and a boss at its end. What is
// won there are light points, which earn two timed awards and are the currency of a store.
// "chess_id" is a board's key in requests and parameters, but the period's id in the tables.
class MChess : public Module, public MUpdateDependency {
public:
    using Id = const std::string&;
    static constexpr const char* RemoteDie = "item_1070";

    static MChess* instance();
    static const BattleKind RobberFight, BossFight;
    void onUpdateFinished() override;

    // --- The period
    bool isAvailable() override { return !chessKey().empty(); }
    static const JsonValue& chessDate();  // The window that is open, or null.
    static std::string chessKey() { return chessDate()["chess_id"].toText(); }
    static std::vector<std::string> boards();  // By level.

    // --- A board
    static std::string nameOfChess(Id board) { return row(board)["chess_name"].asText(); }
    static std::string iconOfChess(Id board) { return picture(row(board)["chess_gate_icon"].asText()); }
    static std::string imageOfChess(Id board) { return picture(row(board)["backimage"].asText()); }
    static std::string nameOfBg(Id board) { return row(board)["bg_name"].asText(); }
    static std::string pathOfBg(Id board) { return "download/background/" + nameOfBg(board) + ".png"; }
    static int levelOfChess(Id board) { return row(board)["chess_level"].asInt(); }
    static int costOfRun(Id board) { return row(board)["run_cost"].asInt(); }
    static int SPCostOfBoss(Id board) { return row(board)["boss_cost"].asInt(); }
    static std::vector<chess::Cell> pathsOfChess(Id board);

    // --- The player on it
    static int postionOfChess(Id board);  // From 0 to the boss's cell.
    static bool isExploring(Id board) { return mine(board)["step"].asInt() > 0; }
    static ChessEvent eventOfChess(Id board, int cell);
    static std::vector<int> buffsOfChess(Id board);                              // Their cells, in order.
    static const JsonValue& robberOf(Id board) { return mine(board)["enemy"]; }  // Null until asked for.

    static bool isThereBoss(Id board) { return mine(board)["boss"].asInt() == 1; }
    static std::string bossOfChess(Id board);  // A monster.
    static std::int64_t hpOfBoss(Id board);
    static std::int64_t hpMaxOfBoss(Id board);
    static int defeatTimeOfBoss(Id board) { return mine(board)["boss_defeat_time"].asInt(); }
    static const JsonValue& awardsOfBoss(Id board) { return mine(board)["chess_boss_reward"]; }
    static JsonValue awardOfExtra(Id board, int elapsed);  // See chess::quickTier().
    static JsonValue awardOfExtra(Id board);               // If it fell now.

    // --- Light points
    static Amount light() { return player().record["light"].asAmount(); }
    static Amount lightAll() { return player().record["light_all"].asAmount(); }  // Gathered in this period.
    struct LightAward {
        enum Status { Expired = -1, Running, Earned, Taken };
        Element award;
        Amount condition = 0;
        int remain = 0;
        int status = Expired;
    };
    static LightAward lightAward(int number);  // 1 or 2.
    // How far the light gathered has come on a bar whose end is the second award; the first lies at `mark`.
    static float shareOfLight(float mark);

    struct Good {
        Element item;
        Amount cost = 0;
        int remain = 0;
    };
    static const JsonValue& timeOfStore();
    static std::vector<Good> goods();

    // What a board's counters show. It outlasts a robber's battle, so that they can count on from there.
    struct Counts {
        Amount light = 0, coin = 0, exp = 0, expOfUpgrade = 0;
        int level = 0, bp = 0;
        Amount friendship = 0;
        static Counts ofPlayer();
    };
    static std::optional<Counts>& countsBeforeRobber(Id board) { return player().beforeRobber[board]; }

    void updateData(const JsonValue& data) override;
    void onLogout() override { m_player = {}; }

    // --- Requests. When the period has turned all but buy() lead to the ship instead.
    struct Roll {
        int face = 0;
        JsonValue reward;
    };
    static void roll(Id board, int point, ForView<Roll> rolled);  // A point above 0 takes a remote die.
    static void shopping(Id board, ForView<JsonValue> opened);
    static void getRobber(Id board, ForView<> known);
    static void surrender(Id board, ForView<> done);
    static void takeAward(int number, ForView<JsonValue> taken);
    static void buy(Id item, int count);

    // --- Pages
    void openPage(const JsonValue& parameters, View* owner) override;  // "chess" is chosen.
    static void showChess(Id board, bool isFinished);
    static void showStore(const WayBack& back = {});  // Without one to the boards.
    static void showRule();

private:
    struct Player {
        JsonValue record;
        std::optional<std::string> period;  // For which the record was fetched; empty between two.
        bool isInDoubt = false;             // After a refusal: the next page fetches it anew.
        std::map<std::string, std::optional<Counts>> beforeRobber;
    };

    static Player& player() { return instance()->m_player; }
    static const JsonValue& row(Id board) { return instance()->m_boards[board]; }
    static const JsonValue& mine(Id board) { return player().record["chess_list"][board]; }
    static std::string picture(Id name) { return "download/images/chess/" + name + ".png"; }
    static const JsonValue& limitRow();
    static bool isCurrent() { return player().period == chessKey(); }
    static void withData(std::function<void()> then);
    static void ask(JsonValue command, std::function<void(const JsonValue& data)> answered);

    Table m_boards{"json/chess.json"};
    Table m_periods{"json/chess_open.json"};
    Table m_events{"json/chess_event.json"};
    Table m_limits{"json/chess_limit.json"};
    Table m_stores{"json/chess_shop.json"};
    Player m_player;
};
