#pragma once

#include <optional>
#include <string>
#include <vector>

#include "tools/server/Turn.h"
#include "tools/server/world/Dice.h"

namespace standin {

// One of the other players, at this moment. Nobody is stored: all follows from json/others.json, their number
// and the clock, and they rise in level from the day on which the player was made. What has become of one
// stands under "others" in `kept`, by uid: a "name", "level", "title" or "guild" there is taken instead.
struct Other {
    int number = 0;  // From 0 on; the seed of whatever is thrown for them.
    std::string uid, name, code, sign;
    std::string guild;  // Its id; empty: none.
    int level = 1;
    int zeal = 0;            // How much they play, 1 to 100.
    bool isRegular = false;  // One of the few who keep pace with the player, and are always at hand.

    // The latest time that they were in the game.
    calendar::Time lastVisit() const;
    // What they have gathered so far in a contest that runs for this span: the keenest end near `most`, and
    // many take no part.
    std::int64_t effort(std::string_view contest, calendar::Span span, std::int64_t most) const;
};

struct OtherGuild {
    std::string id, name;
};

// Something that another player did by themselves.
struct Act {
    calendar::Time time;
    Dice dice;  // For who it was, and how it went.
};

namespace others {

// By their numbers.
std::vector<Other> all(const Turn& turn);
// As they were when the player was made, and always will have been; a regular's level is how far they are
// ahead.
const std::vector<Other>& onFirstDay(const Turn& turn);
std::optional<Other> find(const Turn& turn, std::string_view uid);
// Refuses an unknown uid.
Other of(const Turn& turn, std::string_view uid);
// So many, the closest in level first.
std::vector<Other> nearLevel(const Turn& turn, int level, int count);

// A "name" under "guilds" in `kept`, by id, is taken instead of the table's.
std::vector<OtherGuild> guilds(const Turn& turn);
std::vector<Other> membersOf(const Turn& turn, std::string_view guild);
void moveToGuild(Turn& turn, std::string_view uid, std::string_view guild);

// The acts of this kind since the player's last command, in order: one in about so many seconds. After a long
// absence only the latest.
std::vector<Act> actsSinceLastCommand(const Turn& turn, std::string_view kind, calendar::Time every,
                                      int most = 20);

// --- What they have (OthersLineups.cpp)

// Up to five whole records of heroes, the leader first. "pieces" has what each wears, by slot.
JsonValue lineupOf(const Turn& turn, const Other& other);
int strengthOf(const Turn& turn, const Other& other);
// Whose lineup comes closest to this strength.
Other nearStrength(const Turn& turn, int strength);
std::string titleOf(const Turn& turn, const Other& other);  // An id of json/title.json, or empty.
std::string stageOf(const Turn& turn,
                    const Other& other);  // The furthest of the campaign that they have won.

// Their record of the client's "userlist".
JsonValue summaryOf(const Turn& turn, const Other& other);
// Puts that into the reply. The player's own uid is passed over, an unknown one refused.
void introduce(Turn& turn, std::string_view uid);

}  // namespace others

}  // namespace standin
