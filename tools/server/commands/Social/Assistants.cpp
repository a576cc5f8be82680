// The other players who lend their leader for a battle: the player's friends, the regulars, and a few
// passers-by of about the player's level, others each day.
#include "tools/server/Commands.h"
#include "tools/server/commands/Campaign/Stages.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/commands/Social/Social.h"
#include "tools/server/world/Others.h"

namespace standin {

namespace {

constexpr int Peers = 20, PassersBy = 3;

// Writes straight into the answer, under the uid, so somebody who is offered twice still has one
// entry. The introduction adds what the client needs to know of the player.
void offer(Turn& turn, const std::string& uid) {
    const int friendship = turn.state["friend"]["friend"][uid]["friend_lv"].asInt();
    turn.told.edit("friend").edit("assist").set(
        uid, JsonValue::object({{"isFriend", isFriendOf(turn, uid) ? 1 : 0}, {"friend_lv", friendship}}));
    others::introduce(turn, uid);
}

void listAssistants(Turn& turn) {
    for (const Other& other : others::all(turn))
        if (other.isRegular || isFriendOf(turn, other.uid)) offer(turn, other.uid);
    std::vector<Other> peers = others::nearLevel(turn, levelOf(turn), Peers);
    // Regulars have been offered above already, and nobody of a higher level than the player comes
    // as a passer-by.
    std::erase_if(peers, [&](const Other& peer) { return peer.isRegular || peer.level > levelOf(turn); });
    // The dice depend on the number of the day, so the same peers fall in the same order until the
    // next one. The first 3 are offered, or fewer if fewer are left.
    Dice("passers-by", calendar::Daily.numberAt()).shuffle(peers);
    for (int i = 0; i < PassersBy && i < std::ssize(peers); ++i) offer(turn, peers[i].uid);
}

const Commands commands = {{"Friend.assist_list", listAssistants}};

}  // namespace

// Empty without a uid, when no assistant was chosen. Of the other player's lineup the first entry
// is lent.
JsonValue assistantOf(const Turn& turn, const std::string& uid) {
    if (uid.empty()) return {};
    const Other other = others::of(turn, uid);
    const JsonValue info = JsonValue::object({{"name", other.name},
                                              {"level", other.level},
                                              {"atime", other.lastVisit()},
                                              {"sign", other.sign},
                                              {"isFriend", isFriendOf(turn, uid) ? 1 : 0}});
    return JsonValue::object(
        {{"fid", uid}, {"friend_info", info}, {"samurai", others::lineupOf(turn, other)[0]}});
}

// A friend's help is worth 10, a stranger's 5, and a battle without an assistant nothing.
int friendshipBy(const Turn& turn, const std::string& uid) {
    if (uid.empty()) return 0;
    return isFriendOf(turn, uid) ? 10 : 5;
}

}  // namespace standin
