#pragma once

#include <memory>

#include "app/Loop.h"
#include "tools/driver/Span.h"

class Driver;
class Servers;
struct WorkbenchOptions;

// Also ends when the script is over, if there is one.
class ScriptedLoop : public Loop {
public:
    ScriptedLoop(const WorkbenchOptions& options, Window& window, const Servers& servers);
    ~ScriptedLoop() override;

    // For all that follows. It begins on a Wednesday at 10:30 in the server's zone, so that a run is the same
    // on any day.
    static void makeUpTime();

    // The process's status: not 0 when the script failed.
    int run();
    int status() const;

private:
    bool begin(double seconds) override;
    double madeUpFrame() override;
    void waitForWorkers();

    const Servers& m_servers;
    Span m_frames;
    std::unique_ptr<Driver> m_driver;
    bool m_isThere = true;  // The script.
    bool m_isKeptWaiting = false;
};
