/*
 * Reads ladder entries and lineups from JSON into plain structs. A robot is taken wholly from its
 * entry, while a real player's details are replaced by what OtherPlayers and MFormation know, so
 * that data should be there before Rival::of is called.
 */
#include "Classes/Modules/Competition/Duels/Rival.h"

#include <algorithm>

#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"
#include "engine/core/Text.h"

// Robots have an empty uid; without the first test one would count as the player whenever the
// player's own UID was empty too.
bool Rival::isOwn() const { return !uid.empty() && uid == MPlayerData::UID(); }

Rival Rival::of(const JsonValue& entry) {
    Rival rival{.id = entry["id"].toText(),
                .name = onOneLine(entry["name"].textView()),
                .leader = entry["leader_card"].asText(),
                .level = entry["level"].toInt(),
                .leaderLevel = entry["level"].toInt(),
                .strength = entry["strength"].asInt(),
                .rank = entry["rank"].asInt(),
                .trueRank = entry["true_rank"].asInt()};
    // A robot leaves with its uid still empty, which is how other code tells it apart. Its single
    // level has served for both the player's and the leader's.
    if (entry["isrobot"].toBool()) return rival;

    const std::string& uid = rival.uid = rival.id;
    rival.name = OtherPlayers::nameOfUID(uid);
    rival.guild = guildNameOfPlayer(uid);
    rival.leader = OtherPlayers::leaderOfUID(uid);
    // A negative level, such as -1, becomes 0, here and for the leader.
    rival.level = std::max(OtherPlayers::levelOfUID(uid), 0);
    rival.leaderLevel = std::max(OtherPlayers::leaderLvOfUID(uid), 0);
    // The player's own strength is worked out from the current arena team, so it follows a change
    // of lineup that the entry may not show.
    rival.strength = rival.isOwn() ? MFormation::strengthOfFormation(MFormation::ArenaTeam)
                                   : OtherPlayers::arenaBPOfUID(uid);
    return rival;
}

std::vector<Rival> Rival::listOf(const JsonValue& entries) {
    std::vector<Rival> rivals;
    for (const JsonValue& entry : entries.items()) rivals.push_back(of(entry));
    // Entries of equal rank keep the order they came in.
    std::ranges::stable_sort(rivals, {}, &Rival::rank);
    return rivals;
}

RivalTeam RivalTeam::of(const JsonValue& team) {
    // Leaders count from 1 and slots from 0: leader 3 becomes slot 2, and 0 becomes -1, which
    // matches no slot.
    RivalTeam known{.leader = team["leader"].asInt() - 1};
    for (int slot = 0; slot < std::ssize(known.heroes); ++slot) {
        // Two steps: the lineup gives the key for a place, counted from 1, and that key finds the
        // hero under "samurai". If "1" holds "77", slot 0 is filled from samurai "77".
        const JsonValue& hero = team["samurai"][team["lineup"][std::to_string(slot + 1)].textView()];
        known.heroes[slot] = {hero["sid"].asText(), hero["level"].toInt()};
    }
    return known;
}

std::string guildNameOfPlayer(const std::string& uid) {
    return OtherPlayers::guildOfUID(uid).empty() ? "" : OtherPlayers::guildNameOfUID(uid);
}
