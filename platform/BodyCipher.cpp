/*
 * Enciphers and deciphers message bodies with OpenSSL's EVP functions. Both public methods end in
 * run and differ only in the direction they give it; run checks the sizes, makes a context for
 * this one call and cuts the output to what was written. Nothing is kept between calls, so each
 * starts afresh from its key and vector.
 */
#include "platform/BodyCipher.h"

#include <openssl/evp.h>

#include <memory>

#include "engine/core/Log.h"

namespace {

// EVP_CipherInit_ex takes these very numbers as its last argument, so they can't be renumbered.
enum Direction { Decrypt = 0, Encrypt = 1 };

const unsigned char* bytes(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}

std::optional<std::string> run(Direction direction, std::string_view data, std::string_view key,
                               std::string_view iv) {
    // OpenSSL gets bare pointers and reads 16 bytes from each, whatever the views hold.
    if (key.size() != 16 || iv.size() != 16) {
        logError("body cipher: key and vector have %zu and %zu bytes, not 16", key.size(), iv.size());
        return std::nullopt;
    }
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                  EVP_CIPHER_CTX_free);
    std::string result(data.size() + 16, '\0');  // Padding adds up to one block.
    auto* const out = reinterpret_cast<unsigned char*>(result.data());
    int size = 0, rest = 0;
    if (!EVP_CipherInit_ex(context.get(), EVP_aes_128_cbc(), nullptr, bytes(key), bytes(iv), direction) ||
        !EVP_CipherUpdate(context.get(), out, &size, bytes(data), static_cast<int>(data.size())) ||
        !EVP_CipherFinal_ex(context.get(), out + size, &rest)) {
        logWarning("body cipher: %zu bytes cannot be %s", data.size(),
                   direction == Encrypt ? "enciphered" : "deciphered");
        return std::nullopt;
    }
    // 20 bytes encipher to 32: 16 from the update, 16 from the final step. 16 bytes also give 32,
    // the second block being all padding.
    result.resize(size + rest);
    return result;
}

}  // namespace

std::optional<std::string> BodyCipher::encrypt(std::string_view data, std::string_view key,
                                               std::string_view iv) {
    return run(Encrypt, data, key, iv);
}

std::optional<std::string> BodyCipher::decrypt(std::string_view data, std::string_view key,
                                               std::string_view iv) {
    return run(Decrypt, data, key, iv);
}
