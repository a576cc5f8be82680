/*
 * Looks up the texts of the game in three tables that load at two times. The built-in texts come
 * from loadLanguageJson(), while the server's texts and those of the tutorial follow in
 * onUpdateFinished(). A built-in text that isn't found falls back to its own source text.
 */
#include "Classes/Modules/Language/MLanguage.h"

#include "Classes/ModuleBase/Session.h"

MLanguage* MLanguage::instance() { return Session::manager<MLanguage>(); }

std::string MLanguage::getString(std::string_view text) {
    const auto& texts = instance()->m_texts;
    const auto entry = texts.find(text);
    return entry == texts.end() ? std::string(text) : entry->second;
}

std::string MLanguage::getString(std::string_view text, const std::vector<TextArgument>& arguments) {
    // The template is looked up before its places are filled, since the table knows it only with
    // the marks still in it.
    return formatText(getString(text), arguments);
}

std::string MLanguage::getStringServer(std::string_view key, std::string_view field) {
    return instance()->m_serverTexts[key][field].toText();
}

std::string MLanguage::getStringTutorial(std::string_view key) {
    return instance()->m_tutorialTexts[key]["name"].toText();
}

void MLanguage::loadLanguageJson() {
    JsonValue table;
    // When the file can't be loaded, the texts held so far remain, because clearing comes after
    // this.
    if (!MUpdate::loadNativeJsonFile("language.json", table)) return;
    auto& texts = instance()->m_texts;
    texts.clear();
    // An entry may be a list, of which the first text is shown.
    for (const auto& [text, shown] : table.members())
        texts.emplace(text, shown.isList() ? shown[0].asText() : shown.asText());
}

void MLanguage::onUpdateFinished() {
    MUpdate::loadJsonFile("json/language.json", m_serverTexts);
    MUpdate::loadJsonFile("json/guide_newbie.json", m_tutorialTexts);
}
