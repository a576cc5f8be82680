/*
 * Keeps one function for each door, set by setDoor() and called by openDoor(). A door without one
 * logs a warning once and returns false, just as a closed room does.
 */
#include "Classes/ViewBase/Doors.h"

#include <array>
#include <string>

#include "engine/core/Log.h"

namespace {

struct Room {
    const char* name;
    Way way = nullptr;
};

Room& roomOf(Door door) {
    // The order must follow enum Door, whose value is the index: Door::City is 8 and finds "city".
    static std::array rooms{Room{"hero bag"},    Room{"equipment bag"}, Room{"drop sources"},
                            Room{"hero detail"}, Room{"boss requests"}, Room{"my super boss"},
                            Room{"dice board"},  Room{"money tree"},    Room{"city"},
                            Room{"drift"}};
    return rooms.at(static_cast<std::size_t>(door));
}

}  // namespace

void setDoor(Door door, Way way) { roomOf(door).way = way; }

bool openDoor(Door door, const JsonValue& to, View* from) {
    const Room& room = roomOf(door);
    if (room.way) return room.way(to, from);
    logOnce(LogLevel::Warning, std::string("No way leads to the ") + room.name);
    return false;
}
