/*
 * Makes and checks secrets as lower-case hexadecimal text with OpenSSL, sharing no state between
 * calls: 16 random bytes give 32 digits, an HMAC or a password hash 64.
 */
#include "tools/server/Secrets.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>

#include "engine/core/Random.h"

namespace standin {

namespace {

// The high half of a byte goes first: 0x3A becomes "3a".
std::string inHex(const auto& bytes) {
    std::string text;
    for (const unsigned char byte : bytes)
        for (const int digit : {byte >> 4, byte & 15}) text += "0123456789abcdef"[digit];
    return text;
}

const unsigned char* bytesOf(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}

}  // namespace

// Without chance the request fails: an empty secret would be anybody's.
std::string secrets::fresh() { return inHex(secureRandomBytes(16).value()); }

std::string secrets::signatureOf(std::string_view key, std::string_view text) {
    unsigned char digest[32];
    HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()), bytesOf(text), text.size(), digest, nullptr);
    return inHex(digest);
}

// A signature under a fixed key, so a change to signatureOf() changes stored digests too.
std::string secrets::digestOf(std::string_view secret) { return signatureOf("digest", secret); }

std::string secrets::hashOfPassword(std::string_view password, std::string_view salt) {
    unsigned char hash[32];
    // The result depends on salt and rounds: other values no longer match stored hashes.
    PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()), bytesOf(salt),
                      static_cast<int>(salt.size()), 100'000, EVP_sha256(), sizeof hash, hash);
    return inHex(hash);
}

// CRYPTO_memcmp reads equally many bytes from both, so the lengths must agree first.
bool secrets::areSame(std::string_view a, std::string_view b) {
    return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0;
}

}  // namespace standin
