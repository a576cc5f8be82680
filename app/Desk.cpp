#include "app/Desk.h"

#include <malloc.h>

#include <cstdio>
#include <filesystem>

#include "app/Game.h"
#include "app/Options.h"
#include "app/Running.h"
#include "app/Sharing.h"
#include "app/Signals.h"
#include "engine/Audio.h"
#include "engine/Director.h"
#include "engine/Window.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/draw/Tile.h"

Desk::Desk(const Options& options) : m_options(options) {
    Tile::isPreparingAhead = options.paint > 0;
    if (options.paint > 0) {
        // Pixels and sounds come and go in large blocks. Left to itself the heap soon keeps those for good.
        mallopt(M_MMAP_THRESHOLD, 128 << 10);
        // Painting in software frees some megabytes after each frame, and wants them back in the next.
        mallopt(M_TRIM_THRESHOLD, 256 << 20);
        // It would wake a thread on every core for a few changed pixels; whole frames are done in time by
        // three.
        setenv("LP_NUM_THREADS", "3", 0);
    }
    Game::setFolders(resources(), options.data);
    endWhenTold();
    m_isOpen = m_folder.open(options);
}

std::string Desk::resources() {
    const auto here = std::filesystem::canonical("/proc/self/exe").parent_path();
    return (here / "../resources").lexically_normal().string();
}

std::optional<ClientSettings> Desk::settings() const {
    if (m_options.settings.empty()) return ClientSettings::read(Files::writableDir() + "client.json");
    if (std::filesystem::exists(m_options.settings)) return ClientSettings::read(m_options.settings);
    logError("There is no settings file %s", m_options.settings.c_str());
    return std::nullopt;
}

int Desk::play(const ClientSettings& settings, const std::function<int(Window&)>& turn) const {
    Director director;
    auto window = Window::open({.title = "Heroes", .size = m_options.size, .kind = m_options.window});
    if (!window) {
        std::fputs(
            "There is no display to open a window on. Without one: ./run --offscreen --drive steps.txt\n",
            stderr);
        return 1;
    }
    if (m_options.window == Window::Kind::Display) Audio::open();
    shareIntoFolder();
    sayWhatAPhoneWouldDo();
    Running running(std::move(window), settings);
    return turn(running.window());
}
