/*
 * Reads the options, opens the desk, checks the settings and then turns the loop; whatever fails
 * ends the program before the next step.
 */
#include <cstdio>

#include "app/Desk.h"
#include "app/Loop.h"
#include "app/Options.h"

int main(int count, char** words) {
    Options options;
    // Asks whether there is a status, not which: the 0 after --help ends the program too.
    if (const auto status = Options::read(count, words, options.words())) return *status;
    const Desk desk(options);
    if (!desk.isOpen()) return 1;
    const auto settings = desk.settings();
    if (!settings) return 1;
    if (settings->routerUrl.empty()) {
        std::fprintf(stderr, "No server to play on: name its router_url in %sclient.json\n",
                     options.data.c_str());
        return 1;
    }
    return desk.play(*settings, [&options](Window& window) {
        Loop loop(window, options.paint);
        while (loop.turn()) continue;
        return 0;
    });
}
