#pragma once

#include "engine/core/JsonValue.h"

// What the game tells the channel's own class in the phone's shell.
struct MChannel {
    // The server on which a player is being made: {"serverId": "1"}.
    static void setServer_tw(const JsonValue& server);
};
