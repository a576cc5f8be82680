/*
 * Measures a page of a hundred animated heroes without a window: adding them, playing them, and
 * reading their file. The same canvas is cleared and filled for each frame, so the counts of draw
 * calls and quads belong to the last one played.
 */
#include "benchmarks/Bench.h"
#include "engine/Director.h"
#include "engine/core/Files.h"
#include "engine/draw/Canvas.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"

namespace {

// A hundred heroes at once, each a little behind the one before.
Figures measureAnimations() {
    Files::setSearchPaths({"general"});
    Director director;
    const Ref<Node> page = make<Node>();
    director.run(page);
    const auto add = [&](int i) {
        const Ref<CCHierarchiesSprite> hero = CCHierarchiesSprite::create("images/default/", "loading_p_f");
        // Twenty to a row: the last hero, 99, stands at 1200, 580, still inside the cleared 1280
        // by 720.
        hero->setPosition(static_cast<float>(60 + i % 20 * 60), static_cast<float>(60 + i / 20 * 130));
        hero->play(i % 2 ? "idle" : "run", {.loops = true, .speed = 1 + i * 0.002});
        page->addChild(hero);
    };
    // The first is added outside the timing, so what only the first one costs isn't shared among
    // the other 99.
    add(0);
    const double another = shortestMs(1, [&] {
        for (int i = 1; i < 100; ++i) add(i);
    });
    Canvas canvas;
    const auto play = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            director.step(1.0 / 60);
            canvas.clear({0, 0, 1280, 720});
            director.draw(canvas);
        }
    };
    // Five seconds go by unmeasured first, as the heroes' speeds, from 1 to 1.198, draw them
    // apart.
    play(300);
    constexpr int frames = 120;
    return {{"cpu_ms_a_frame", shortestMs(10, [&] { play(frames); }) / frames},
            {"draw_calls", static_cast<double>(canvas.batches().size())},
            {"quads", static_cast<double>(canvas.vertices().size()) / 4},
            {"read_file_ms",
             shortestMs(10, [] { CCHierarchiesSpriteAnimation("images/default/loading_p_f.hanims"); })},
            {"another_hero_ms", another / 99}};
}

const Benchmark animations("animations", measureAnimations);

}  // namespace
