#pragma once

#include "engine/core/JsonValue.h"

class View;

// Ways out of shared widgets into rooms that these know nothing of. Each room opens its own when the game
// starts:
//     setDoor(Door::City, [](const JsonValue& to, View* from) { MCity::instance()->showView(to, from); return
//     true; });
enum class Door {
    HeroBag,       // {"from": "element", "eid": id}
    EquipBag,      // The same.
    DropSources,   // {"itemId": id, "from": …}; a widget over the running page.
    HeroDetail,    // {"id": id, "combination": …, "only_back": true}
    BossRequests,  // Of the super bosses; with an award's parameters, as are the next ones.
    MyBoss,
    DiceBoard,  // {"chess": id}
    MoneyTree,
    City,
    Drift,  // {"area": …, "subArea": …}
};

// False: the room is closed just now.
using Way = bool (*)(const JsonValue& to, View* from);

void setDoor(Door door, Way way);
// False when nothing opened: the room is closed, or isn't there yet, which is logged once.
bool openDoor(Door door, const JsonValue& to = nullptr, View* from = nullptr);
