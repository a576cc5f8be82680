#pragma once

#include "engine/core/JsonValue.h"

// What the game tells the channel's own classes in the phone's shell.
struct MChannel {
    // The server on which a player is being made: {"serverId": "1"}.
    static void setServer_tw(const JsonValue& server);
    // Who has entered the city: {"url", "serverId", "roleId", "roleName"}.
    static void setRole_tw(const JsonValue& role);

    static void loginOut();
    static void openFacebook();
    static void openTwitter();
};
