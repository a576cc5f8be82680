#pragma once

#include "engine/core/Clock.h"

class Window;

// Turns the stage frame by frame, in real or made-up time, until the window is closed.
class Loop {
public:
    // Every so many frames one is painted; 0: only those that are asked for.
    Loop(Window& window, int paint) : m_window(window), m_paint(paint) {}
    virtual ~Loop() = default;

    // One frame. False once the window was closed or the game has ended.
    bool turn();

protected:
    // Before each frame; false ends the loop.
    virtual bool begin(double /*seconds*/) { return true; }
    // How long the next one takes in made-up time.
    virtual double madeUpFrame() { return FrameLength; }
    // Lets time go by while the stage rests.
    void pass(double seconds);

    static constexpr double FrameLength = 1.0 / 60;
    double m_slowestFrame = 0;  // Since it was last set to 0.

private:
    double nextStep();

    Window& m_window;
    int m_paint;
    double m_last = Clock::steady();
    long m_frame = 0;
};
