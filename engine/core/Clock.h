#pragma once

// The one clock of the client: no room asks the system's. A test or a scripted run takes it over with
// made-up time, which then moves only by advance(). Reading is safe on any thread.
class Clock {
public:
    static double now();  // Seconds since 1970. Jumps when the device's clock is set.
    // Seconds since some moment. Never goes back, and goes on while the device sleeps.
    static double steady();

    // As if somebody had set the device's clock by so many seconds; 0 sets it right. Whoever keeps time
    // elsewhere, as a server within the process, asks unset().
    static void set(double seconds);
    static double unset();

    // The made-up time goes on from here; the wall clock starts anew where asked.
    static void takeOver();
    static void takeOver(double wallClock);
    static void giveBack();
    static bool isMadeUp();
    // The director calls this with every step; real time needs no help and takes no notice.
    static void advance(double seconds);
    // Made-up time stands still although the steps go on.
    static void hold(bool isHeld);
};
