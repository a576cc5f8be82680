// The currencies that the client keeps with their rooms, not in the player's record.
#include "tools/server/Commands.h"

namespace standin {

namespace {

// Without a guild it is lost.
void giveGuildExp(Turn& turn, const JsonValue& amount) {
    if (!turn.state["player"]["clan"]["clan_id"].textView().empty())
        turn.add({"clan", "exp"}, amount.asInt64());
}

const Goods goods[] = {
    {"money", Purse{"spboss", "money", "货币不足"}},
    {"light", Purse{"chess", "light", "光点不足"}},
    {"arena_score", Purse{"arena", "score", "竞技场积分不足"}},
    {"prestige", Purse{"tower", "prestige", "所持威望不足"}},
    {"clan_exp", giveGuildExp},
};

}  // namespace

}  // namespace standin
