/*
 * Joins the window's comings and goings to the game before that starts, and stops requests and
 * closes the stage while the members still exist.
 */
#include "app/Running.h"

#include "engine/Audio.h"
#include "engine/Director.h"
#include "engine/Window.h"
#include "engine/work/Http.h"

// Runs after the game and session are gone, but before the window.
Running::Sound::~Sound() { Audio::close(); }

Running::Running(std::unique_ptr<Window> window, const ClientSettings& settings)
    : m_window(std::move(window)), m_game(settings) {
    m_window->onBackground = [this](double leftAt) { m_game.toBackground(leftAt); };
    m_window->onForeground = [this] { m_game.toForeground(); };
    m_game.start();
}

Running::~Running() {
    Http::stop();
    Director::instance().close();
}
