#pragma once

#include <optional>
#include <string>

#include "Classes/ModuleBase/Module.h"
#include "Classes/Modules/GameServer/MUpdate.h"
#include "engine/core/Settings.h"

// The player as the server knows them, the other players that replies speak of, and what each player of
// this device has set.
class MPlayerData : public Module, public MUpdateDependency {
public:
    static MPlayerData* instance();

    static std::string UID();  // Empty before the login.
    static std::string name();
    static int level();
    static int gold();
    static int coin();
    static int fetter();
    static int friendship();
    static int farmPoint();
    static int guildPoint();

    // True from the moment the player's record has come until the logout.
    bool isInGame() const { return m_player.isInGame; }
    void enterGame();
    // Asks for the player's record; the first page of the game follows.
    void init();
    // The same after an absence. Once at a time.
    void sync();

    // Posts "gold" and "level_up" when these have changed.
    void updateData(const JsonValue& data) override;
    using Module::updateData;
    void onLogout() override;

    // Settings of the player, kept in one file for all players of the device.
    static bool getBoolForKey(std::string_view key, bool otherwise);
    static void setBoolForKey(std::string_view key, bool value);
    static int getIntegerForKey(std::string_view key, int otherwise);
    static void setIntegerForKey(std::string_view key, int value);

    // What the server's error id says to the player; empty when the table has no word for it.
    static std::string errorOfId(int id);
    static void loadErrorJson();
    // What to read while an update comes: {"hint_01": {"hint": "…"}, …}.
    static JsonValue getHintJson();
    static void loadHintJson();
    void onUpdateFinished() override;

private:
    struct Player {
        JsonValue record;
        JsonValue others;  // By their uid.
        bool isInGame = false;
    };

    Settings& settings();
    static const JsonValue& setting(std::string_view key);
    static void setSetting(std::string_view key, const JsonValue& value);

    void showCheckInOrVcity();

    Player m_player;
    bool m_isSyncing = false;
    JsonValue m_errors;
    JsonValue m_hints;
    std::optional<Settings> m_settings;  // Read at the first use.
};
