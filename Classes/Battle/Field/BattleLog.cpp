/*
 * Writes a battle's data and course to text files, where opening a new log first closes the last.
 */
#include "Classes/Battle/Field/BattleLog.h"

#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "engine/core/Files.h"

namespace {

// When the path is refused, the stream is returned unopened: what is written to it is dropped, and
// the battle goes on without a log.
std::ofstream newLog(const std::string& name) {
    const auto path = Files::safePath(Files::writableDir(), name);
    return path ? std::ofstream(*path) : std::ofstream();
}

}  // namespace

void BattleLog::open(const BattleManager& battle) {
    close();
    const std::string level = battle.getLevelsName();
    const auto orLevel = [&](const char* name) { return *name ? name : level; };
    const auto heading = [&](const char* subject) { return "\t " + level + " " + subject + " 开始:\n"; };

    // A temporary stream, closed at the end of this statement; the other two stay open for the
    // battle.
    newLog(level + "_Team.txt") << heading("武将数据") << '\n' << battle.getBattleValue().write() << '\n';
    m_rounds = newLog(level + "_battle_round.txt");
    m_blows = newLog(orLevel(battle.kind().log.file) + "_battle.txt");
    recordBattle("UID = #" + MPlayerData::UID() + "# LevelsName = #" + orLevel(battle.kind().log.header) +
                 "#\n" + heading("战斗数据"));
    recordBattle(heading("回合记录"));
}

void BattleLog::close() {
    m_blows = {};
    m_rounds = {};
}
