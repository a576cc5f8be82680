#pragma once

#include <string>

// The kit that carries the chat. Linux has none, so its stand-in only knows whether it was started.
struct ChatKit {
    static void start(const std::string& appKey, const std::string& packageName);
    static void stop();
    static bool isRunning();
};
