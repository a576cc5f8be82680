/*
 * Marks each top-level area of the state to be told whole, for both commands.
 */
#include "tools/server/Commands.h"

namespace {

void tellEverything(Turn& turn) {
    for (const auto& [area, part] : turn.state.members()) turn.tellWhole({area});
}

const Commands commands = {
    {"Player.user_init", tellEverything},
    {"player.sleep_reload", tellEverything},
};

}  // namespace
