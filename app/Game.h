#pragma once

#include "Classes/ModuleBase/ClientSettings.h"

// The game from its icon on: sets the engine up, ties the rooms together, shows the logo, and sees to what
// has to be done when the player leaves for a while and comes back.
class Game {
public:
    // Needs the director, the window and the managers' session.
    explicit Game(const ClientSettings& settings);
    ~Game();

    void start();
    void toBackground(double leftAt);  // By the steady clock: it may hear of that late.
    void toForeground();

    // Of what was shipped, and of what the game stores: there files are looked up first. Before all else.
    static void setFolders(const std::string& resources, const std::string& data);

private:
    void addEdges();
    void wipeOldDownloads();

    bool m_isAway = false;  // Until the player is back; the shell may let the stage go on before.
    long m_leftAt = 0;      // Server time; only with a player in the game.
};
