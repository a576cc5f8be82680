#pragma once

#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>

#include "tools/server/Turn.h"

// What an area adds to the stand-in server. Each is a constant in the area's file of commands/, and is known
// from the start of the process on; docs/requests.md shows one.

// Commands by their dotted names.
struct Commands {
    using Answer = std::function<void(Turn&)>;
    Commands(std::initializer_list<std::pair<const char*, Answer>> commands);
    static const Answer* find(std::string_view name);
};

// A kind of award or price that is more than a number of the player's record: "item", "card", "exp".
// Both functions get the kind's member of the award. `take` refuses when the player has too little.
struct Goods {
    using Transfer = void (*)(Turn&, const JsonValue& amount);
    Goods(const char* kind, Transfer giving, Transfer taking = nullptr);
    static const Goods* find(std::string_view kind);

    Transfer give, take;
};

// What happens without being asked for. The order among those of one moment is open.
struct Routine {
    enum Moment {
        Creation,       // Of a player, whose name and "leader_card" stand by then.
        BeforeCommand,  // Points grow back, a new day begins.
        AfterCommand,   // What follows from the changes, such as the values of a piece of equipment,
        Finally,        // and what follows from that: those of the hero who wears it.
    };
    Routine(Moment moment, void (*work)(Turn&));
    static void run(Moment moment, Turn& turn);
};
