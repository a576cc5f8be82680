#include <algorithm>

#include "tools/server/Commands.h"

namespace {

const Commands commands = {
    {"Clan.get_clan_bp",
     [](Turn& turn) {
         const int taken = std::min(turn.state["clan"]["bp_pool"].asInt(), 20);
         turn.require(taken > 0, "公会战力池不足");
         turn.add({"clan", "bp_pool"}, -taken);
         turn.give("bp", taken);
     }},
};

}  // namespace
