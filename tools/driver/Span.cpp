/*
 * Reads text such as "0.05..0.3" into two bounds; a single number serves as both, and unreadable
 * text counts as 0 and is refused.
 */
#include "tools/driver/Span.h"

#include <cstdlib>

std::optional<Span> Span::read(const std::string& text) {
    const std::size_t dots = text.find("..");
    const double least = std::strtod(text.substr(0, dots).c_str(), nullptr);
    const double most = dots == text.npos ? least : std::strtod(text.c_str() + dots + 2, nullptr);
    return least > 0 && most >= least ? std::optional<Span>({least, most}) : std::nullopt;
}
