#pragma once

#include <string>
#include <string_view>

// Base64 as in RFC 4648. Decoding ends at the first character that does not belong to it, a line break
// included.
std::string base64_encode(std::string_view bytes);
std::string base64_decode(std::string_view text);

// The same with "-" in place of "+", for texts that the chat kit carries.
std::string base65_encode(std::string_view bytes);
std::string base65_decode(std::string_view text);
