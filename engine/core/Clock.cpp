/*
 * Gives out wall time and steady time. The flag madeUp chooses between the system's clocks and two
 * stored values, which advance() moves together. The shift from set() is added in now() alone.
 */
#include "engine/core/Clock.h"

#include <time.h>

#include <atomic>

namespace {

std::atomic<bool> madeUp = false;
std::atomic<bool> held = false;
std::atomic<double> madeUpNow = 0;
std::atomic<double> madeUpSteady = 0;
std::atomic<double> setBy = 0;

double secondsOf(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

}  // namespace

double Clock::now() { return unset() + setBy; }

double Clock::steady() { return madeUp ? madeUpSteady.load() : secondsOf(CLOCK_BOOTTIME); }

void Clock::set(double seconds) { setBy = seconds; }

double Clock::unset() { return madeUp ? madeUpNow.load() : secondsOf(CLOCK_REALTIME); }

void Clock::takeOver() { takeOver(unset()); }

void Clock::takeOver(double wallClock) {
    // Read while madeUp still has its old value, so that steady time goes on without a jump;
    // afterwards steady() would only return the stored number.
    madeUpSteady = steady();
    madeUpNow = wallClock;
    madeUp = true;
}

void Clock::giveBack() { madeUp = false; }

bool Clock::isMadeUp() { return madeUp; }

void Clock::hold(bool isHeld) { held = isHeld; }

void Clock::advance(double seconds) {
    if (!madeUp || held || seconds <= 0) return;
    madeUpNow += seconds;
    madeUpSteady += seconds;
}
