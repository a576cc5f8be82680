#pragma once

#include <functional>
#include <memory>

#include "app/Options.h"

class Driver;
class Servers;

// Turns the stage frame by frame, in real or made-up time, until the window is closed or the script is over.
class Loop {
public:
    Loop(const Options& options, Window& window, const Servers& servers);
    ~Loop();

    // The process's status: not 0 when the script failed.
    int run();

private:
    void pass(double seconds);
    double nextStep();
    void waitForWorkers();

    const Options& m_options;
    Window& m_window;
    const Servers& m_servers;
    std::unique_ptr<Driver> m_driver;
    double m_last = 0;
    double m_slowestFrame = 0;  // Since a script last asked.
    bool m_isKeptWaiting = false;
};
