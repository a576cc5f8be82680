#pragma once

#include <functional>

// Hands the results of any worker to the main thread, one a frame, in the order in which they were
// posted. It outlives every thread: what is posted while the process ends is kept and never run.
class MainQueue {
public:
    // Held by whoever works beside the main thread, until its result is posted: made-up time then
    // goes no faster than real time. Any thread.
    class Busy {
    public:
        Busy();
        Busy(const Busy&) : Busy() {}
        Busy& operator=(const Busy&) { return *this; }
        ~Busy();
    };

    // Any thread.
    static void post(std::function<void()> result);
    // The same, for what is heard while the game is stopped, too: it may be the word to go on.
    static void postForStopped(std::function<void()> news);

    // Main thread. Runs the oldest result; false when there was none.
    static bool runOne();
    static bool runOneForStopped();
    // Drops what waits, for the end of the game or of a test, but for news from outside.
    static void clear();

    // Is a result waiting, or will one still come?
    static bool isBusy();
    // Until all who work have their result here, but for so many who are known to take longer. False when
    // the time ran out first.
    static bool waitForResult(double seconds, int slowOnes = 0);
};
