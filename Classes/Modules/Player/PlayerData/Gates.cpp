/*
 * Judges a gate afresh at each call from the configuration and the player's level, so neither a
 * rise nor a reloaded table needs a refresh here.
 */
#include "Classes/Modules/Player/PlayerData/Gates.h"

#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"

int Gate::level() const { return GameTerms::valueOfConfig(key)["detail"].asInt(); }

bool Gate::isOpen() const { return MPlayerData::level() >= level(); }

std::string Gate::prompt() const { return GameTerms::valueOfConfig(key)["des"].asText(); }
