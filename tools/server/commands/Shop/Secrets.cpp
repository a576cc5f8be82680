/*
 * Makes random secrets and keyed signatures in lowercase hexadecimal: fresh signs an empty text
 * with 16 random bytes as the key and keeps 32 of the signature's 64 digits.
 */
#include "tools/server/commands/Shop/Secrets.h"

#include <openssl/hmac.h>

#include "engine/core/Random.h"
#include "engine/core/Text.h"

std::string secrets::fresh() { return signatureOf(secureRandomBytes(16).value(), "").substr(0, 32); }

std::string secrets::signatureOf(std::string_view key, std::string_view text) {
    unsigned char digest[32];
    HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()),
         reinterpret_cast<const unsigned char*>(text.data()), text.size(), digest, nullptr);
    std::string digits;
    for (const int byte : digest) digits += formatPrintf("%02x", {byte});
    return digits;
}
