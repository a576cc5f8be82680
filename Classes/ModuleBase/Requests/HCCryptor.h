#pragma once

#include <optional>
#include <string>
#include <string_view>

// The frame around everything that the game and its servers say to each other: a random vector, then,
// enciphered, a header with length and checksum, and the text. Replies may compress it. Any thread.
class HCCryptor {
public:
    // 16 bytes, the same as the servers'.
    explicit HCCryptor(std::string key) : m_key(std::move(key)) {}

    // None, after a line in the log, without randomness or with a wrong key.
    std::optional<std::string> encryptStringData(std::string_view text) const;
    // What can't be read, also because it came without the cipher, is returned as it is.
    std::string decryptDataToString(std::string body) const;

    // Of zlib or gzip data. None when it is broken, cut off or larger than any reply.
    static std::optional<std::string> uncompressZippedData(std::string_view data);

private:
    std::string m_key;
};
