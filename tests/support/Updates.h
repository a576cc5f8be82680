#pragma once

#include <chrono>
#include <thread>

#include "engine/core/FetchedFiles.h"
#include "engine/core/Files.h"
#include "engine/core/Settings.h"
#include "engine/work/MainQueue.h"
#include "tests/support/FileServer.h"
#include "tests/support/Game.h"
#include "tests/support/TempDir.h"

// The game with a writable folder of its own and a web server beside it.
class UpdatesTest : public GameTest {
protected:
    UpdatesTest() {
        Files::setWritableDir(dir.path());
        FetchedFiles::open(dir.path());
        Settings::device().open(dir / "settings.json");
        MainQueue::clear();
    }

    // Runs the stage, at most ten seconds of real time.
    void until(const std::function<bool()>& isReached) {
        const auto latest = std::chrono::steady_clock::now() + std::chrono::seconds(10);
        while (!isReached()) {
            ASSERT_LT(std::chrono::steady_clock::now(), latest);
            director.step(1. / 60);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
    void untilIdle() {
        until([] { return !MainQueue::isBusy(); });
    }

    TempDir dir;
    FileServer server;
};
