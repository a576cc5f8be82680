// The stay in the hot spring, and the points that it brings. The chat is a service of its own:
// ChatService.cpp.
#include <algorithm>

#include "Classes/Modules/Player/PlayerData/PointPool.h"
#include "engine/core/Text.h"
#include "tools/server/Commands.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/commands/Social/Social.h"
#include "tools/server/world/Others.h"

namespace standin {

namespace {

// Each row ties one pool's four names together: what give() is told, what poolOf() is asked for,
// the setting with the spring's interval, and the player's field that keeps how much of the day's
// allowance is used.
constexpr struct {
    const char *award, *member, *interval, *given;
} SpringPools[] = {{"energy", "energy", "all_003", "chat_energy_num"},
                   {"piaoliu_energy", "pl", "all_004", "chat_piaoliu_energy_num"}};

// Zero means that no stay is running; enter(), leave() and renewAllowance() all go by that.
calendar::Time stayBegan(const Turn& turn) { return Turn::timeOf(turn.state["player"]["chat_time"]); }

// Levels go in bands of ten: level 25 gives band 2 and the setting "re_21_30", while level 30 is
// still in it. From level 131 on, the last band, "re_131_140", serves.
int allowanceOf(const Turn& turn) {
    const int band = std::min((levelOf(turn) - 1) / 10, 13);
    return configOf(turn, formatText("re_%1%_%2%", {band * 10 + 1, band * 10 + 10})).asInt();
}

void enter(Turn& turn) {
    requireGate(turn, "gn_chat");
    for (const std::string& uid : friendsOf(turn))
        if (others::find(turn, uid)) others::introduce(turn, uid);
    if (turn.state.has("clan")) turn.tellWhole({"clan"});
    // Entering again during a stay sends the friends and the clan anew but keeps the first start,
    // so the time already spent still counts.
    if (stayBegan(turn) != 0) return;
    for (const auto& pool : SpringPools) turn.give(pool.award, 0);
    turn.edit({"player", "chat_time"}) = Turn::now();
}

void leave(Turn& turn) {
    if (stayBegan(turn) == 0) return;
    for (const auto& kind : SpringPools) {
        const BathhouseStay stay{.start = stayBegan(turn),
                                 .startClock = calendar::dateOf(stayBegan(turn)).clock,
                                 .interval = configOf(turn, "re_double").asInt(),
                                 .allowance = allowanceOf(turn),
                                 .given = Turn::bounded(turn.state["player"][kind.given])};
        PointPool pool = poolOf(turn, kind.member);
        // This pool is a local copy, so the spring's interval holds for this reckoning only.
        pool.interval = configOf(turn, kind.interval).asInt();
        const auto [points, allowanceLeft] = stay.pointsOf(pool);
        // pointsOf() yields the pool's level after the stay, so just the difference is given: 60
        // after it with 45 held gives 15. A pool that holds more loses nothing.
        turn.give(kind.award, std::max(0, points - pool.points()));
        // Stored as what is used, not what is left: of 100 with 30 left, 70 is kept, and the next
        // stay starts from there.
        turn.edit({"player", kind.given}) = stay.allowance - allowanceLeft;
    }
    // Cleared after the loop, because the pass for each pool reads the start again.
    turn.edit({"player", "chat_time"}) = 0;
}

// A stay that runs knows of the new day by itself.
void renewAllowance(Turn& turn) {
    if (stayBegan(turn) != 0) return;
    for (const auto& pool : SpringPools) turn.edit({"player", pool.given}) = 0;
}

const Routine routines[] = {{Routine::NewDay, renewAllowance}};
const Commands commands = {{"player.chat_energy_set", enter}, {"player.chat_energy_leave", leave}};

}  // namespace

}  // namespace standin
