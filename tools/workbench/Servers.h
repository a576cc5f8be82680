#pragma once

#include <memory>
#include <string>

#include "Classes/ModuleBase/ClientSettings.h"

namespace standin {
class Server;
}
struct WorkbenchOptions;

// The servers that this run plays on: those of the settings file, or one of its own where that names none.
class Servers {
public:
    Servers();
    ~Servers();

    // False, after a line in the log, when its own server can't start or be as it was asked to.
    bool open(const ClientSettings& settings, const WorkbenchOptions& options);
    // Into the game as a prepared player of its own server. False when there is no such player.
    bool enterAs(const std::string& player);
    // How many answers its own server holds back until their time has come.
    int heldAnswers() const;
    const ClientSettings& settings() const { return m_settings; }

private:
    ClientSettings m_settings;
    std::unique_ptr<standin::Server> m_own;
};
