/*
 * Takes server data into the player's record and keeps the settings of each player of the device.
 * Data enters through updateData, which compares gold and level before and after the merge and
 * posts what has changed. Settings lie in one file with an object for each uid, so a write takes
 * out the player's object, changes it and puts it back.
 */
#include "Classes/Modules/PlayerData/MPlayerData.h"

#include "Classes/ModuleBase/MNetwork.h"
#include "Classes/Modules/PlayerData/VPlayerArrived.h"
#include "engine/Notifications.h"
#include "engine/core/Files.h"

MPlayerData* MPlayerData::instance() { return Session::manager<MPlayerData>(); }

std::string MPlayerData::UID() { return instance()->m_player.record["uid"].toText(); }

std::string MPlayerData::name() { return instance()->m_player.record["name"].asText(); }

int MPlayerData::level() { return instance()->m_player.record["level"].toInt(); }

int MPlayerData::gold() { return instance()->m_player.record["gold"].toInt(); }
int MPlayerData::coin() { return instance()->m_player.record["coin"].toInt(); }
int MPlayerData::fetter() { return instance()->m_player.record["fetter"].toInt(); }
int MPlayerData::friendship() { return instance()->m_player.record["friendship"].toInt(); }
int MPlayerData::farmPoint() { return instance()->m_player.record["farmpoint"].toInt(); }
int MPlayerData::guildPoint() { return instance()->m_player.record["guild_point"].toInt(); }

void MPlayerData::enterGame() {
    m_player.isInGame = true;
    // Remembered on the device so that setting() can find this player's values before the next
    // login; it needs a record that already holds the uid.
    Settings::device().set("uid", UID());
    Settings::device().flush();
}

void MPlayerData::init() {
    MNetwork::request({"Player.user_init"}, {.answered = [this](const JsonValue&) {
                          // Must come before the page is shown, which expects a player who is in
                          // the game.
                          enterGame();
                          showCheckInOrVcity();
                      }});
}

void MPlayerData::sync() {
    // The exchange sets the flag and tells its old value in one step: a second call finds true and
    // sends nothing until the request has ended.
    if (std::exchange(m_isSyncing, true)) return;
    MNetwork::request({"player.sleep_reload"}, {.ended = [this] { m_isSyncing = false; }});
}

// The city and the check-in page are not built yet: a page that says who is in the game takes their place.
void MPlayerData::showCheckInOrVcity() {
    if (const auto page = VPlayerArrived::create()) page->runSceneSurely();
}

void MPlayerData::updateData(const JsonValue& data) {
    // Taken before the merge, since gold() and level() read the record that it changes.
    const int oldGold = gold(), oldLevel = level();
    if (data["player"].isObject()) updateData(m_player.record, data["player"]);
    if (data["userlist"].isObject()) updateData(m_player.others, data["userlist"]);
    if (gold() != oldGold) Notifications::post("gold");
    // The first record is no rise.
    if (oldLevel != 0 && level() != oldLevel) Notifications::post("level_up");
}

void MPlayerData::onLogout() { m_player = {}; }

const JsonValue& MPlayerData::setting(std::string_view key) {
    std::string uid = UID();
    // Before the login what the last player set holds.
    if (uid.empty()) uid = Settings::device().getText("uid");
    return instance()->settings().get(uid)[key];
}

void MPlayerData::setSetting(std::string_view key, const JsonValue& value) {
    Settings& settings = instance()->settings();
    JsonValue mine = settings.get(UID());
    // An unchanged value ends here and spares the write to the file.
    if (mine[key] == value) return;
    mine.set(key, value);
    settings.set(UID(), std::move(mine));
    settings.flush();
}

bool MPlayerData::getBoolForKey(std::string_view key, bool otherwise) {
    const JsonValue& value = setting(key);
    // The type has to fit as well: a number stored under the key gives the fallback, not true or
    // false.
    return value.isBool() ? value.asBool() : otherwise;
}
void MPlayerData::setBoolForKey(std::string_view key, bool value) { setSetting(key, value); }

int MPlayerData::getIntegerForKey(std::string_view key, int otherwise) {
    const JsonValue& value = setting(key);
    return value.isInt() ? value.asInt() : otherwise;
}
void MPlayerData::setIntegerForKey(std::string_view key, int value) { setSetting(key, value); }

Settings& MPlayerData::settings() {
    if (!m_settings) m_settings.emplace(Files::writableDir() + "user_default.json");
    return *m_settings;
}

std::string MPlayerData::errorOfId(int id) {
    return instance()->m_errors[std::to_string(id)]["word"].asText();
}

void MPlayerData::loadErrorJson() { MUpdate::loadJsonFile("json/error.json", instance()->m_errors); }

JsonValue MPlayerData::getHintJson() { return instance()->m_hints; }

void MPlayerData::loadHintJson() { MUpdate::loadJsonFile("json/hint.json", instance()->m_hints); }

void MPlayerData::onUpdateFinished() { loadErrorJson(); }
