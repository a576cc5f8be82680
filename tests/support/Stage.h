#pragma once

#include <gtest/gtest.h>

#include <filesystem>

#include <vector>

#include "engine/Director.h"
#include "engine/core/Clock.h"
#include "engine/core/Files.h"

// A stage of its own for each test, with made-up time and no graphics.
class StageTest : public testing::Test {
protected:
    StageTest() {
        Files::setPackageRoots({std::filesystem::absolute(RESOURCES)});
        Files::setSearchPaths(
            {"general/download/images", "general/download", "general/images", "general", "jp", "40", ""});
    }
    ~StageTest() override { Clock::giveBack(); }
    void pass(double seconds, int framesPerSecond = 60) {
        const int frames = static_cast<int>(std::lround(seconds * framesPerSecond));
        for (int i = 0; i < frames; ++i) director.step(1.0 / framesPerSecond);
    }
    void touch(FingerEvent::Kind kind, Vec2 place, int finger = 1) {
        if (!Clock::isMadeUp()) Clock::takeOver();  // Between two taps pass the stage's seconds.
        director.touches().dispatch({{kind, finger, place}});
    }
    void tap(Vec2 place) {
        touch(FingerEvent::Kind::Began, place);
        touch(FingerEvent::Kind::Ended, place);
    }

    std::string take() { return std::exchange(log, ""); }

    std::string log;  // What happened, in words; outlives the stage, which may still write to it.
    Director director;
};
