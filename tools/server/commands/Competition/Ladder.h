#pragma once

#include <functional>
#include <map>

#include "tools/server/world/Others.h"

namespace standin {

// The ranks of an arena: robots that grow stronger towards the top, and among them the other players, each
// where their level belongs. Everybody has a seat, which is their rank until they change places with the
// player; only those changes are stored, under "ladders" in `kept`. The player's "rank" and "log" stand in
// the area's part of the state.
class Ladder {
public:
    static constexpr int Ranks = 3001;  // A newcomer has the last.

    Ladder(Turn& turn, const char* area);

    int ownRank() const;
    // Refuses the player's own rank, and one that doesn't exist.
    Other rivalAt(int rank) const;
    // As the client's lists have it; players are introduced.
    JsonValue entryAt(int rank) const;
    JsonValue entries(int first, int count) const;
    // Five ranks to challenge. The last is never the player's own.
    std::vector<int> offers() const;

    // Logs a duel of the player's, with these further members; a winner from below takes the loser's rank.
    enum Role { Challenger = 1, Defender };
    void settle(Role role, int rivalRank, bool isWon, JsonValue line = {}, calendar::Time time = Turn::now());
    // Those from below who have challenged the player since the last command.
    static bool isChallenged(const Turn& turn, const char* area);
    void sufferChallenges(const std::function<JsonValue(const Other& rival)>& lineOf = nullptr);

private:
    int seatAt(int rank) const;

    Turn& m_turn;
    const char* m_area;
    std::map<int, Other> m_players;  // By seat.
};

// Whole records, the leader first, as {"lineup", "samurai", "leader"}.
JsonValue teamOfHeroes(const JsonValue& heroes);
// The same of one of the player's lineups.
JsonValue ownTeamOf(const Turn& turn, int team);
// Appends the line, and forgets the oldest beyond twenty.
void addToLog(JsonValue& log, const JsonValue& line);

}  // namespace standin
