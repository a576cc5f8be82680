/*
 * Holds the shared tables and looks values up by key. load() reads the configuration, switches and
 * errors together, while the hints need their own call of loadHintJson(); the getters load nothing
 * themselves.
 */
#include "Classes/Modules/Player/PlayerData/GameTerms.h"

#include "Classes/ModuleBase/Session.h"

GameTerms* GameTerms::instance() { return Session::manager<GameTerms>(); }

void GameTerms::load() {
    instance()->m_config.load();
    instance()->m_switches.load();
    loadErrorJson();
}

const JsonValue& GameTerms::valueOfConfig(std::string_view key) { return instance()->m_config[key]; }

std::string GameTerms::stem(const char* name) { return instance()->m_switches[name]["string"].asText(); }

// The table's keys are text, so error 7 is sought as "7".
std::string GameTerms::errorOfId(int id) { return instance()->m_errors[std::to_string(id)]["word"].asText(); }

void GameTerms::loadErrorJson() { Table::loadJsonFile("json/error.json", instance()->m_errors); }

JsonValue GameTerms::getHintJson() { return instance()->m_hints; }

void GameTerms::loadHintJson() { Table::loadJsonFile("json/hint.json", instance()->m_hints); }
