#include "engine/core/Clock.h"

#include <atomic>
#include <chrono>

namespace {

std::atomic<bool> madeUp = false;
std::atomic<double> madeUpNow = 0;
std::atomic<double> madeUpSteady = 0;

template <class SystemClock>
double secondsOf() {
    return std::chrono::duration<double>(SystemClock::now().time_since_epoch()).count();
}

}  // namespace

double Clock::now() { return madeUp ? madeUpNow.load() : secondsOf<std::chrono::system_clock>(); }

double Clock::steady() { return madeUp ? madeUpSteady.load() : secondsOf<std::chrono::steady_clock>(); }

void Clock::takeOver() { takeOver(now()); }

void Clock::takeOver(double wallClock) {
    madeUpSteady = steady();
    madeUpNow = wallClock;
    madeUp = true;
}

void Clock::giveBack() { madeUp = false; }

bool Clock::isMadeUp() { return madeUp; }

void Clock::advance(double seconds) {
    if (!madeUp || seconds <= 0) return;
    madeUpNow += seconds;
    madeUpSteady += seconds;
}
