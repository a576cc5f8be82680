// The whole client, played by scripts without a display: its first openings, what it holds, and what it
// paints.
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <sstream>

#include "benchmarks/Bench.h"
#include "tests/support/TempDir.h"

namespace {

std::string besideThisProgram(const std::string& path) {
    return std::filesystem::canonical("/proc/self/exe").parent_path() / path;
}

// A figure's name, and the steps that open its page.
constexpr std::pair<const char*, const char*> Openings[] = {
    {"login_and_city_ms", "player veteran"},
    {"hero_bag_ms", "open VHeroBag"},
    {"hero_ms", R"(open VHero {"key": "hero_leader"})"},
    {"map_ms", "open VLevelWorld"},
    {"summon_ms", "open VSummon"},
    {"drift_ms", R"(open VDriftMap {"area": "drift_1", "subArea": "drift_1_1"})"},
    {"arena_ms", "open arena"},
    {"tower_ms", "open tower_floor"},
    {"guild_ms", "open VGuild"},
    {"farm_ms", "open VFarm"},
    {"activities_ms", "open VWActivity"},
    {"tasks_ms", "open VTask"},
    {"shop_ms", "open VStore"},
    {"battle_ms", "battle 4\nwait 20"},
};

struct Run {
    std::string steps;
    int paint;  // Every so many frames.
    bool proof = false;
    const char* said;  // The log lines that hold the figures.
    std::size_t count;
};

// What follows there.
std::vector<std::string> play(const Run& run) {
    const TempDir dir;
    dir.write("steps.txt", run.steps);
    const std::string command = "cd '" + dir.path() + "' && '" + besideThisProgram("../tools/workbench") +
                                "' --offscreen --fast --data . --drive steps.txt --paint " +
                                std::to_string(run.paint) + (run.proof ? " --proof" : "") +
                                " 2>&1 >/dev/null";
    std::FILE* const log = popen(command.c_str(), "r");
    std::vector<std::string> said;
    for (char line[1024]; log && std::fgets(line, sizeof line, log);)
        if (const char* found = std::strstr(line, run.said)) said.emplace_back(found + std::strlen(run.said));
    if (log) pclose(log);
    if (said.size() == run.count) return said;
    std::fprintf(stderr, "The client didn't get to the end of:\n%s", run.steps.c_str());
    std::exit(1);
}

// The most that a frame costs the main thread, painting aside, from the logo on. Of three fresh processes
// the best counts: a crowded machine slows even a thread's own time.
Figures measureOpenings() {
    std::string steps = "wait 4\nslowest\n";
    Figures figures;
    for (const auto& [name, step] : Openings) {
        steps += std::string(step) + "\nwait 3\nslowest\n";
        figures.emplace_back(name, 1e9);
    }
    for (int run = 0; run < 3; ++run) {
        const auto times =
            play({.steps = steps, .paint = 1 << 30, .said = "Slowest frame: ", .count = figures.size() + 1});
        for (std::size_t i = 0; i < figures.size(); ++i)
            figures[i].second = std::min(figures[i].second, std::stod(times[i + 1]));
    }
    return figures;
}

// A fresh city; then a new player's first hour, a tour of the pages that ends in a battle, each room's main
// page, and the same city.
Figures measureMemory() {
    const auto held = [](const std::string& steps, std::size_t count) {
        std::vector<double> megabytes;
        for (const std::string& said :
             play({.steps = steps, .paint = 60, .said = "Memory: ", .count = count}))
            megabytes.push_back(std::stod(said));
        return megabytes;
    };
    const auto part = [](const std::string& script) {
        return "play \"" + besideThisProgram(TESTS "/" + script) + "\"\nmemory\n";
    };
    const std::string city = "player veteran\nwait 5\nmemory\n";
    const double fresh = held(city, 1)[0];
    std::string rooms;
    for (const auto& [name, step] : Openings) rooms += std::string(step) + "\nwait 3\n";
    const auto late = held(part("scripts/first_hour/road.txt") + part("tables/tour.txt") + rooms + city, 3);
    return {{"fresh_city_mb", fresh},
            {"after_first_hour_mb", late[0]},
            {"after_tour_mb", late[1]},
            {"city_again_mb", late[2]},
            {"growth", std::max(late[0], late[2]) / fresh},
            {"growth_in_battle", late[1] / fresh}};
}

// Averages over the frames of some seconds: the pixels that changed and those that were painted, in how many
// boxes and calls, and the share of frames in which nothing changed.
Figures measurePainting() {
    struct Scene {
        std::string name, way, steps;
    };
    const std::string drags = "drag 900,560 900,200 1\ndrag 900,200 900,560 1";
    const Scene scenes[] = {
        {"city", "player veteran", "wait 3"},     {"hero", R"(open VHero {"key": "hero_leader"})", "wait 3"},
        {"dragged_list", "open VHeroBag", drags}, {"still_page", "open VStore", "wait 3"},
        {"battle", "battle 4\nwait 5", "wait 8"},
    };
    std::string steps;
    for (const Scene& scene : scenes)
        steps += scene.way + "\nwait 2\npainting\n" + scene.steps + "\npainting\n";
    const auto said = play(
        {.steps = steps, .paint = 1, .proof = true, .said = "Painting: ", .count = 2 * std::size(scenes)});
    Figures figures;
    for (std::size_t i = 0; i < std::size(scenes); ++i) {
        std::istringstream words(said[2 * i + 1]);
        for (double value; const char* what : {"_changed", "_painted", "_boxes", "_calls", "_still"}) {
            words >> value;
            figures.emplace_back(scenes[i].name + what, value);
            words.ignore(100, ',');
        }
    }
    return figures;
}

const Benchmark openings("openings", measureOpenings);
const Benchmark memory("memory", measureMemory);
const Benchmark painting("painting", measurePainting);

}  // namespace
