/*
 * Reads a gate's level and text afresh from its config row; reaching the level exactly opens it.
 */
#include "Classes/Modules/PlayerData/Gates.h"

#include "Classes/Modules/PlayerData/MPlayerData.h"

int Gate::level() const { return MPlayerData::valueOfConfig(key)["detail"].asInt(); }

bool Gate::isOpen() const { return MPlayerData::level() >= level(); }

std::string Gate::prompt() const { return MPlayerData::valueOfConfig(key)["des"].asText(); }
