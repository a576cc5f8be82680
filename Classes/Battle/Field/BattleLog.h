#pragma once

#include <fstream>
#include <string>

class BattleManager;

// Three text files among the client's own that tell the latest wave of a level: its teams, each unit's
// values round by round, and every blow. For looking into a battle that the server disputes. A file that
// can't be opened loses its lines, and nothing else happens.
class BattleLog {
public:
    // Begins all three anew.
    void open(const BattleManager& battle);
    void close();

    // On the disk at once: the client may end in the midst of a battle.
    void recordBattle(const std::string& line) { m_blows << line << std::endl; }
    void recordBattleRound(const std::string& line) { m_rounds << line << std::endl; }

private:
    std::ofstream m_blows;
    std::ofstream m_rounds;
};
