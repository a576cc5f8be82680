/*
 * Measures what a frame, a day and a late return cost in the city, the slowest frame while pages
 * open, and whether the city's refresh depends on the length of the task table. Each measure has a
 * Stay of its own, opens its pages there and moves time on with pass. Two Loads, taken from one
 * director at different times, are subtracted to tell what the stay gained.
 */
#include <malloc.h>

#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/Modules/Tasks/Task/MTask.h"
#include "Classes/Modules/Town/City/VCity.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/Wiring/ManagerLists.h"
#include "Classes/Wiring/Widgets.h"
#include "Classes/Wiring/Wiring.h"
#include "benchmarks/Bench.h"
#include "benchmarks/LongSession.h"
#include "benchmarks/Roster.h"
#include "benchmarks/Stay.h"
#include "engine/Director.h"
#include "engine/core/Clock.h"
#include "engine/core/Files.h"
#include "engine/draw/Canvas.h"
#include "libs/UI/UITool.h"
#include "tests/support/Requests.h"
#include "tests/support/Tables.h"
#include "tests/support/TempDir.h"

namespace {

// How many times over the quads cover the stage.
double overdrawOf(const Canvas& canvas) {
    const Size stage = Director::DesignSize;
    double area = 0;
    // A quad counts with the upright box round its four corners, so a turned one counts for more
    // than it covers.
    for (auto quad = canvas.vertices().begin(); quad != canvas.vertices().end(); quad += 4) {
        const auto [left, right] = std::minmax({quad[0].x, quad[1].x, quad[2].x, quad[3].x});
        const auto [bottom, top] = std::minmax({quad[0].y, quad[1].y, quad[2].y, quad[3].y});
        // Clamping both edges leaves the part that is on the stage: from -50 to 100 a quad is 100
        // wide, and one wholly outside counts 0.
        area += (std::clamp(right, 0.f, stage.width) - std::clamp(left, 0.f, stage.width)) *
                (std::clamp(top, 0.f, stage.height) - std::clamp(bottom, 0.f, stage.height));
    }
    return area / (stage.width * stage.height);
}

// Plain numbers, read once, so an earlier Load stays as it was while the scene goes on changing.
struct Load {
    explicit Load(Director& director)
        : tasks(director.scheduler().taskCount()),
          heapBytes(static_cast<double>(mallinfo2().uordblks + mallinfo2().hblkhd)) {
        UITool::walk(*director.runningScene(), [this](Node&) { ++nodes; });
    }
    // The heap is what malloc has handed out from its arenas plus the large blocks that it mapped
    // on their own.
    double nodes = 0, tasks, heapBytes;
};

// What a frame of the city costs, what a day of being left alone adds to its first minute, and its draw calls
// when the player comes back to it late in a session.
Figures measureCity() {
    constexpr int Frames = 600;
    Stay visit;
    goHome();
    visit.pass(3600);
    const Load minute(visit.director);
    // These frames lie between the two Loads, so whatever they leave behind counts as gained too.
    const double frameMs = shortestMs(5, [&] { visit.pass(Frames); }) / Frames;
    // Read here, because the later passes use the same canvas.
    const double drawCalls = visit.canvas.batches().size(), overdraw = overdrawOf(visit.canvas);
    // 345,600 steps of a quarter second make 86,400 seconds, which is one day.
    visit.pass(86400 * 4, 0.25);
    const Load day(visit.director);

    // An empty scene takes the city's place, so that goHome opens the city anew once the atlas has
    // aged.
    visit.director.run(make<Node>());
    visit.pass(1);
    ageTheAtlas();
    goHome();
    visit.pass(3600);
    return {{"draw_calls", drawCalls},
            {"draw_calls_late", visit.canvas.batches().size()},
            {"overdraw", overdraw},
            {"frame_ms", frameMs},
            {"nodes", minute.nodes},
            {"nodes_gained", day.nodes - minute.nodes},
            {"timers_gained", day.tasks - minute.tasks},
            {"heap_gained_kb", (day.heapBytes - minute.heapBytes) / 1024}};
}

// The most that a frame costs the main thread while a page opens: in a fresh process, and on a second round.
Figures measurePages() {
    Tile::isPreparingAhead = true;
    Stay visit;
    std::string log;
    const Requests unanswered(log);
    ManagerLists::merge(JsonValue::parse(rosterOf(50)));
    const std::pair<std::string, void (*)()> pages[] = {
        {"city", [] { goHome(); }},
        {"hero_bag", [] { MHero::instance()->showHeroBag(); }},
        {"hero", [] { MHero::instance()->showHeroDetailOfKey("hero_100000"); }},
        {"map", [] { MLevel::showWorld({}); }},
        {"summon", [] { MEgg::instance()->showSummon({}); }},
    };
    Figures figures;
    // The rounds are the outer loop: every page has opened once before the city opens again.
    for (const char* round : {"_first_ms", "_again_ms"})
        for (const auto& [name, open] : pages) {
            // The call that opens the page counts together with its first frame. The next 120
            // frames are timed one by one, so work that is put off until later still shows.
            double slowest = cpuMs([&, open = open] { open(), visit.pass(1); });
            for (int frame = 0; frame < 120; ++frame)
                slowest = std::max(slowest, cpuMs([&] { visit.pass(1); }));
            figures.emplace_back(name + round, slowest);
        }
    return figures;
}

// The city counts the player's tasks every second: that must not depend on how long their table is.
Figures measureTaskCounts() {
    constexpr int Listed = 20, Refreshes = 2000;
    Stay visit;
    goHome();
    visit.pass(60);
    // Writes a table of so many rows, but gives the player at most the first 20 tasks. These are
    // the same for 20 rows and for 300, so a ratio near 1 means that the longer table costs
    // nothing more.
    const auto refreshMs = [&](int rows) {
        JsonValue table, data;
        for (int row = 0; row < rows; ++row) {
            const std::string id = "task_" + std::to_string(row);
            table.set(id, JsonValue::object({{"pattern", "2"}, {"sequence", std::to_string(row + 1)}}));
            if (row < Listed) data.edit("task").edit("grow_task").edit(id).set("status", row % 2);
        }
        // The file has to be there before the manager hears that the update is finished.
        visit.dir.write("download/json/task.json", table.write());
        MTask::instance()->onUpdateFinished();
        ManagerLists::merge(data);
        return shortestMs(5,
                          [] {
                              // This needs the city as the running scene, which goHome saw to
                              // above.
                              VCity& city = *VScene::running<VCity>();
                              for (int i = 0; i < Refreshes; ++i) city.refresh();
                          }) /
               Refreshes;
    };
    const double few = refreshMs(Listed), many = refreshMs(300);
    return {{"refresh_20_rows_ms", few}, {"refresh_300_rows_ms", many}, {"ratio", many / few}};
}

const Benchmark taskCounts("task_counts", measureTaskCounts);
const Benchmark city("city", measureCity);
const Benchmark pages("pages", measurePages);

}  // namespace
