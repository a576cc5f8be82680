/*
 * Enciphers and deciphers with AES-128 in CBC mode through OpenSSL. The public methods share run,
 * which appends its output to a string; encrypt and decrypt start from an empty one, while
 * encryptInto keeps what the caller's string holds already.
 */
#include "platform/BodyCipher.h"

#include <openssl/evp.h>

#include <memory>

#include "engine/core/Log.h"

namespace {

// The values are those that EVP_CipherInit_ex expects as its last argument.
enum Direction { Decrypt = 0, Encrypt = 1 };

const unsigned char* bytes(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}

bool run(Direction direction, std::string& result, std::string_view head, std::string_view data,
         std::string_view key, std::string_view iv) {
    if (key.size() != 16 || iv.size() != 16) {
        logError("body cipher: key and vector have %zu and %zu bytes, not 16", key.size(), iv.size());
        return false;
    }
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                  EVP_CIPHER_CTX_free);
    std::size_t end = result.size();
    // Twenty bytes to encipher make room for 36. The update writes one whole block of 16, the
    // final step the padded rest as another 16, and the string is cut to 32 at the end.
    result.resize(end + head.size() + data.size() + 16);  // Padding adds up to one block.
    const auto out = [&] { return reinterpret_cast<unsigned char*>(result.data()) + end; };
    int size = 0;
    bool isGood =
        EVP_CipherInit_ex(context.get(), EVP_aes_128_cbc(), nullptr, bytes(key), bytes(iv), direction);
    // Both parts go through one cipher stream, so the output is that of head and data joined,
    // without a copy to join them.
    for (const std::string_view part : {head, data}) {
        isGood = isGood &&
                 EVP_CipherUpdate(context.get(), out(), &size, bytes(part), static_cast<int>(part.size()));
        end += size;
    }
    // Writes the last, padded block. When deciphering it checks the padding instead, which is
    // where a wrong key or damaged data mostly shows.
    isGood = isGood && EVP_CipherFinal_ex(context.get(), out(), &size);
    if (!isGood) {
        logWarning("body cipher: %zu bytes cannot be %s", data.size(),
                   direction == Encrypt ? "enciphered" : "deciphered");
        return false;
    }
    result.resize(end + size);
    return true;
}

}  // namespace

std::optional<std::string> BodyCipher::encrypt(std::string_view data, std::string_view key,
                                               std::string_view iv) {
    std::string result;
    return run(Encrypt, result, {}, data, key, iv) ? std::optional(std::move(result)) : std::nullopt;
}

bool BodyCipher::encryptInto(std::string& result, std::string_view head, std::string_view data,
                             std::string_view key, std::string_view iv) {
    return run(Encrypt, result, head, data, key, iv);
}

std::optional<std::string> BodyCipher::decrypt(std::string_view data, std::string_view key,
                                               std::string_view iv) {
    std::string result;
    return run(Decrypt, result, {}, data, key, iv) ? std::optional(std::move(result)) : std::nullopt;
}
