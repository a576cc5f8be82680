#pragma once

#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>

#include "Classes/Battle/BattleKind.h"
#include "tools/server/Turn.h"

namespace standin {

// What an area adds to the stand-in server. Each is a constant in the area's file of commands/, and is known
// from the start of the process on; docs/server.md shows them.

// Commands by their dotted names.
struct Commands {
    using Answer = std::function<void(Turn&)>;
    Commands(std::initializer_list<std::pair<const char*, Answer>> commands);
    static const Answer* find(std::string_view name);
};

// Where a currency lies in the state, and what is said when it is short.
struct Purse {
    const char *area, *member, *lack;
};

// A kind of award or price that is more than a number of the player's record: "item", "card", "exp".
// Both functions get the kind's member of the award. `take` refuses when the player has too little.
struct Goods {
    using Transfer = std::function<void(Turn&, const JsonValue& amount)>;
    Goods(const char* kind, Transfer giving, Transfer taking = nullptr);
    Goods(const char* kind, const Purse& purse);
    static const Goods* find(std::string_view kind);

    Transfer give, take;
};

// What happens without being asked for. The order among those of one moment is open.
struct Routine {
    enum Moment {
        Creation,  // Of a player, whose name and "leader_card" stand by then.
        NewDay,    // Before the first command of a day, however many have passed.
        BeforeCommand,
        AfterCommand,  // What follows from the changes, such as the values of a piece of equipment,
        Finally,       // and what follows from that: those of the hero who wears it.
    };
    Routine(Moment moment, void (*work)(Turn&));
    static void run(Moment moment, Turn& turn);
};

// What happens each time that a span of a timetable ends: a season is settled, an award is mailed. It is made
// up for before the player's next command, in the order of time. Meanwhile the clock stands at the span's
// last second, and "today", "this_week" and "this_month" in `kept` are still those of then.
struct Schedule {
    using Work = void (*)(Turn&, calendar::Span ended);
    // For what is dear to work out: the one that the player may have had a part in, and the latest.
    static constexpr int FirstAndLast = 2;

    Schedule(calendar::Timetable when, Work what, int most = 32);
    static void catchUp(Turn& turn);

    calendar::Timetable timetable;
    Work work;
    int mostMissed;  // So many are made up for: the first, and the latest.
};

// Whom the driver's `battle` step fights in a kind of battle: what its room would tell of them. A function
// may first put such a foe in the player's way; the client learns of that before it launches.
struct Foe {
    using Wanted = std::function<JsonValue(Turn&)>;
    Foe(const BattleKind& kind, Wanted wanted);
    Foe(const BattleKind& kind, const char* wanted);  // As JSON.
    static const Foe* find(int pattern);

    const BattleKind& kind;
    Wanted wanted;
};

}  // namespace standin
