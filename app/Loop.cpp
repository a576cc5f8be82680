#include "app/Loop.h"

#include <malloc.h>

#include <algorithm>
#include <chrono>
#include <ctime>
#include <thread>
#include <utility>

#include "app/Servers.h"
#include "engine/Director.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/work/MainQueue.h"
#include "platform/Browser.h"
#include "platform/Device.h"
#include "tools/driver/Driver.h"

namespace {

constexpr double FrameLength = 1.0 / 60;
constexpr double LongestFrame = 0.25;  // What took longer was loading or sleeping, and isn't made up.
constexpr double LongestWork = 5, Glance = 0.002;
constexpr int FramesBetweenTrims = 240;

void sleep(double seconds) {
    if (seconds > 0) std::this_thread::sleep_for(std::chrono::duration<double>(seconds));
}

double workOfThisThread() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

}  // namespace

Loop::Loop(const Options& options, Window& window, const Servers& servers)
    : m_options(options), m_window(window), m_servers(servers) {
    if (options.script.empty()) return;
    m_driver = std::make_unique<Driver>(Driver::Client{
        .savePicture =
            [&window](const std::string& file) {
                const Image picture = window.picture();
                if (picture.width > 0 && picture.savePng(file)) logInfo("Saved %s", file.c_str());
            },
        .toBackground =
            [&window] {
                if (window.onBackground) window.onBackground();
            },
        .toForeground =
            [&window] {
                if (window.onForeground) window.onForeground();
            },
        .pass = [this](double seconds) { pass(seconds); },
        .waitForWorkers = [this] { waitForWorkers(); },
    });
    Driver::addStep("slowest", [this](Driver&, const Driver::Arguments&) -> Driver::Run {
        logInfo("Slowest frame: %.1f ms", 1000 * std::exchange(m_slowestFrame, 0));
        return [](double) { return Driver::State::Done; };
    });
    if (!options.shots.empty()) m_driver->keepAlbum(options.shots);
    Browser::recordOnly();
}

Loop::~Loop() = default;

void Loop::pass(double seconds) {
    if (Clock::isMadeUp())
        Clock::advance(seconds);
    else
        sleep(seconds);
    m_last = Clock::steady();
}

double Loop::nextStep() {
    if (Clock::isMadeUp()) return FrameLength;
    sleep(m_window.shortestFrame() - (Clock::steady() - m_last));
    const double now = Clock::steady();
    const double seconds = std::clamp(now - m_last, 0.0, LongestFrame);
    m_last = now;
    return seconds;
}

// In made-up time a worker or a server still needs real time. They answer in this frame however loaded the
// machine is, and a late answer in the frame that it is due, so that a run can be repeated. For who stays
// silent the game goes on at its natural pace.
void Loop::waitForWorkers() {
    for (double left = m_isKeptWaiting ? FrameLength : LongestWork; left > 0; left -= Glance) {
        m_isKeptWaiting = !MainQueue::waitForResult(Glance, m_servers.heldAnswers());
        if (!m_isKeptWaiting) return;
    }
}

int Loop::run() {
    if (m_driver && !m_driver->play(m_options.script)) {
        logError("there is no script %s", m_options.script.c_str());
        return 1;
    }
    m_last = Clock::steady();
    for (long frame = 0; m_window.readInput() && !Device::isQuitting(); ++frame) {
        const double seconds = nextStep(), begun = workOfThisThread();
        if (m_driver && !m_driver->update(seconds)) break;
        if (Clock::isMadeUp()) waitForWorkers();
        Director::instance().step(seconds);
        if (!Director::instance().isLooping())
            sleep(FrameLength);
        else if (!m_options.paintsAsItGoes() || frame % std::max(1, m_options.paint) != 0)
            m_window.listStage();  // Nobody looks.
        else
            m_window.drawStage();
        // The heap keeps what pages have freed, unless it is asked.
        if (m_options.paintsAsItGoes() && frame % FramesBetweenTrims == 0) malloc_trim(0);
        m_slowestFrame = std::max(m_slowestFrame, workOfThisThread() - begun);
    }
    return m_driver && m_driver->hasFailed() ? 1 : 0;
}
