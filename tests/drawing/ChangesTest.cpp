/*
 * Checks that a window paints again what has changed, and little else. A frame steps the director,
 * reads the input and draws, after which the window's proof hands over its figures: what came out
 * wrong, whether the frame stood still and how many pixels were painted. The changes are a table
 * that runs on one scene, each case starting from what the one before left, so their order
 * matters. A second test follows a fade from one scene to the next.
 */
#include <SDL.h>

#include <numeric>

#include "engine/ClipNode.h"
#include "engine/Layer.h"
#include "engine/Sprite.h"
#include "engine/Window.h"
#include "engine/draw/Proof.h"
#include "engine/text/Label.h"
#include "tests/support/Stage.h"

namespace {

Ref<Picture> plainPicture(int width, int height, std::uint32_t pixel) {
    Image image(width, height);
    std::ranges::fill(image.pixels, pixel);
    return make<Picture>(image);
}

// Pixels have red in their lowest byte and alpha in their highest, so the default is an opaque
// red.
Ref<Sprite> squareAt(Vec2 place, std::uint32_t pixel = 0xff0000ff) {
    const Ref<Sprite> sprite = make<Sprite>(plainPicture(100, 100, pixel));
    sprite->setPosition(place.x, place.y);
    return sprite;
}

// Each frame is painted in parts and then whole, and has to look alike.
class ChangesTest : public StageTest {
protected:
    void SetUp() override {
        window = Window::open({.title = "test", .kind = Window::Kind::Offscreen});
        ASSERT_TRUE(window);
        window->proof = std::make_unique<Proof>();
        scene->addChild(make<ColorLayer>(Color{40, 80, 120}));
        director.run(scene);
        // Takes the figures of the first frame, before a test changes anything.
        frame();
    }
    Proof::Figures frame() {
        director.step(1.0 / 60);
        window->readInput();
        window->drawStage();
        return window->proof->takeFigures();
    }
    // Puts the event into SDL's queue, where the readInput of the next frame finds it.
    void tellWindow(Uint32 type, Uint8 what = 0) {
        SDL_Event event{};
        event.type = type;
        event.window.event = what;
        SDL_PushEvent(&event);
    }

    Ref<Node> scene = make<Node>();
    std::unique_ptr<Window> window;
};

TEST_F(ChangesTest, whateverChangesIsPaintedAndNothingElse) {
    const Ref<Sprite> square = squareAt({200, 200}), stencil = squareAt({50, 50}), hole = squareAt({60, 50});
    const Ref<ClipNode> seen = make<ClipNode>(stencil), around = make<ClipNode>(hole);
    for (const Ref<ClipNode>& clip : {seen, around}) clip->addChild(squareAt({50, 50}, 0x80008000));
    stencil->setRotation(30), hole->setRotation(30);
    seen->setPosition(600, 100), around->setPosition(800, 100), around->setInverted(true);
    const Ref<Label> label = make<Label>("10", 30);
    label->setPosition(1000, 500);
    for (const Ref<Node>& node : std::initializer_list<Ref<Node>>{square, seen, around, label})
        scene->addChild(node);
    // Draws the new nodes once, or the first case, which changes nothing, would have them to
    // paint.
    frame();

    // A square of 100 has a diagonal of about 141, so 150 each way holds it at any angle. Cases
    // with twice that leave room for the old place and the new one.
    constexpr int Square = 150 * 150, Whole = 1280 * 720;
    struct Case {
        const char* name;
        std::function<void()> change;
        int most;  // Pixels that may be painted.
    };
    const Case cases[] = {
        {"nothing", [] {}, 0},
        {"moved by part of a pixel", [&] { square->setPosition(200.4f, 200); }, Square},
        {"turned", [&] { square->setRotation(45); }, 2 * Square},
        {"far away", [&] { square->setPosition(1200, 650); }, 4 * Square},
        {"tinted", [&] { square->setOpacity(100); }, 2 * Square},
        {"another blend", [&] { square->setBlend(LightBlend); }, 2 * Square},
        {"grey", [&] { square->setShade(Shade::Grey); }, 2 * Square},
        {"a place in the atlas used again",
         [&] {
             // The second picture has to land where the first one was. The sprite then refers to
             // the same place in the atlas, and only the pixels there differ, which must still
             // count as a change. The assertion makes sure that the place really was used again.
             const int x = square->picture()->patch().tile->x();
             square->setPicture(Ref<Picture>());
             window->listStage();  // A frame that nobody sees: until then it holds on to the picture.
             square->setPicture(plainPicture(100, 100, 0xffff0000));
             ASSERT_EQ(square->picture()->patch().tile->x(), x);
         },
         2 * Square},
        {"a moving mask", [&] { stencil->setPosition(55, 60); }, 2 * Square},
        {"a moving hole", [&] { hole->setPosition(65, 50); }, 2 * Square},
        {"a threshold", [&] { seen->setThreshold(0.5f); }, 2 * Square},
        {"a text", [&] { label->setText("9"); }, Square},
        {"hidden", [&] { square->setVisible(false); }, 2 * Square},
        {"uncovered", [&] { tellWindow(SDL_WINDOWEVENT, SDL_WINDOWEVENT_EXPOSED); }, Whole},
        {"another size", [&] { SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 1000, 601); }, 1000 * 601},
        {"a lost context",
         [&] {
             // Whatever was made in the old context is gone with it. The new one is current at
             // once, and the event tells the window that it has to build everything again. From
             // the resize on, the whole window is 1000 by 601.
             SDL_Window* const screen = SDL_GL_GetCurrentWindow();
             SDL_GL_DeleteContext(SDL_GL_GetCurrentContext());
             ASSERT_TRUE(SDL_GL_CreateContext(screen));
             tellWindow(SDL_RENDER_DEVICE_RESET);
         },
         1000 * 601},
        {"a picture taken meanwhile", [&] { EXPECT_GT(window->picture().width, 0); }, 1000 * 601},
        {"nothing once more", [] {}, 0},
    };
    for (const auto& [name, change, most] : cases) {
        change();
        const Proof::Figures figures = frame();
        EXPECT_EQ(figures.wrong, 0) << name;
        // A frame stands still exactly in the cases that allow no pixels.
        EXPECT_EQ(figures.still, most == 0) << name;
        EXPECT_LE(figures.painted, most) << name;
    }
}

TEST_F(ChangesTest, aFadeDarkensAllOfItFrameByFrame) {
    const Ref<Node> next = make<Node>();
    next->addChild(squareAt({640, 360}));
    director.run(next, 0.5);
    // 40 frames of 1/60 s are about 0.67 s and outlast the fade of 0.5 s, so the frame after them
    // has nothing left to paint.
    for (int i = 0; i < 40; ++i) EXPECT_EQ(frame().wrong, 0) << i;
    EXPECT_EQ(frame().still, 1);
}

}  // namespace
