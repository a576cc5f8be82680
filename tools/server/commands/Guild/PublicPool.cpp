/*
 * Moves up to 50 points at a time from the guild's pool to the player, and refuses when none are
 * left.
 */
#include "tools/server/Commands.h"

namespace {

constexpr int Share = 50;

const Commands commands = {
    {"Clan.get_clan_bp",
     [](Turn& turn) {
         const int taken = Turn::bounded(turn.state["clan"]["bp_pool"], Share);
         turn.require(taken > 0, "公会战力池不足");
         turn.add({"clan", "bp_pool"}, -taken);
         turn.give("bp", taken);
     }},
};

}  // namespace
