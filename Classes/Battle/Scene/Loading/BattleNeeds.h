#pragma once

#include <string>
#include <vector>

#include "Classes/Battle/BattleKind.h"
#include "Classes/Modules/Entry/GameServer/ResUpdater.h"

// The name of a battle's background, without folder and ending.
std::string backgroundOfBattle(const BattleLaunch& launch);

// The figures, effects, voices and background that a battle will show, in all its waves and stories, and
// that the device lacks; each once.
std::vector<ResItem> missingForBattle(const BattleLaunch& launch, const JsonValue& reply);

// The sound packs of these stages, where there is a server to fetch them from.
std::vector<ResItem> voicePacksOf(const std::vector<std::string>& stages);
