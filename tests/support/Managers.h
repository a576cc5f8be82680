/*
 * Gives each test wired managers, a temporary writable folder and settings stored in it. A test
 * sets the server's time with setNow(), which takes over the shared clock; the destructor gives it
 * back, so the next test starts with the real one.
 */
#pragma once

#include <gtest/gtest.h>

#include <filesystem>

#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Wiring/Wiring.h"
#include "engine/core/Clock.h"
#include "engine/core/Files.h"
#include "engine/core/Settings.h"
#include "tests/support/TempDir.h"

// Managers of their own for each test, with a writable folder and the server's clock in zone 8.
class ManagerTest : public testing::Test {
protected:
    ManagerTest() {
        wireFeatures();
        Files::setWritableDir(dir.path());
        Files::setPackageRoots({std::filesystem::absolute(RESOURCES)});
        Files::setSearchPaths({dir.path(), "general/download", "general"});
        Settings::device().open(dir / "settings.json");
        ServerClock::instance()->updateData(JsonValue::object({{"zone", 8}}));
    }
    ~ManagerTest() override { Clock::giveBack(); }

    // "2015-1-31 10:00:00"
    static long at(const std::string& serverTime) { return ServerClock::dateTimeToTime(serverTime); }
    static void setNow(const std::string& serverTime) {
        Clock::takeOver(static_cast<double>(at(serverTime)));
    }

    // Both exist before the constructor's body wires anything; the session goes first, while the
    // folder still stands.
    TempDir dir;
    Session session;
};
