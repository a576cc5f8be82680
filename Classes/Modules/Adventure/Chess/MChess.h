#pragma once

#include <string>

#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"

// The dice boards: their bosses, and the light points won on them. Their pages aren't built yet.
class MChess : public Module, public MUpdateDependency {
public:
    static MChess* instance();

    using Id = const std::string&;

    static std::string nameOfBg(Id board) { return instance()->m_boards[board]["bg_name"].asText(); }
    // The bonus for beating the boss within so many seconds, {"time", "remain", "award"}: the tightest limit
    // that was met, else the one missed by the least, whose "remain" is not above 0.
    static JsonValue awardOfExtra(Id board, int elapsed);
    void onUpdateFinished() override { m_boards.load(); }

    static int light() { return instance()->m_player["light"].asInt(); }
    static int defeatTimeOfBoss(Id board) { return mine(board)["boss_defeat_time"].asInt(); }
    static int hpOfBoss(Id board);
    static int hpMaxOfBoss(Id board);
    void updateData(const JsonValue& data) override;
    void onLogout() override { m_player = {}; }

    void showView(const JsonValue& parameters, View* owner) override;
    static void showChess(Id board, bool isFinished);

private:
    static const JsonValue& mine(Id board) { return instance()->m_player["chess_list"][board]; }

    Table m_boards{"json/chess.json"};
    JsonValue m_player;
};
