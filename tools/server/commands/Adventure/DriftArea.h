#pragma once

#include <string>
#include <vector>

#include "tools/server/Turn.h"

namespace standin {

// The player's exploration of one drift area, for the length of a command, whose reply tells it whole.
//
// A boss hides at the end of a sub-area until the player gets there or uses the eye; the last one only shows
// itself when the others are beaten, and its end is the end of the exploration.
class DriftArea {
public:
    using Id = const std::string&;

    // Fills in what the state lacks. Refuses an unknown area.
    DriftArea(Turn& turn, std::string area);
    // The same for the command's first argument; also refuses an area that the player may not enter.
    static DriftArea asked(Turn& turn);

    const std::string id;
    const JsonValue& row;
    std::vector<std::string> parts;

    std::string partAt(int place) const;  // Of the command; refuses one of another area.
    const JsonValue& rowOf(Id part) const { return m_turn.row("json/piaoliu_area.json", part); }
    const JsonValue& state() const { return m_turn.state["piaoliu"]["piaoliu_list"][id]; }
    const JsonValue& stateOf(Id part) const { return state()["area"][part]; }
    JsonValue& edit(std::string_view member) { return m_turn.edit({"piaoliu", "piaoliu_list", id, member}); }
    JsonValue& edit(Id part, std::string_view member) { return edit("area").edit(part).edit(member); }

    int stepsLeft(Id part) const;  // To the flag.
    bool isHeldUp(Id part) const;  // By a chest, a game, the boss or an award.
    void advance(Id part, int steps);
    void complete(Id part);

    int bossIn(Id part) const;  // The index of a living one, or -1.
    int hiddenBoss() const;     // The next that may show itself, or -1.
    std::string lairOf(int boss) const;
    JsonValue& editBoss(int boss) { return edit("boss").editItem(boss); }
    bool areBossesBeaten() const;

    void reset();  // Seals, fever and the count of passes stay.

private:
    void lay();

    Turn& m_turn;
};

}  // namespace standin
