#pragma once

#include <string>

// Reports to the trackers that live in the phone's shell.
struct Analytics {
    static inline std::string newPlayerToken;  // From the settings.

    static void playerCreated(const std::string& uid, const std::string& server, const std::string& name);
};
