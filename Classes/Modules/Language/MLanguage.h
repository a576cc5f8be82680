#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "Classes/ModuleBase/Module.h"
#include "Classes/Modules/GameServer/MUpdate.h"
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
    static std::string getStringTutorial(std::string_view key);

    // The built-in texts; they are needed before any table is loaded.
    static void loadLanguageJson();
    void onUpdateFinished() override;

private:
    struct Hash {
        using is_transparent = void;
        std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
    };

    // Asked for with every text that appears: no JsonValue, whose lookup takes four times as long.
    std::unordered_map<std::string, std::string, Hash, std::equal_to<>> m_texts;
    JsonValue m_serverTexts;
    JsonValue m_tutorialTexts;
};
