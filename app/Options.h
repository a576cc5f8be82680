#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/Geometry.h"
#include "engine/Window.h"

// A word that the command line may have.
struct CommandWord {
    const char* name;
    const char* value;  // Null: it takes none.
    const char* help;
    std::function<bool(const char* value)> apply;  // False when the value makes no sense.
};

// What the command line asks for.
struct Options {
    Window::Kind window = Window::Kind::Display;
    Size size{1280, 720};
    std::string settings;          // Another settings file.
    std::string data = ownData();  // The writable directory.
    int paint = 1;                 // Every so many frames one is painted; 0: only those that are asked for.

    std::vector<CommandWord> words();

    // The process's status, after a word on standard error, when `words` can't be understood or only help was
    // wanted; else none.
    static std::optional<int> read(int count, char** words, const std::vector<CommandWord>& known);

private:
    static std::string ownData();
};
