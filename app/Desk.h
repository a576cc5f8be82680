#pragma once

#include <functional>
#include <optional>
#include <string>

#include "Classes/ModuleBase/ClientSettings.h"
#include "app/DataFolder.h"

struct Options;
class Window;

// The game at a desk: in a window, with sound, and without a phone's shell around it.
class Desk {
public:
    // Sees to files and memory, before anything else.
    explicit Desk(const Options& options);
    // False when another client uses the data folder; the player has read so.
    bool isOpen() const { return m_isOpen; }

    // The folder of what came with the program.
    static std::string resources();
    // None, after a line in the log, when there is no such file or it is broken.
    std::optional<ClientSettings> settings() const;

    // The game stands while `turn` runs, which gives the process's status.
    int play(const ClientSettings& settings, const std::function<int(Window&)>& turn) const;

private:
    DataFolder m_folder;
    bool m_isOpen = false;
    const Options& m_options;
};
