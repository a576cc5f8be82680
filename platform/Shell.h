#pragma once

#include <functional>
#include <initializer_list>
#include <string>

#include "engine/core/JsonValue.h"

// The phone's shell around the game: channel, shop, sharing and analytics kits live there.
class Shell {
public:
    using Handler = std::function<void(const JsonValue& arguments)>;

    // `target` is a class of the shell, or an object that an earlier call gave back. A method that the
    // shell lacks is skipped and answers null. Main thread.
    static JsonValue call(const std::string& target, const std::string& method,
                          std::initializer_list<JsonValue> arguments = {});

    // What to do when the shell calls the game by this name; `arguments` is a list. Main thread.
    static void handle(const std::string& name, Handler handler);
    // For the shell, from any thread. The handler runs on the main thread, in a later frame, also while the
    // game is stopped.
    static void receive(const std::string& name, JsonValue arguments);
};
