#pragma once

#include "engine/core/JsonValue.h"

// Hands a picture of the screen to the phone's shell, to be shared.
struct MShare {
    static bool canShare();
    // {"type": "WeChat"}. False when sharing didn't start.
    static bool share(JsonValue parameters);
};
