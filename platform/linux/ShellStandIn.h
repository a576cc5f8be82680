#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/JsonValue.h"

// Stands where the phone's shell would be: keeps what the game called, and answers from a table that
// tests and scripted runs fill. Calls of the shell come through Shell::receive. Main thread.
class ShellStandIn {
public:
    struct Call {
        std::string target;
        std::string method;
        JsonValue arguments;  // A list.
    };
    using Answer = std::function<JsonValue(const JsonValue& arguments)>;

    static void answer(const std::string& target, const std::string& method, Answer answer);
    // The last ones since the start or a reset: players run on the stand-in too.
    static constexpr std::size_t KeptCalls = 64;
    static const std::vector<Call>& calls();
    // Forgets calls and answers.
    static void reset();
};
