// The whole client, played by scripts without a display: its first openings, and what it holds.
#include <cstdio>
#include <cstring>
#include <filesystem>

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
    int paint;         // Every so many frames.
    const char* said;  // The log lines that hold the figures.
    std::size_t count;
};

std::vector<double> play(const Run& run) {
    const TempDir dir;
    dir.write("steps.txt", run.steps);
    const std::string command = "cd '" + dir.path() + "' && '" + besideThisProgram("../tools/workbench") +
                                "' --offscreen --fast --data . --drive steps.txt --paint " +
                                std::to_string(run.paint) + " 2>&1 >/dev/null";
    std::FILE* const log = popen(command.c_str(), "r");
    std::vector<double> figures;
    for (char line[1024]; log && std::fgets(line, sizeof line, log);)
        if (const char* found = std::strstr(line, run.said))
            figures.push_back(std::atof(found + std::strlen(run.said)));
    if (log) pclose(log);
    if (figures.size() == run.count) return figures;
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
            figures[i].second = std::min(figures[i].second, times[i + 1]);
    }
    return figures;
}

// A fresh city; then a new player's first hour, a tour of the pages that ends in a battle, each room's main
// page, and the same city.
Figures measureMemory() {
    const auto held = [](const std::string& steps, std::size_t count) {
        return play({.steps = steps, .paint = 60, .said = "Memory: ", .count = count});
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

const Benchmark openings("openings", measureOpenings);
const Benchmark memory("memory", measureMemory);

}  // namespace
