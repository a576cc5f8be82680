/*
 * Adds the workbench's own words to those that Options knows and reads the command line with both.
 * Each handler stores its value in a field and returns whether it accepts it. How often to paint
 * depends on several words together, so it is settled after all have been read.
 */
#include "tools/workbench/WorkbenchOptions.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>

std::optional<int> WorkbenchOptions::read(int count, char** given) {
    // Kept apart from `paint`, since --paint may stand before the words that decide whether it
    // counts. 0 means that it wasn't given.
    int paintedAsked = 0;
    // A row holds the word, the name of its value or null if it takes none, the help text and the
    // handler. The handlers point to this object and to the local above, so the list mustn't
    // outlive this call.
    const std::vector<CommandWord> own = {
        {"--offscreen", nullptr, "draw without a display",
         [this](const char*) { return window = Window::Kind::Offscreen, true; }},
        {"--no-graphics", nullptr, "draw nothing at all",
         [this](const char*) { return window = Window::Kind::None, true; }},
        {"--drive", "FILE", "play a script of steps, then end (docs/driver.md)",
         [this](const char* value) { return script = std::filesystem::absolute(value), true; }},
        {"--shots", "DIR", "with --drive: a picture of each page and dialog",
         [this](const char* value) { return shots = std::filesystem::absolute(value), true; }},
        {"--fast", nullptr, "made-up time: as fast as the machine allows",
         [this](const char*) { return fast = true; }},
        {"--frames", "LEAST..MOST", "with --fast: so many seconds for each frame, as on a slow phone",
         [this](const char* value) { return frames = Span::read(value).value_or(Span{}), frames.least > 0; }},
        {"--late", "LEAST..MOST", "the client's own server takes so many seconds for each answer",
         [this](const char* value) {
             // Both --late and --server end up in the same list, in the order given: "--late 1..2"
             // as the words late and 1..2, "--server less" as the single word less.
             return manners.push_back({"late", value}), true;
         }},
        {"--server", "WORD", "it answers in another way from the start: reworded, less or more",
         [this](const char* value) { return manners.push_back({value}), true; }},
        {"--paint", "N", "with --offscreen --fast: paint every Nth frame all the same",
         [&](const char* value) { return (paintedAsked = std::atoi(value)) > 0; }},
        {"--proof", nullptr, "with --drive: what was painted in parts has to look as if painted whole",
         [this](const char*) { return proof = true; }},
        {"--player", "NAME", "enter at once as a prepared player: new or veteran",
         [this](const char* value) { return player = value, true; }},
        {"--at", "MOMENT", "set the clock of the client's own server: \"sat 20:00\", +8d",
         [this](const char* value) { return moment = value, true; }},
        {"--gallery", "PAGE", "show widgets in place of the game, page by page",
         [this](const char* value) { return gallery = value, true; }},
    };
    std::vector<CommandWord> known = words();
    known.insert(known.end(), own.begin(), own.end());
    // Has to come before the choice of `paint`, which needs the window, the speed and the proof.
    // Offscreen and fast, --paint 10 paints each tenth frame, and without --paint none is asked
    // for. At natural speed or with --proof the value is at least 1. With a display, `paint` keeps
    // the value it had.
    const auto status = Options::read(count, given, known);
    // A display shows each frame; without one somebody has to want them.
    if (window == Window::Kind::None)
        paint = 0;
    else if (window == Window::Kind::Offscreen)
        paint = fast && !proof ? paintedAsked : std::max(1, paintedAsked);
    return status;
}
