/*
 * Reads, checks and writes the settings file. One table pairs each JSON name with the member it
 * fills, and reading and writing both walk it, so a new setting needs a row there to be loaded and
 * saved. makeSecrets() yields a key and salt of the lengths that read() demands.
 */
#include "Classes/ModuleBase/ClientSettings.h"

#include <algorithm>
#include <filesystem>

#include "engine/core/Files.h"
#include "engine/core/JsonValue.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"

namespace {

constexpr std::size_t KeyLength = 16;
constexpr std::size_t SaltLength = 9;

const struct {
    const char* name;
    std::string ClientSettings::*field;
} settingFields[] = {
    {"router_url", &ClientSettings::routerUrl},
    {"password_url", &ClientSettings::passwordUrl},
    {"chat_url", &ClientSettings::chatUrl},
    {"cipher_key", &ClientSettings::cipherKey},
    {"signature_salt", &ClientSettings::signatureSalt},
    {"channel_url", &ClientSettings::channelUrl},
    {"channel_file", &ClientSettings::channelFile},
    {"platform_url", &ClientSettings::platformUrl},
    {"platform_login_url", &ClientSettings::platformLoginUrl},
    {"platform_key", &ClientSettings::platformKey},
    {"support_address", &ClientSettings::supportAddress},
    {"new_player_token", &ClientSettings::newPlayerToken},
};

std::optional<std::string> randomLetters(std::size_t count) {
    auto letters = secureRandomBytes(static_cast<int>(count));
    // The cast to unsigned matters where char is signed: byte 200 gives 200 % 26 = 18, an 's', but
    // taken as -56 it would land outside the letters.
    if (letters)
        for (char& letter : *letters)
            letter = static_cast<char>('a' + static_cast<unsigned char>(letter) % 26);
    return letters;
}

}  // namespace

std::optional<ClientSettings> ClientSettings::read(const std::string& path) {
    ClientSettings settings;
    std::error_code ignored;
    if (!std::filesystem::exists(path, ignored)) return settings;
    const auto text = Files::read(std::filesystem::absolute(path, ignored).string());
    std::string error = "it can't be read";
    const JsonValue json = text ? JsonValue::parse(*text, &error) : JsonValue();
    if (!json.isObject()) {
        logError("Settings file %s: %s", path.c_str(), error.empty() ? "no JSON object" : error.c_str());
        return std::nullopt;
    }
    // A name that is absent leaves the member's default in place, such as that of channelFile.
    for (const auto& [name, field] : settingFields)
        if (json.has(name)) settings.*field = json[name].asText();
    // With neither router nor key, the lengths don't matter. Either one alone makes both secrets
    // necessary.
    if (settings.routerUrl.empty() && settings.cipherKey.empty()) return settings;
    const bool hasKey = settings.cipherKey.size() == KeyLength;
    if (hasKey && settings.signatureSalt.size() == SaltLength) return settings;
    // Names one setting at a time, the key first: a key of 16 and a salt of 8 characters report
    // signature_salt and 9.
    logError("Settings file %s: \"%s\" needs %zu characters", path.c_str(),
             hasKey ? "signature_salt" : "cipher_key", hasKey ? SaltLength : KeyLength);
    return std::nullopt;
}

bool ClientSettings::makeSecrets() {
    // Both are drawn before either is assigned, so a failure leaves the old pair whole.
    const auto key = randomLetters(KeyLength), salt = randomLetters(SaltLength);
    if (!key || !salt) return false;
    cipherKey = *key;
    signatureSalt = *salt;
    return true;
}

bool ClientSettings::write(const std::string& path) const {
    JsonValue json;
    for (const auto& [name, field] : settingFields) json.set(name, this->*field);
    return Files::writeSafely(path, json.write(true) + "\n", 0600);
}
