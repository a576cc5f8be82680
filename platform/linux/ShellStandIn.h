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
    // Since the start or the last reset.
    static const std::vector<Call>& calls();
    // Forgets calls and answers.
    static void reset();
};
