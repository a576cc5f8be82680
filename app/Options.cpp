#include "app/Options.h"

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <functional>

#include "engine/core/Log.h"

namespace {

struct Option {
    const char* name;
    const char* value;  // Null: it takes none.
    const char* help;
    bool (*apply)(Options& options, const char* value);
};

const Option All[] = {
    {"--offscreen", nullptr, "draw without a display",
     [](Options& o, const char*) { return o.window = Window::Kind::Offscreen, true; }},
    {"--no-graphics", nullptr, "draw nothing at all",
     [](Options& o, const char*) { return o.window = Window::Kind::None, true; }},
    {"--size", "1280x720", "size of the window",
     [](Options& o, const char* value) {
         return std::sscanf(value, "%fx%f", &o.size.width, &o.size.height) == 2 && o.size.width >= 1 &&
                o.size.height >= 1;
     }},
    {"--drive", "FILE", "play a script of steps, then end (docs/driver.md)",
     [](Options& o, const char* value) { return o.script = std::filesystem::absolute(value), true; }},
    {"--shots", "DIR", "with --drive: a picture of each page and dialog",
     [](Options& o, const char* value) { return o.shots = std::filesystem::absolute(value), true; }},
    {"--verbose", nullptr, "log more: each request, each step of a roam",
     [](Options&, const char*) { return setLogLevel(LogLevel::Debug), true; }},
    {"--fast", nullptr, "made-up time: as fast as the machine allows",
     [](Options& o, const char*) { return o.fast = true; }},
    {"--paint", "N", "with --offscreen --fast: paint every Nth frame all the same",
     [](Options& o, const char* value) { return (o.paint = std::atoi(value)) > 0; }},
    {"--player", "NAME", "enter at once as a prepared player: new or veteran",
     [](Options& o, const char* value) { return o.player = value, true; }},
    {"--at", "MOMENT", "set the clock of the client's own server: \"sat 20:00\", +8d",
     [](Options& o, const char* value) { return o.moment = value, true; }},
    {"--gallery", "PAGE", "show widgets in place of the game, page by page",
     [](Options& o, const char* value) { return o.gallery = value, true; }},
    {"--settings", "FILE", "another settings file",
     [](Options& o, const char* value) { return o.settings = value, true; }},
    {"--data", "DIR", "another folder for what the game stores",
     [](Options& o, const char* value) {
         return o.data = std::filesystem::absolute(value).string() + "/", true;
     }},
};

// Where a player's programs keep their files.
std::string defaultData() {
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data == '/')
        return std::string(data) + "/heroes/";
    if (const char* home = std::getenv("HOME"); home && *home == '/')
        return std::string(home) + "/.local/share/heroes/";
    return std::filesystem::current_path().string() + "/";
}

void showHelp(std::FILE* out) {
    std::fputs("Usage: ./run [options]\n", out);
    for (const Option& option : All)
        std::fprintf(out, "  %-14s %-9s %s\n", option.name, option.value ? option.value : "", option.help);
}

}  // namespace

std::optional<Options> Options::read(int count, char** words, int& status) {
    Options options;
    status = 2;
    for (int i = 1; i < count; ++i) {
        if (std::strcmp(words[i], "--help") == 0) {
            showHelp(stdout);
            status = 0;
            return std::nullopt;
        }
        const Option* found = nullptr;
        for (const Option& option : All)
            if (std::strcmp(words[i], option.name) == 0) found = &option;
        const char* value = found && found->value && i + 1 < count ? words[++i] : "";
        if (!found || (found->value && !*value) || !found->apply(options, value)) {
            std::fprintf(stderr, "Can't understand %s %s\n", words[i], value);
            showHelp(stderr);
            return std::nullopt;
        }
    }
    if (options.data.empty()) options.data = defaultData();
    return options;
}
