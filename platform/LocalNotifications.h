#pragma once

#include <optional>
#include <string>
#include <vector>

// Notes that the phone shows while the game is away. Linux shows none: there they are only kept, so
// that tests and scripted runs see them.
class LocalNotifications {
public:
    enum class Kind { Stamina, Reward, Expedition, GuildWar };
    struct Note {
        Kind kind;
        int seconds;  // From the moment of scheduling.
        std::string text;
    };

    static void schedule(Note note);
    static void cancelAll();
    static const std::vector<Note>& scheduled();

    // The note through which the player opened the game, if any.
    static std::optional<Kind> openedFrom();
    // What the shell says at the start.
    static void setOpenedFrom(std::optional<Kind> kind);
};
