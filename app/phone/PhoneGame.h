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
    // False when the game has ended, and the app may.
    bool drawFrame() { return m_loop->turn(); }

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
