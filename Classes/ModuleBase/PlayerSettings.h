#pragma once

#include <optional>
#include <string>

#include "Classes/ModuleBase/Module.h"
#include "engine/core/Settings.h"

// What a player has set or already seen, kept in one file for all players of the device. Before the login the
// settings are those of the last player.
class PlayerSettings : public Module {
public:
    static void setOwner(std::string uid) { instance()->m_owner = std::move(uid); }

    static bool getBoolForKey(std::string_view key, bool otherwise = false);
    static int getIntegerForKey(std::string_view key, int otherwise = 0);
    static float getFloatForKey(std::string_view key, float otherwise = 0);
    static std::string getStringForKey(std::string_view key, const std::string& otherwise = {});
    static void setBoolForKey(std::string_view key, bool value) { setSetting(key, value); }
    static void setIntegerForKey(std::string_view key, int value) { setSetting(key, value); }
    static void setFloatForKey(std::string_view key, float value) { setSetting(key, double{value}); }
    static void setStringForKey(std::string_view key, const std::string& value) { setSetting(key, value); }

private:
    static PlayerSettings* instance();
    static std::string owner();
    static Settings& file();
    static const JsonValue& setting(std::string_view key) { return file().get(owner())[key]; }
    static void setSetting(std::string_view key, const JsonValue& value);

    std::string m_owner;
    std::optional<Settings> m_file;  // Read at the first use.
};
