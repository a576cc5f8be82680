#pragma once

#include <array>
#include <string>

#include "Classes/Battle/Rules/Kinds.h"

// The picture that fills the screen before a great skill.
struct CutIn {
    enum class Kind {
        Ultimate,
        TeamSkill,
        Spirit,   // A leader's spirit casts its ultimate.
        Summons,  // A hero's own skill calls a spirit.
    };

    Kind kind = Kind::Ultimate;
    TeamType team = TeamType::Own;
    std::string skill;
    std::string hero;  // The caster's model; of a spirit its master's.
    int style = 0;
    int career = 0;
    std::string spirit;
    std::array<std::string, 3> heroes;  // Of a team skill, by position; empty where nobody stands.
};
