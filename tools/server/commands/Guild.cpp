/*
 * Answers a command that moves 20 bp from the guild's pool to the player, if it holds enough.
 */
#include "tools/server/Commands.h"

namespace {

const Commands commands = {
    {"Clan.get_clan_bp",
     [](Turn& turn) {
         turn.require(turn.state["clan"]["bp_pool"].asInt() >= 20, "公会战力池不足");
         turn.add({"clan", "bp_pool"}, -20);
         turn.give("bp", 20);
     }},
};

}  // namespace
