#pragma once

#include <memory>

#include "Classes/ModuleBase/Session.h"
#include "app/Game.h"

class Window;

// The game while it is played: started in a window, and ended in good order.
class Running {
public:
    Running(std::unique_ptr<Window> window, const ClientSettings& settings);
    ~Running();

    Window& window() { return *m_window; }

private:
    struct Sound {
        ~Sound();
    };

    std::unique_ptr<Window> m_window;
    Sound m_sound;
    Session m_session;
    Game m_game;
};
