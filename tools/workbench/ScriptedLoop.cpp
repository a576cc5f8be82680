/*
 * Runs the game's loop under a script. The constructor creates the Driver, registers the steps
 * that need the window or the loop, and starts the script; begin() then advances it and ends the
 * loop when it is over or was never found. In made-up time begin() also holds the frame until the
 * workers have answered, for a limited real time. The steps and callbacks keep references to the
 * window and this loop, so both must outlive their use. Without a script there is no driver, and
 * the loop runs as a plain one.
 */
#include "tools/workbench/ScriptedLoop.h"

#include <cstdlib>
#include <utility>

#include "engine/Window.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/draw/Proof.h"
#include "engine/work/MainQueue.h"
#include "tools/driver/Driver.h"
#include "tools/workbench/Servers.h"
#include "tools/workbench/WorkbenchOptions.h"

namespace {

// Seconds: the longest that one frame waits for workers, and the length of each wait within it.
constexpr double LongestWork = 5, Glance = 0.002;

// Averages of the frames since it was last asked; areas in pixels.
void addPaintingStep(Window& window) {
    Driver::addStep("painting", [&window](Driver&, const Driver::Arguments&) -> Driver::Run {
        // No null check is needed, as the constructor sets the proof before it adds this step.
        const Proof::Figures sums = window.proof->takeFigures();
        // Keeps the divisions below defined when no frame has been counted since the last time.
        const double frames = std::max(1.0, sums.frames);
        logInfo("Painting: %.0f changed, %.0f painted, %.1f boxes, %.1f calls, %.2f still",
                sums.changed / frames, sums.painted / frames, sums.boxes / frames, sums.drawCalls / frames,
                sums.still / frames);
        return [](double) { return Driver::State::Done; };
    });
}

// Half as wide and high.
void addSmall(const Image& picture, Image& sheet, int left, int top) {
    // Averages all four bytes of a pixel at once, rounding down. The shared bits are kept and half
    // of the differing ones added; the mask removes the bit that each byte's shift would push into
    // its neighbour. For bytes 3 and 6: 2 + (5 >> 1) = 4.
    const auto between = [](std::uint32_t a, std::uint32_t b) {
        return (a & b) + ((a ^ b) >> 1 & 0x7f7f7f7f);
    };
    // Each pixel of the sheet is the average of a block of 2 by 2. An odd last column or row is
    // left out.
    for (int y = 0; y < picture.height / 2; ++y)
        for (int x = 0; x < picture.width / 2; ++x)
            sheet.at(left + x, top + y) =
                between(between(picture.at(2 * x, 2 * y), picture.at(2 * x + 1, 2 * y + 1)),
                        between(picture.at(2 * x + 1, 2 * y), picture.at(2 * x, 2 * y + 1)));
}

// A movement: so many pictures, so many seconds apart, four in a row of one file.
void addFilmStep(Window& window) {
    Driver::addStep("film", [&window](Driver& driver, const Driver::Arguments& words) -> Driver::Run {
        static constexpr int Most = 40, InRow = 4, Gap = 8;
        // A wrong number of words gives a count of 0, which the check below refuses along with bad
        // numbers.
        const int count = words.size() == 3 ? leadingInt(words[1]) : 0;
        const double apart = words.size() == 3 ? std::atof(words[2].c_str()) : 0;
        if (count < 1 || count > Most)
            return driver.failing("film FILE PICTURES SECONDS, of up to 40 pictures");
        // The state between frames lives in the closure itself, hence `mutable`: the sheet, the
        // pictures taken and the time of the first call.
        return [&window, file = Driver::unquote(words[0]), count, apart, sheet = Image(), taken = 0,
                began = -1.0](double now) mutable {
            if (began < 0) began = now;  // The first frame to be seen is the one that follows.
            // Times are counted from the start and not from the last picture, so that delays don't
            // add up. A call takes one picture at most.
            if (now <= began + taken * apart) return Driver::State::Waiting;
            const Image picture = window.picture();
            const int width = picture.width / 2 + Gap, height = picture.height / 2 + Gap;
            // Sized with the first picture, when the window's size is known. Six pictures need
            // four columns and 5 / 4 + 1 = 2 rows; the last column and row need no gap after them.
            if (taken == 0)
                sheet = Image(width * std::min(count, InRow) - Gap, height * ((count - 1) / InRow + 1) - Gap);
            // With four in a row, the picture with index 5 goes to column 1 of row 1.
            addSmall(picture, sheet, taken % InRow * width, taken / InRow * height);
            if (++taken < count) return Driver::State::Waiting;
            // The file is written just once, after the last picture. Where the window gives no
            // picture the step ends without one.
            if (picture.width > 0 && sheet.savePng(file)) logInfo("Saved %s", file.c_str());
            return Driver::State::Done;
        };
    });
}

}  // namespace

ScriptedLoop::ScriptedLoop(const WorkbenchOptions& options, Window& window, const Servers& servers)
    : Loop(window, options.paint), m_servers(servers), m_frames(options.frames) {
    // Everything below serves the script, so --proof and --shots have no effect without one.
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
    // Asking also resets the figure, so each "slowest" covers the frames since the one before.
    Driver::addStep("slowest", [this](Driver&, const Driver::Arguments&) -> Driver::Run {
        logInfo("Slowest frame: %.1f ms", 1000 * std::exchange(m_slowestFrame, 0));
        return [](double) { return Driver::State::Done; };
    });
    addFilmStep(window);
    // The proof has to exist before the script can reach the step "painting", which reads it
    // unchecked.
    if (options.proof) window.proof = std::make_unique<Proof>();
    if (options.proof) addPaintingStep(window);
    if (!options.shots.empty()) m_driver->keepAlbum(options.shots);
    m_isThere = m_driver->play(options.script);
    if (!m_isThere) logError("there is no script %s", options.script.c_str());
}

// Defined here because the header only declares Driver, and the unique_ptr needs the whole type to
// delete it.
ScriptedLoop::~ScriptedLoop() = default;

// In made-up time a worker or a server still needs real time. They answer in this frame however loaded the
// machine is, and a late answer in the frame that it is due, so that a run can be repeated. For who stays
// silent the game goes on at its natural pace.
void ScriptedLoop::waitForWorkers() {
    // The first silence may cost the full 5 seconds. While it lasts, later frames wait no longer
    // than their own length; the first result restores the full patience.
    for (double left = m_isKeptWaiting ? FrameLength : LongestWork; left > 0; left -= Glance) {
        m_isKeptWaiting = !MainQueue::waitForResult(Glance, m_servers.heldAnswers());
        if (!m_isKeptWaiting) return;
    }
}

// Without a range from --frames each frame has the same length. With one the length is drawn from
// the random numbers that makeUpTime() seeds, so a run repeats the same lengths.
double ScriptedLoop::madeUpFrame() { return m_frames.least > 0 ? m_frames.at(randomUnit()) : FrameLength; }

void ScriptedLoop::makeUpTime() {
    Clock::takeOver(1799202600);
    seedRandom(1);
}

bool ScriptedLoop::begin(double seconds) {
    // The script moves first, so that what its step has just asked for can still be answered in
    // this frame by the wait below.
    if (m_driver && (!m_isThere || !m_driver->update(seconds))) return false;
    if (Clock::isMadeUp()) waitForWorkers();
    return true;
}

int ScriptedLoop::run() {
    while (turn()) continue;
    return status();
}

// A script that wasn't found counts as failed; a run without a script gives 0.
int ScriptedLoop::status() const { return m_driver && (!m_isThere || m_driver->hasFailed()) ? 1 : 0; }
