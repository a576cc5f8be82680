#pragma once

#include <functional>
#include <source_location>
#include <string>

class Label;
class Node;

// What a page does as the server's time passes. All of these look at the clock and count no ticks, so they
// are right again at once after an absence or under a pushed page. They end with their node, and a second
// call for the same node takes the place of the first.

struct Countdown {
    long until = 0;                              // The server's time.
    std::function<std::string(long left)> text;  // Without it "01:02:03".
    std::function<void()> ended;                 // Once, at 0, and never inside the call.
};
void countDown(Label* label, Countdown countdown);
void stopCountdown(Label* label);  // For a cell that serves again without one.

// A list that only the server knows. `ask` runs now, and again, without a word to the player: when the day
// has turned, when the managers were out of date, and when the list's own time has come. `due` tells that
// time of what was asked for at `asked`, as when a store's goods change; 0 is none. What fails is tried
// again. A page may have several; the same line of code run again replaces its own.
using DueTime = std::function<long(long asked)>;
void keepAsking(Node& page, std::function<void()> ask, DueTime due = nullptr,
                std::source_location line = std::source_location::current());
// What doesn't change while it is shown: only until it has come.
void askUntilAnswered(Node& page, std::function<void()> ask,
                      std::source_location line = std::source_location::current());
// For a page that has asked already.
void askAgain(Node& page, std::function<void()> ask, DueTime due = nullptr,
              std::source_location line = std::source_location::current());
