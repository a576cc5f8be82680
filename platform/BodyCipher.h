#pragma once

#include <optional>
#include <string>
#include <string_view>

// The cipher of what the game and its servers say to each other: AES-128, CBC, PKCS#7 padding.
// Key and initialisation vector have 16 bytes. A failure is logged and gives nothing.
class BodyCipher {
public:
    static std::optional<std::string> encrypt(std::string_view data, std::string_view key,
                                              std::string_view iv);
    // Appends the cipher of `head` and `data` together, without a copy of either.
    static bool encryptInto(std::string& result, std::string_view head, std::string_view data,
                            std::string_view key, std::string_view iv);
    static std::optional<std::string> decrypt(std::string_view data, std::string_view key,
                                              std::string_view iv);
};
