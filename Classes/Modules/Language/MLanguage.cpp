#include "Classes/Modules/Language/MLanguage.h"

#include "Classes/ModuleBase/Session.h"

MLanguage* MLanguage::instance() { return Session::manager<MLanguage>(); }

std::string MLanguage::getString(std::string_view text) {
    const JsonValue& entry = instance()->m_texts[text];
    if (entry.isNull()) return std::string(text);
    return entry.isList() ? entry[0].asText() : entry.asText();
}

std::string MLanguage::getString(std::string_view text, const std::vector<TextArgument>& arguments) {
    return formatText(getString(text), arguments);
}

std::string MLanguage::getStringServer(std::string_view key, std::string_view field) {
    return instance()->m_serverTexts[key][field].toText();
}

std::string MLanguage::getStringTutorial(std::string_view key) {
    return instance()->m_tutorialTexts[key]["name"].toText();
}

void MLanguage::loadLanguageJson() { MUpdate::loadNativeJsonFile("language.json", instance()->m_texts); }

void MLanguage::onUpdateFinished() {
    MUpdate::loadJsonFile("json/language.json", m_serverTexts);
    MUpdate::loadJsonFile("json/guide_newbie.json", m_tutorialTexts);
}
