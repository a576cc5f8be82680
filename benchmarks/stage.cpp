#include <GLES2/gl2.h>
#include <SDL.h>

#include <algorithm>
#include <ctime>

#include "benchmarks/Bench.h"
#include "engine/Director.h"
#include "engine/Sprite.h"
#include "engine/Window.h"
#include "engine/core/Files.h"
#include "engine/core/Random.h"
#include "engine/scene/SceneFile.h"
#include "engine/text/Label.h"
#include "engine/time/Actions.h"

namespace {

constexpr int Sprites = 2000, Pictures = 50, Labels = 200, Frames = 60, Rounds = 8;

// Of the whole process: software drawing works on threads of its own.
double processorMs() {
    timespec time{};
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

Ref<Picture> makePicture(int number) {
    Image image(16, 16);
    for (int y = 0; y < 16; ++y)
        for (int x = 0; x < 16; ++x)
            image.at(x, y) =
                0xff000000u | static_cast<std::uint32_t>((number * 5) << 16 | (x * 16) << 8 | y * 16);
    return make<Picture>(image);
}

struct Stage {
    Stage() {
        Files::setSearchPaths({"general/images", "general"});
        scene = make<Node>();
        std::vector<Ref<Picture>> pictures;
        for (int i = 0; i < Pictures; ++i) pictures.push_back(makePicture(i));
        for (int i = 0; i < Sprites; ++i) {
            Ref<Sprite> sprite = make<Sprite>(pictures[i % Pictures]);
            sprite->setPosition(static_cast<float>(randomInt(100, 1180)),
                                static_cast<float>(randomInt(100, 620)));
            sprite->run(act::forever(act::rotateBy(2, 360)));
            const Vec2 way{static_cast<float>(randomInt(-90, 90)), static_cast<float>(randomInt(-90, 90))};
            sprite->run(act::forever(act::sequence({act::moveBy(1, way), act::moveBy(1, way * -1)})));
            scene->addChild(sprite);
        }
        for (int i = 0; i < Labels; ++i) {
            labels.push_back(make<Label>("0", 20));
            labels.back()->setPosition(static_cast<float>(60 + i % 20 * 60),
                                       static_cast<float>(40 + i / 20 * 66));
            scene->addChild(labels.back());
        }
    }

    void step() {
        ++frame;
        for (std::size_t i = 0; i < labels.size(); ++i)
            labels[i]->setText(std::to_string(frame * 7 + static_cast<int>(i)));
        Director::instance().step(1.0 / 60);
    }

    Ref<Node> scene;
    std::vector<Ref<Label>> labels;
    int frame = 0;
};

// Milliseconds of processor time for a frame, of the best of several rounds.
struct Timing {
    template <class Frame>
    void round(Frame frame) {
        const double start = processorMs();
        for (int i = 0; i < Frames; ++i) frame();
        glFinish();  // The drawing threads work on.
        best = std::min(best, (processorMs() - start) / Frames);
    }
    double best = 1e300;
};

// 2,000 moving, turning pictures and 200 texts that change every frame, drawn for real; beside it one bare
// draw call with the same quads, and the stage without any drawing. Taken in turns, so that a disturbance
// hits all alike.
Figures measureStage() {
    Director director;
    const auto window = Window::open({.title = "stage", .kind = Window::Kind::Offscreen});
    if (!window) return {};
    Stage stage;
    director.run(stage.scene);
    Canvas canvas;
    Timing whole, bare, stepping, traversal;
    int quads = 0;
    for (int i = 0; i < Rounds; ++i) {
        whole.round([&] {
            stage.step();
            window->drawStage();
        });
        // The renderer's state of this picture still stands: the same quads once more, in one call.
        director.picture(*stage.scene, {0, 0, 1280, 720});
        director.draw(canvas);
        quads = static_cast<int>(canvas.vertices().size() / 4);
        glDisable(GL_SCISSOR_TEST);
        bare.round([&] {
            glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
            glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
            glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_FALSE);
            glDrawElements(GL_TRIANGLES, quads * 6, GL_UNSIGNED_SHORT, nullptr);
            SDL_GL_SwapWindow(SDL_GL_GetCurrentWindow());
        });
        stepping.round([&] { stage.step(); });
        traversal.round([&] { director.draw(canvas); });
    }
    return {{"cpu_ms", whole.best},     {"draw_calls", window->drawCalls()}, {"bare_call_ms", bare.best},
            {"step_ms", stepping.best}, {"traversal_ms", traversal.best},    {"quads", quads}};
}

const Benchmark stage("stage", measureStage);

}  // namespace
