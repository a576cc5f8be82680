/*
 * Looks up texts in three tables: the built-in ones by their source text, the server's by key and
 * field, the guide's by key. A text with arguments is looked up first and filled afterwards, so
 * the placeholders that count are those of the text found. loadLanguageJson fills the built-in
 * table alone; onUpdateFinished reads the other two and makes up for the first if it is still
 * empty.
 */
#include "Classes/ModuleBase/Texts/MLanguage.h"

#include "Classes/ModuleBase/Above.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "engine/core/Log.h"

namespace {

// Lists, and objects of another kind than a hero, become empty rather than raw JSON; numbers and
// booleans are written as in JSON.
std::string stringOfValue(const JsonValue& value) {
    if (value.isObject()) return value["t"].asInt() == 1 ? Above::nameOfHero(value["v"].textView()) : "";
    if (value.isList()) return {};
    return value.isText() ? value.asText() : value.write();
}

}  // namespace

MLanguage* MLanguage::instance() { return Session::manager<MLanguage>(); }

std::string MLanguage::getString(std::string_view text) {
    const auto& texts = instance()->m_texts;
    const auto entry = texts.find(text);
    return entry == texts.end() ? std::string(text) : entry->second;
}

std::string MLanguage::getString(std::string_view text, const std::vector<TextArgument>& arguments) {
    return formatText(getString(text), arguments);
}

std::string MLanguage::getStringServer(std::string_view key, std::string_view field) {
    return instance()->m_serverTexts[key][field].toText();
}

std::string MLanguage::getStringTutorial(std::string_view key) {
    const JsonValue& text = instance()->m_tutorialTexts[key]["name"];
    if (text.isNull()) logOnce(LogLevel::Warning, "The guide has no text " + std::string(key));
    return text.toText();
}

std::string MLanguage::getStringTutorial(std::string_view key, const std::vector<TextArgument>& arguments) {
    return formatText(getStringTutorial(key), arguments);
}

// An unfit shape, such as a first item that is no text or a third item, gives an empty text.
std::string MLanguage::textOf(const JsonValue& message) {
    if (!message[0].isText()) return {};
    if (message.size() == 1) return getStringServer(message[0].textView());
    return message.size() == 2 && message[1].isList() ? getStringServer(message[0].textView(), message[1])
                                                      : "";
}

std::string MLanguage::generate(std::string_view text, const JsonValue& arguments) {
    std::vector<TextArgument> texts;
    for (const JsonValue& argument : arguments.items()) texts.emplace_back(stringOfValue(argument));
    return formatText(text, texts);
}

std::string MLanguage::weekDay(int day) {
    constexpr const char* Names[] = {"周日", "周一", "周二", "周三", "周四", "周五", "周六"};
    // Adding 7 brings negative days into range: -1 % 7 is -1, which becomes 6, Saturday.
    return getString(Names[(day % 7 + 7) % 7]);
}

void MLanguage::loadLanguageJson() {
    JsonValue table;
    if (!Table::loadNativeJsonFile("language.json", table)) return;
    auto& texts = instance()->m_texts;
    // Cleared after the file was read, so a failed read keeps the old texts.
    texts.clear();
    for (const auto& [text, shown] : table.members())
        texts.emplace(text, shown.isList() ? shown[0].asText() : shown.asText());
}

void MLanguage::onUpdateFinished() {
    // Not every way into the game passes the login's page.
    if (m_texts.empty()) loadLanguageJson();
    Table::loadJsonFile("json/language.json", m_serverTexts);
    Table::loadJsonFile("json/guide_newbie.json", m_tutorialTexts);
}
