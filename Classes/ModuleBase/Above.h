#pragma once

#include <string>
#include <string_view>

#include "engine/core/Bounds.h"

// What is needed down here of the features above, which nothing here may include. wireFeatures() hands it
// over at the start; until then each does nothing.
struct Above {
    static inline void (*showHome)(const std::string& sub) = [](const std::string&) {};
    static inline bool (*isHomeShown)() = [] { return false; };
    static inline std::string (*nameOfHero)(std::string_view id) = [](std::string_view) {
        return std::string();
    };
    static inline Amount (*coins)() = [] { return Amount{0}; };
    static inline void (*forgetPlayer)() = [] {};
};
