#pragma once

#include <string>
#include <string_view>

// For the services that stand beside the game. Both are written in hexadecimal digits.
namespace secrets {
std::string fresh();
std::string signatureOf(std::string_view key, std::string_view text);
}  // namespace secrets
