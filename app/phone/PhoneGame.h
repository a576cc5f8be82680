#pragma once

#include <memory>
#include <string>

#include "app/Loop.h"
#include "app/Running.h"
#include "app/phone/AppWindow.h"
#include "engine/Director.h"

// The game inside an app. The shell owns the thread and turns the frames.
class PhoneGame {
public:
    struct Folders {
        std::string resources, data;  // Each ends in a separator.
    };

    PhoneGame(const ClientSettings& settings, Size pixels)
        : m_window(new AppWindow(pixels)), m_running(std::unique_ptr<Window>(m_window), settings) {}
    virtual ~PhoneGame() = default;

    AppWindow& window() { return *m_window; }
    // False when the game has ended, and the app may. While the stage rests it shows what it did: a phone may
    // keep that picture for its list of apps.
    bool drawFrame() {
        if (!m_loop->turn()) return false;
        if (!m_director.isLooping()) m_window->drawStage();
        return true;
    }

    // Null, after a line in the log, when the settings among the resources are missing or broken. Whoever
    // links the library defines it, as a program its main().
    static std::unique_ptr<PhoneGame> start(const Folders& folders, Size pixels);

private:
    Director m_director;
    AppWindow* m_window;
    Running m_running;

protected:
    std::unique_ptr<Loop> m_loop = std::make_unique<Loop>(*m_window, 1);
};
