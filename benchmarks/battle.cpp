// The battle on the stage, without a window: its fullest frames, and what fifty in a row leave behind.
#include <malloc.h>

#include <set>

#include "Classes/Battle/CutIns/BattleSplash.h"
#include "Classes/Battle/Field/BattleEffects.h"
#include "benchmarks/Bench.h"
#include "benchmarks/GameStage.h"
#include "benchmarks/LongSession.h"
#include "engine/core/Random.h"
#include "engine/core/Settings.h"
#include "libs/UI/UITool.h"
#include "tests/support/Battles.h"

namespace {

struct Theatre : GameStage {
    Theatre() {
        Tile::isPreparingAhead = true;
        Settings::device().open(dir / "settings.json");
    }

    // One wave on auto at the fast speed; `frame` steps the stage.
    void fight(const JsonValue& reply, const std::function<void(BattleScene&)>& frame) {
        Ref<BattleScene> scene;
        BattleManager& battle = *BattleManager::sharedManager();
        double slowest = cpuMs([&] { scene = battles::open(Battle_Pattern::Campaign, reply); });
        while (battle.getStatus() == FightStatus::Idle)
            slowest = std::max(slowest, cpuMs([&] { director.step(1.0 / 60); }));
        openingsMs.push_back(slowest);
        battle.setAutoBattle(true);
        battle.setBattleSpeedUp(true);
        while (battle.getStatus() != FightStatus::Idle) frame(*scene);
        director.run(make<Node>());
        director.step(0.25);
    }

    std::vector<double> openingsMs;  // The slowest frame until the wave stands.
};

// How many times over the quads cover the window; each counts with what it has of the window's rectangle.
double overdrawOf(const Canvas& canvas) {
    const Rect window{0, 0, 1280, 720};
    double area = 0;
    const std::vector<Vertex>& corners = canvas.vertices();
    for (std::size_t i = 0; i < corners.size(); i += 4) {
        const Vertex &a = corners[i], &b = corners[i + 1], &c = corners[i + 2];
        const Transform quad{b.x - a.x, b.y - a.y, c.x - a.x, c.y - a.y, a.x, a.y};
        const Rect within = (quad * Rect{0, 0, 1, 1}).intersection(window);
        area += std::min(std::abs(quad.a * quad.d - quad.b * quad.c), within.width * within.height);
    }
    return area / (window.width * window.height);
}

// Three heroes, a friend and ten monsters, from their entry on. The same fight is played several times,
// and each frame counts with its shortest: what it takes when nothing else disturbs it. The very first fight
// still reads files and draws letters: its frames count as they came.
Figures measureFrames() {
    Theatre theatre;
    const JsonValue reply = battles::reply(10, 2500);
    const Canvas& canvas = theatre.canvas;
    double drawCalls = 0, overdraw = 0;
    const auto timeFight = [&] {
        std::vector<double> times;
        seedRandom(1);
        theatre.fight(reply, [&](BattleScene& scene) {
            times.push_back(cpuMs([&] { theatre.showFrame(); }));
            drawCalls = std::max<double>(drawCalls, canvas.batches().size());
            if (!scene.getBattleSplash().stopsTouchAt({})) overdraw = std::max(overdraw, overdrawOf(canvas));
        });
        return times;
    };
    const double slowestOfFirst = std::ranges::max(timeFight());
    std::vector<double> times = timeFight();
    for (int fight = 0; fight < 3; ++fight) {
        const std::vector<double> again = timeFight();
        for (std::size_t i = 0; i < std::min(times.size(), again.size()); ++i)
            times[i] = std::min(times[i], again[i]);
    }
    std::ranges::sort(times);
    const double freshDrawCalls = std::exchange(drawCalls, 0);
    effects::forgetAll();
    ageTheAtlas();
    timeFight();
    return {{"draw_calls", freshDrawCalls},
            {"draw_calls_late", drawCalls},
            {"overdraw", overdraw},
            {"median_ms", times[times.size() / 2]},
            {"slowest_percent_ms", times[times.size() * 99 / 100]},
            {"slowest_ms", times.back()},
            {"slowest_of_first_fight_ms", slowestOfFirst},
            {"first_opening_ms", theatre.openingsMs[0]},
            {"second_opening_ms", theatre.openingsMs[1]},
            {"frames", times.size()}};
}

Figures measureFifty() {
    Theatre theatre;
    const JsonValue reply = battles::reply(5);
    std::vector<Weak<Node>> alive;
    auto fightUpTo = [&, fought = 0](int battles) mutable {
        for (; fought < battles; ++fought) {
            std::set<const Node*> watched;
            theatre.fight(reply, [&](BattleScene& scene) {
                theatre.showFrame(1.0 / 15);
                UITool::walk(scene, [&](Node& node) {
                    if (watched.insert(&node).second) alive.emplace_back(&node);
                });
            });
            std::erase_if(alive, [](const Weak<Node>& node) { return !node; });
        }
        alive.shrink_to_fit();
        const struct mallinfo2 heap = mallinfo2();
        return std::pair<double, double>(alive.size(), (heap.uordblks + heap.hblkhd) / 1e6);
    };
    const auto [nodesEarly, megabytesEarly] = fightUpTo(5);
    const auto [nodesLate, megabytesLate] = fightUpTo(50);
    return {{"nodes_after_5", nodesEarly},
            {"nodes_after_50", nodesLate},
            {"mb_after_5", megabytesEarly},
            {"mb_after_50", megabytesLate}};
}

const Benchmark frames("battle_frame", measureFrames);
const Benchmark fifty("fifty_battles", measureFifty);

}  // namespace
