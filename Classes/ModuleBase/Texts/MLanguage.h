#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "engine/core/Text.h"

// Every text that the player sees. The code writes each as its Chinese source text, under which the
// table of the built-in texts holds what to show.
class MLanguage : public Module, public MUpdateDependency {
public:
    static MLanguage* instance();

    // What the table lacks is shown as written.
    static std::string getString(std::string_view text);
    // getString("%1%年%2%月", {2015, 3})
    static std::string getString(std::string_view text, const std::vector<TextArgument>& arguments);
    // A text that the server names by its key; empty when there is none.
    static std::string getStringServer(std::string_view key, std::string_view field = "name");
    static std::string remarks1_Of_StringServer(std::string_view key) {
        return getStringServer(key, "remarks1");
    }
    static std::string detailOfArenaBoss() { return remarks1_Of_StringServer("ares"); }
    // The next two are templates so that a plain text is not taken for JSON.
    static std::string getStringServer(std::string_view key, const std::same_as<JsonValue> auto& arguments) {
        return generate(getStringServer(key), arguments);
    }
    // A message of the server: [key] or [key, [arguments]].
    static std::string getStringServer(const std::same_as<JsonValue> auto& message) {
        return textOf(message);
    }
    // What the guide character says.
    static std::string getStringTutorial(std::string_view key);
    static std::string getStringTutorial(std::string_view key, const std::vector<TextArgument>& arguments);

    // Fills "%1%", "%2%" … from a list of the server's, where {"t": 1, "v": id} stands for a hero's name.
    static std::string generate(std::string_view text, const JsonValue& arguments);
    static std::string weekDay(int day);  // 1 is Monday; 0 and 7 are Sunday.

    // The built-in texts; they are needed before any table is loaded.
    static void loadLanguageJson();
    void onUpdateFinished() override;

private:
    struct Hash {
        using is_transparent = void;
        std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
    };

    static std::string textOf(const JsonValue& message);

    // Asked for with every text that appears: no JsonValue, whose lookup takes four times as long.
    std::unordered_map<std::string, std::string, Hash, std::equal_to<>> m_texts;
    JsonValue m_serverTexts;
    JsonValue m_tutorialTexts;
};
