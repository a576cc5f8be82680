/*
 * Reads and writes the settings of one player inside a file that holds an object for each uid.
 * Getters and setters go through owner() and file(), so a change of owner takes effect at the next
 * call.
 */
#include "Classes/ModuleBase/PlayerSettings.h"

#include "Classes/ModuleBase/Session.h"
#include "engine/core/Files.h"

PlayerSettings* PlayerSettings::instance() { return Session::manager<PlayerSettings>(); }

std::string PlayerSettings::owner() {
    const std::string& uid = instance()->m_owner;
    return uid.empty() ? Settings::device().getText("uid") : uid;
}

Settings& PlayerSettings::file() {
    std::optional<Settings>& file = instance()->m_file;
    if (!file) file.emplace(Files::writableDir() + "user_default.json");
    return *file;
}

void PlayerSettings::setSetting(std::string_view key, const JsonValue& value) {
    // Setting the same value again costs no write.
    if (setting(key) == value) return;
    // A copy of the player's whole object is changed and put back, which leaves the other settings
    // and players as they were.
    JsonValue mine = file().get(owner());
    mine.set(key, value);
    file().set(owner(), std::move(mine));
    file().flush();
}

bool PlayerSettings::getBoolForKey(std::string_view key, bool otherwise) {
    // A value of another type counts as missing: a stored text "1" gives `otherwise` here and in
    // getIntegerForKey().
    const JsonValue& value = setting(key);
    return value.isBool() ? value.asBool() : otherwise;
}

int PlayerSettings::getIntegerForKey(std::string_view key, int otherwise) {
    const JsonValue& value = setting(key);
    return value.isInt() ? value.asInt32() : otherwise;  // Moments are among them.
}

float PlayerSettings::getFloatForKey(std::string_view key, float otherwise) {
    const JsonValue& value = setting(key);
    return value.isNumber() ? static_cast<float>(value.toDouble()) : otherwise;
}

std::string PlayerSettings::getStringForKey(std::string_view key, const std::string& otherwise) {
    const JsonValue& value = setting(key);
    return value.isText() ? value.asText() : otherwise;
}
