/*
 * Leaves the ciphering to a Java class: every method here ends in run, which passes data, key and
 * vector as byte arrays, in this order. An answer that is no text counts as failure and becomes
 * nullopt.
 */
#include "platform/BodyCipher.h"

#include "platform/java/Java.h"

namespace {

std::optional<std::string> run(const char* method, std::string_view data, std::string_view key,
                               std::string_view iv) {
    const JsonValue result =
        Java::call("com/zozereror/game/HCCryptor", method, "([B[B[B)[B", {data, key, iv});
    return result.isText() ? std::optional(result.asText()) : std::nullopt;
}

}  // namespace

std::optional<std::string> BodyCipher::encrypt(std::string_view data, std::string_view key,
                                               std::string_view iv) {
    return run("encrypt", data, key, iv);
}

bool BodyCipher::encryptInto(std::string& result, std::string_view head, std::string_view data,
                             std::string_view key, std::string_view iv) {
    // Both parts make one message, `head` first, under a single padding. On failure `result` stays
    // as it was.
    const auto cipher = encrypt(std::string(head).append(data), key, iv);
    if (cipher) result += *cipher;
    return cipher.has_value();
}

std::optional<std::string> BodyCipher::decrypt(std::string_view data, std::string_view key,
                                               std::string_view iv) {
    return run("decrypt", data, key, iv);
}
