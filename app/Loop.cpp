/*
 * Runs the game frame by frame: waits or advances the clock, reads input, steps the director, and
 * then draws the stage or merely lists it. The clock may be real or made up, and nextStep hides
 * the difference from turn. m_last holds the real time of the last step and m_frame counts the
 * turns, which decides when to paint and to trim.
 */
#include "app/Loop.h"

#include <malloc.h>

#include <algorithm>
#include <chrono>
#include <ctime>
#include <thread>

#include "engine/Director.h"
#include "engine/Window.h"
#include "platform/Device.h"

namespace {

constexpr double LongestFrame = 0.25;  // What took longer was loading or sleeping, and isn't made up.
constexpr int FramesBetweenTrims = 240;

void sleep(double seconds) {
    if (seconds > 0) std::this_thread::sleep_for(std::chrono::duration<double>(seconds));
}

// Processor time of this thread, so sleeping and waiting don't count towards the slowest frame.
double workOfThisThread() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

}  // namespace

void Loop::pass(double seconds) {
    if (Clock::isMadeUp())
        Clock::advance(seconds);
    else
        sleep(seconds);
    m_last = Clock::steady();
}

double Loop::nextStep() {
    if (Clock::isMadeUp()) {
        // A made-up frame of 1 second moves the clock by 0.75 here and returns 0.25 to be stepped.
        const double whole = madeUpFrame(), seconds = std::min(whole, LongestFrame);
        Clock::advance(whole - seconds);
        return seconds;
    }
    // Sleeps for what is left of the frame: of 16 milliseconds with 10 already spent, 6.
    sleep(m_window.shortestFrame() - std::max(0.0, Clock::steady() - m_last));
    const double now = Clock::steady();
    const double seconds = std::clamp(now - m_last, 0.0, LongestFrame);
    m_last = now;
    return seconds;
}

bool Loop::turn() {
    const double seconds = nextStep();  // First: after a rest the input would be old.
    if (!m_window.readInput() || Device::isQuitting()) return false;
    const double begun = workOfThisThread();
    if (!begin(seconds)) return false;
    Director::instance().step(seconds);
    if (!Director::instance().isLooping())
        sleep(FrameLength);
    else if (m_paint == 0 || m_frame % m_paint != 0)
        m_window.listStage();  // Nobody looks.
    else
        m_window.drawStage();
#ifdef __GLIBC__  // Its heap keeps what pages have freed, unless it is asked.
    if (m_paint > 0 && m_frame % FramesBetweenTrims == 0) malloc_trim(0);
#endif
    // Counted after its uses above, so the first turn is frame 0 and is painted whenever m_paint
    // isn't 0.
    ++m_frame;
    m_slowestFrame = std::max(m_slowestFrame, workOfThisThread() - begun);
    return true;
}
