#pragma once

#include <string>
#include <vector>

#include "Classes/Battle/Rules/Kinds.h"
#include "Classes/Modules/Entry/GameServer/ResUpdater.h"

// The name of a battle's background, without folder and ending.
std::string backgroundOfBattle(Battle_Pattern kind, const JsonValue& launch);

// The figures, effects, voices and background that a battle will show, in all its waves and stories, and
// that the device lacks; each once.
std::vector<ResItem> missingForBattle(Battle_Pattern kind, const JsonValue& launch, const JsonValue& reply);

// The sound packs of these stages, where there is a server to fetch them from.
std::vector<ResItem> voicePacksOf(const std::vector<std::string>& stages);
