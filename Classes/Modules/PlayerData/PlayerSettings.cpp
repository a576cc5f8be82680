/*
 * Keeps settings per player in one local file, as one object under each uid. Reads pass through
 * setting(), on which the typed getters build; writes pass through setSetting, which saves at
 * once. Both find the owner with ownerOfSettings, so they agree on whose object is meant.
 */
#include "Classes/Modules/PlayerData/MPlayerData.h"
#include "engine/core/Files.h"

namespace {

// Before the login the settings are those of the last player.
std::string ownerOfSettings() {
    const std::string uid = MPlayerData::UID();
    return uid.empty() ? Settings::device().getText("uid") : uid;
}

}  // namespace

Settings& MPlayerData::settings() {
    // Opened at the first use and kept from then on.
    if (!m_settings) m_settings.emplace(Files::writableDir() + "user_default.json");
    return *m_settings;
}

const JsonValue& MPlayerData::setting(std::string_view key) {
    return instance()->settings().get(ownerOfSettings())[key];
}

void MPlayerData::setSetting(std::string_view key, const JsonValue& value) {
    // An unchanged value ends here and costs no write to the file.
    if (setting(key) == value) return;
    Settings& settings = instance()->settings();
    // The change is made on a copy, which then replaces the player's whole object; the other keys
    // survive because they were copied too.
    JsonValue mine = settings.get(ownerOfSettings());
    mine.set(key, value);
    settings.set(ownerOfSettings(), std::move(mine));
    settings.flush();
}

// A value of another type counts as absent: a stored 1 is no bool and gives the fallback. The
// other getters follow the same rule for their types.
bool MPlayerData::getBoolForKey(std::string_view key, bool otherwise) {
    const JsonValue& value = setting(key);
    return value.isBool() ? value.asBool() : otherwise;
}

int MPlayerData::getIntegerForKey(std::string_view key, int otherwise) {
    const JsonValue& value = setting(key);
    return value.isInt() ? value.asInt() : otherwise;
}

float MPlayerData::getFloatForKey(std::string_view key, float otherwise) {
    const JsonValue& value = setting(key);
    return value.isNumber() ? static_cast<float>(value.toDouble()) : otherwise;
}

std::string MPlayerData::getStringForKey(std::string_view key, const std::string& otherwise) {
    const JsonValue& value = setting(key);
    return value.isText() ? value.asText() : otherwise;
}
