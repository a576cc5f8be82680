// The days on which the player has come.
#include "tools/server/Commands.h"

namespace {

void countDay(Turn& turn) {
    if (!calendar::Daily.at(Turn::now(), -1).contains(turn.lastCommand()))
        turn.edit({"player", "continue_login"}) = 0;
    turn.add({"player", "continue_login"}, 1);
    turn.add({"player", "accumulate_login"}, 1);
}

const Routine days(Routine::NewDay, countDay);

}  // namespace
