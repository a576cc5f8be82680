#pragma once

#include <string_view>

#include "Classes/Battle/Rules/Teams.h"

namespace rules {

// The script answers effect by effect; this is the same answer unit by unit. Each side is an object of
// entries under keys such as "p3", and an entry is an object of effects.
struct SkillResponse {
    static SkillResponse of(const JsonValue& result, TeamType casterTeam, Teams& teams);

    JsonValue& side(TeamType team) { return team == TeamType::Own ? myTeam : monsterTeam; }

    JsonValue myTeam = JsonValue::object();
    JsonValue monsterTeam = JsonValue::object();
};

// Only a key's second character counts: "p10" is position 1, and so is what has no digit there.
int getValuePos(std::string_view key);

}  // namespace rules
