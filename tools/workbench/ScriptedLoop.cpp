#include "tools/workbench/ScriptedLoop.h"

#include <utility>

#include "engine/Window.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/draw/Proof.h"
#include "engine/work/MainQueue.h"
#include "tools/driver/Driver.h"
#include "tools/workbench/Servers.h"
#include "tools/workbench/WorkbenchOptions.h"

namespace {

constexpr double LongestWork = 5, Glance = 0.002;

// Averages of the frames since it was last asked; areas in pixels.
void addPaintingStep(Window& window) {
    Driver::addStep("painting", [&window](Driver&, const Driver::Arguments&) -> Driver::Run {
        const Proof::Figures sums = window.proof->takeFigures();
        const double frames = std::max(1.0, sums.frames);
        logInfo("Painting: %.0f changed, %.0f painted, %.1f boxes, %.1f calls, %.2f still",
                sums.changed / frames, sums.painted / frames, sums.boxes / frames, sums.drawCalls / frames,
                sums.still / frames);
        return [](double) { return Driver::State::Done; };
    });
}

}  // namespace

ScriptedLoop::ScriptedLoop(const WorkbenchOptions& options, Window& window, const Servers& servers)
    : Loop(window, options.paint), m_servers(servers), m_frames(options.frames) {
    if (options.script.empty()) return;
    m_driver = std::make_unique<Driver>(Driver::Client{
        .savePicture =
            [&window](const std::string& file) {
                const Image picture = window.picture();
                if (picture.width > 0 && picture.savePng(file)) logInfo("Saved %s", file.c_str());
            },
        .toBackground =
            [&window] {
                if (window.onBackground) window.onBackground(Clock::steady());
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
    if (options.proof) window.proof = std::make_unique<Proof>();
    if (options.proof) addPaintingStep(window);
    if (!options.shots.empty()) m_driver->keepAlbum(options.shots);
    m_isThere = m_driver->play(options.script);
    if (!m_isThere) logError("there is no script %s", options.script.c_str());
}

ScriptedLoop::~ScriptedLoop() = default;

// In made-up time a worker or a server still needs real time. They answer in this frame however loaded the
// machine is, and a late answer in the frame that it is due, so that a run can be repeated. For who stays
// silent the game goes on at its natural pace.
void ScriptedLoop::waitForWorkers() {
    for (double left = m_isKeptWaiting ? FrameLength : LongestWork; left > 0; left -= Glance) {
        m_isKeptWaiting = !MainQueue::waitForResult(Glance, m_servers.heldAnswers());
        if (!m_isKeptWaiting) return;
    }
}

double ScriptedLoop::madeUpFrame() { return m_frames.least > 0 ? m_frames.at(randomUnit()) : FrameLength; }

void ScriptedLoop::makeUpTime() {
    Clock::takeOver(1799202600);
    seedRandom(1);
}

bool ScriptedLoop::begin(double seconds) {
    if (m_driver && (!m_isThere || !m_driver->update(seconds))) return false;
    if (Clock::isMadeUp()) waitForWorkers();
    return true;
}

int ScriptedLoop::run() {
    while (turn()) continue;
    return status();
}

int ScriptedLoop::status() const { return m_driver && (!m_isThere || m_driver->hasFailed()) ? 1 : 0; }
