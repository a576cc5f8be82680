/*
 * Turns the command line into an Options. words() lists what may be said, each entry with the
 * function that stores its value; read() walks the arguments against such a list, which a caller
 * may extend, and stops at the first that fails.
 */
#include "app/Options.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>

#include "engine/core/Log.h"

namespace {

void showHelp(std::FILE* out, const std::vector<CommandWord>& known) {
    std::fputs("Options:\n", out);
    for (const CommandWord& word : known)
        std::fprintf(out, "  %-14s %-9s %s\n", word.name, word.value ? word.value : "", word.help);
}

}  // namespace

// Where a player's programs keep their files.
std::string Options::ownData() {
    // Empty and relative paths are passed over, so each case falls through to the next.
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data == '/')
        return std::string(data) + "/heroes/";
    if (const char* home = std::getenv("HOME"); home && *home == '/')
        return std::string(home) + "/.local/share/heroes/";
    return std::filesystem::current_path().string() + "/";
}

std::vector<CommandWord> Options::words() {
    return {
        {"--size", "1280x720", "size of the window",
         [this](const char* value) {
             // Both numbers must be there and at least 1: "1280x720" passes, "1280" and "0x720"
             // don't.
             return std::sscanf(value, "%fx%f", &size.width, &size.height) == 2 && size.width >= 1 &&
                    size.height >= 1;
         }},
        {"--settings", "FILE", "another settings file",
         [this](const char* value) { return settings = value, true; }},
        {"--data", "DIR", "another folder for what the game stores",
         [this](const char* value) { return data = std::filesystem::absolute(value).string() + "/", true; }},
        {"--verbose", nullptr, "log more: each request, each step of a roam",
         [](const char*) { return setLogLevel(LogLevel::Debug), true; }},
    };
}

std::optional<int> Options::read(int count, char** words, const std::vector<CommandWord>& known) {
    for (int i = 1; i < count; ++i) {
        // Ends the reading at once with status 0; what stood before it has been applied.
        if (std::strcmp(words[i], "--help") == 0) return showHelp(stdout, known), 0;
        const auto found = std::ranges::find_if(
            known, [&](const CommandWord& word) { return std::strcmp(words[i], word.name) == 0; });
        const bool isKnown = found != known.end();
        // Takes the next argument too, even one that looks like an option. As the last word,
        // "--size" gets "" and is refused before its function runs.
        const char* value = isKnown && found->value && i + 1 < count ? words[++i] : "";
        if (isKnown && (!found->value || *value) && found->apply(value)) continue;
        std::fprintf(stderr, "Can't understand %s %s\n", words[i], value);
        showHelp(stderr, known);
        return 2;
    }
    return std::nullopt;
}
