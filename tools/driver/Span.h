#pragma once

#include <optional>
#include <string>

// How long something may take that takes another time each time: "0.05..0.3", or "3" for always the same.
struct Span {
    double least = 0, most = 0;

    static std::optional<Span> read(const std::string& text);  // None unless both are above 0, and in order.
    double at(double share) const { return least + share * (most - least); }
};
