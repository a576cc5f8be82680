#pragma once

#include <optional>
#include <string>

#include "engine/Geometry.h"
#include "engine/Window.h"

// What the command line asks for.
struct Options {
    Window::Kind window = Window::Kind::Display;
    Size size{1280, 720};
    std::string script;    // Steps for the driver.
    std::string settings;  // Another settings file.
    std::string data;      // Another writable directory.
    std::string gallery;   // A page to open in place of the game, for those who build it.
    std::string player;    // A prepared one, in place of the login.
    std::string moment;    // To which the clock of the client's own server is set.
    std::string shots;     // A folder for a picture of each view that the script meets.
    int paint = 0;         // In made-up time without a display, every so many frames one is painted.
    bool fast = false;     // Made-up time.

    // Else only the frames that a script saves.
    bool paintsAsItGoes() const {
        return window == Window::Kind::Display || (window == Window::Kind::Offscreen && (!fast || paint > 0));
    }

    // None, after a word on standard error, when it can't be understood or only help was wanted.
    static std::optional<Options> read(int count, char** words, int& status);
};
