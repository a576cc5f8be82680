#pragma once

#include "tools/server/Turn.h"

namespace standin {

// The "code_num" of a login: how many have entered the player's code, and how far each tier has come.
JsonValue invitationsOf(const Turn& turn);

}  // namespace standin
