#pragma once

#include <memory>

#include "app/Loop.h"

class Driver;
class Servers;
struct WorkbenchOptions;

// Also ends when the script is over, if there is one.
class ScriptedLoop : public Loop {
public:
    ScriptedLoop(const WorkbenchOptions& options, Window& window, const Servers& servers);
    ~ScriptedLoop() override;

    // The process's status: not 0 when the script failed.
    int run();

private:
    bool begin(double seconds) override;
    void waitForWorkers();

    const WorkbenchOptions& m_options;
    const Servers& m_servers;
    std::unique_ptr<Driver> m_driver;
    bool m_isKeptWaiting = false;
};
