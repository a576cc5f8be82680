#include <malloc.h>
#include <unistd.h>

#include <filesystem>

#include "Classes/ManagerLists.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/City/MCity.h"
#include "Classes/ViewBase/Widgets.h"
#include "benchmarks/Bench.h"
#include "engine/Director.h"
#include "engine/core/Clock.h"
#include "engine/core/Files.h"
#include "engine/draw/Canvas.h"
#include "libs/UI/UITool.h"

namespace {

// Everything is open, no lesson is due, and there is news of all kinds.
constexpr const char* Veteran =
    R"({"player": {"uid": "7", "name": "百战老将", "level": 40, "exp": 14100, "gold": 20000,
    "coin": 2000000, "guild_gp": 2000, "leader_card": "card_4101", "inbox_num": 3, "friend_gift": 1, "chat_id": 1,
    "guide": {"step": 6, "pemoki_step": {"start": 1, "eye": 1, "slide": 1, "chest": 1, "boss": 1, "ending": 1,
        "guide888": 1, "growup_task": 1, "swear_new": 1, "title": 1, "enter_farm": 1, "get_farm_resource": 1,
        "clan": 1, "arena": 1, "spirit_exchange": 1, "spirit_equip": 1}}}})";

// How many times over the quads cover the stage.
double overdrawOf(const Canvas& canvas) {
    const Size stage = Director::DesignSize;
    double area = 0;
    for (auto quad = canvas.vertices().begin(); quad != canvas.vertices().end(); quad += 4) {
        const auto [left, right] = std::minmax({quad[0].x, quad[1].x, quad[2].x, quad[3].x});
        const auto [bottom, top] = std::minmax({quad[0].y, quad[1].y, quad[2].y, quad[3].y});
        area += (std::clamp(right, 0.f, stage.width) - std::clamp(left, 0.f, stage.width)) *
                (std::clamp(top, 0.f, stage.height) - std::clamp(bottom, 0.f, stage.height));
    }
    return area / (stage.width * stage.height);
}

struct Load {
    explicit Load(Director& director)
        : tasks(director.scheduler().taskCount()),
          heapBytes(static_cast<double>(mallinfo2().uordblks + mallinfo2().hblkhd)) {
        UITool::walk(*director.runningScene(), [this](Node&) { ++nodes; });
    }
    double nodes = 0, tasks, heapBytes;
};

// The veteran's city: what a frame costs, and what a day of being left alone adds to its first minute.
Figures measureCity() {
    constexpr int Frames = 600;
    const std::filesystem::path data =
        std::filesystem::temp_directory_path() / ("city-" + std::to_string(getpid()));
    std::filesystem::create_directories(data);
    Files::setWritableDir(data);
    Files::setSearchPaths({"general/download/images", "general/download", "general/images", "general"});
    double now = 1704254400;
    Clock::takeOver(now);
    Director director;
    Session session;
    registerWidgets();
    director.setOverlay(make<Node>());
    for (const MUpdate::Dependency manager : ManagerLists::loading())
        if (manager) manager()->onUpdateFinished();
    ManagerLists::merge(JsonValue::parse(Veteran));
    MCity::show();

    Canvas canvas;
    const auto pass = [&](int frames, double seconds) {
        for (int i = 0; i < frames; ++i) {
            Clock::takeOver(now += seconds);
            director.step(seconds);
            director.draw(canvas);
        }
    };
    pass(3600, 1.0 / 60);
    const Load minute(director);
    const double frameMs = shortestMs(5, [&] { pass(Frames, 1.0 / 60); }) / Frames;
    Figures figures{
        {"draw_calls", canvas.batches().size()}, {"overdraw", overdrawOf(canvas)}, {"frame_ms", frameMs}};
    pass(86400 * 4, 0.25);
    const Load day(director);
    figures.insert(figures.end(), {{"nodes", minute.nodes},
                                   {"nodes_gained", day.nodes - minute.nodes},
                                   {"timers_gained", day.tasks - minute.tasks},
                                   {"heap_gained_kb", (day.heapBytes - minute.heapBytes) / 1024}});
    director.close();
    Clock::giveBack();
    std::filesystem::remove_all(data);
    return figures;
}

const Benchmark city("city", measureCity);

}  // namespace
