#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/JsonValue.h"

// What a command tells the servers beside itself: who sends it, from which device, when and as which one.
struct Envelope {
    std::string sessionId;
    std::string uid;
    std::string hotVersion;
    std::optional<int> serial;  // The login server gets none.
    JsonValue command;
    double time = 0;  // Seconds since 1970.

    // The signed text, before the cipher. The salt is shared with the servers and never sent.
    std::string write(std::string_view signatureSalt) const;
};
