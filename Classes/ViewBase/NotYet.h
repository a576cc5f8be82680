#pragma once

#include <functional>
#include <string>

// What the player sees in place of a page that isn't built.
enum class Instead {
    SamePage,  // For what would have opened over it.
    City,      // For what would have taken its place: the page that runs may be done with, as a battle is.
};

// Stands for a page of a room that isn't built: notYet("漂流") says so to the player and the log.
void notYet(const std::string& room, Instead instead = Instead::SamePage);

// For a way that the game takes by itself, as to the day's check-in: only the log hears that a page is
// missing.
void goUnasked(const std::function<void()>& go);
