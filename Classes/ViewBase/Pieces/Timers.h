#pragma once

#include <functional>
#include <string>

#include "Classes/ModuleBase/Time/Durations.h"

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

// Whenever the day has turned, once however many have passed.
constexpr long TurnOfDay = 5 * durations::hour;
void onNewDay(Node& page, std::function<void()> turned, long clock = TurnOfDay);

// For data that the server renews at a time which it names, as a store's goods. Once `due` has passed it asks
// at once; while the answers leave it in the past, again after 10, 20, 40… seconds, and never while a request
// or its prompt is still there. A `due` of 0 is none.
void askAgainWhenDue(Node& page, std::function<long()> due, std::function<void()> ask);
