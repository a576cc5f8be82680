/*
 * Paints stages into an offscreen window and compares the pixels with expected colours, patterns
 * or earlier shots, and sends clicks, fingers and keys to edit boxes. Some SDL functions are
 * defined here, so that the engine's calls arrive in the tests, which can feed in events, choose
 * the density of the display and see where typing is announced. A test usually adds nodes to the
 * fixture's scene, calls shoot to step, draw and read back, and then looks at single places. The
 * state behind the SDL functions is static and outlives a test, so whoever changes it has to set
 * it back.
 */
#include <SDL.h>

#include <deque>

#include "engine/ClipNode.h"
#include "engine/Layer.h"
#include "engine/Sprite.h"
#include "engine/Window.h"
#include "engine/input/EditBox.h"
#include "engine/text/Label.h"
#include "tests/support/Stage.h"
#include "tests/support/TempDir.h"

// What the window hears first. SDL itself takes no texts from a program where SDL 3 plays the part of SDL 2.
static std::deque<SDL_Event> ownInput;

// Hands out the tests' own events first and then SDL's. The rest goes through SDL_WaitEventTimeout
// with no waiting, as calling SDL_PollEvent would only lead back here.
int SDL_PollEvent(SDL_Event* event) {
    if (ownInput.empty()) return SDL_WaitEventTimeout(event, 0);
    *event = ownInput.front();
    ownInput.pop_front();
    return 1;
}

// Drops the letters still in the queue, as SDL does with those in its own.
void SDL_StopTextInput() {
    std::erase_if(ownInput, [](const SDL_Event& event) { return event.type == SDL_TEXTINPUT; });
}

// As on a display on which a point has so many pixels each way.
static int pixelsPerPoint = 1;
void SDL_GL_GetDrawableSize(SDL_Window* window, int* width, int* height) {
    SDL_GetWindowSize(window, width, height);
    *width *= pixelsPerPoint, *height *= pixelsPerPoint;
}

static SDL_Rect typedAt;
// Keeps the last rectangle for the test to compare, and passes nothing on to SDL.
void SDL_SetTextInputRect(const SDL_Rect* place) { typedAt = *place; }

namespace {

// Draws for real, without a display, and looks at the pixels.
class RenderTest : public StageTest {
protected:
    struct Pixel {
        int r, g, b, a = 255;
    };

    void SetUp() override { open({1280, 720}); }
    void open(Size size) {
        // Closes the old window before the next one opens. Without this line both would exist for
        // a moment, as the assignment below drops the old one last.
        window = nullptr;
        window = Window::open({.title = "test", .size = size, .kind = Window::Kind::Offscreen});
        ASSERT_TRUE(window);
        director.run(scene);
    }

    // The step comes first, so that changes made since the last shot are taken in before drawing.
    Image shoot() {
        director.step(1.0 / 60);
        window->drawStage();
        return window->picture();
    }
    // Counted from the lower left, as the stage is.
    static void expectPixel(const Image& image, int x, int y, Pixel wanted, const std::string& what) {
        // Rows of an image run from the top, so y is turned over: y 0 is row height - 1. Channels
        // lie from the lowest byte up as red, green, blue and alpha, and may be off by 2 for
        // rounding.
        const std::uint32_t found = image.at(x, image.height - 1 - y);
        const int channels[] = {wanted.r, wanted.g, wanted.b, wanted.a};
        for (int i = 0; i < 4; ++i)
            EXPECT_NEAR(static_cast<int>(found >> 8 * i & 255), channels[i], 2) << what << ", channel " << i;
    }

    static Ref<Picture> plain(int width, int height, std::uint32_t pixel) {
        Image image(width, height);
        std::fill(image.pixels.begin(), image.pixels.end(), pixel);
        return make<Picture>(image);
    }

    // 200 points square, of four by four fields from the top left: '#' opaque, '+' hardly, '.' not at all.
    static Ref<Sprite> pattern(std::string_view fields) {
        Image image(200, 200);
        for (int y = 0; y < 200; ++y)
            for (int x = 0; x < 200; ++x) {
                // For x 120 and y 60 this is 1 * 4 + 2 = 6, the third field of the second row.
                const char field = fields[y / 50 * 4 + x / 50];
                // '+' has an alpha of 0x30, 48 of 255 or about 0.19, which lies below the
                // threshold of 0.5 that clip sets.
                image.at(x, y) = field == '#' ? 0xffffffff : field == '+' ? 0x30303030 : 0;
            }
        Ref<Sprite> sprite = make<Sprite>(make<Picture>(image));
        // Sprites are placed by their middle, so this one covers 0 to 200 both ways.
        sprite->setPosition(100, 100);
        return sprite;
    }
    // A template, so that it takes rectangles and stencils alike and gives both back as plain
    // nodes, ready to go into another clip.
    template <class Clip>
    static Ref<Node> around(Ref<Clip> clip, Ref<Node> content) {
        clip->addChild(content);
        return clip;
    }
    static Ref<ClipNode> clip(Ref<Node> stencil, bool inverted = false) {
        Ref<ClipNode> node = make<ClipNode>(stencil);
        node->setThreshold(0.5f);
        node->setInverted(inverted);
        return node;
    }
    static Ref<ClipRect> clip(Rect box) {
        Ref<ClipRect> node = make<ClipRect>(box.size());
        node->setPosition(box.origin());
        return node;
    }
    // Red over all, wherever the clip above it stands.
    static Ref<Node> red() {
        Ref<Node> red = make<ColorLayer>(Color{255, 0, 0});
        red->setPosition(-300, -300);
        return red;
    }
    // Reads a shot back into the notation of pattern. It looks at the middle of each field and
    // begins with row 3, the top one, as y counts upwards here. Only red is looked at, so the
    // content has to be red or white.
    std::string fieldsOf(const Image& image) {
        std::string fields;
        for (int row = 3; row >= 0; --row)
            for (int column = 0; column < 4; ++column) {
                const std::uint32_t pixel = image.at(column * 50 + 25, image.height - 1 - (row * 50 + 25));
                fields += (pixel & 255) > 128 ? '#' : '.';
            }
        return fields;
    }

    Ref<Node> scene = make<Node>();
    std::unique_ptr<Window> window;
};

TEST_F(RenderTest, picturesFromEightPagesOfTheAtlasShareACall) {
    std::vector<Ref<Picture>> ballast, oneOfEachPage;
    // Makes pictures until one more page has been opened than a call can take textures. The
    // ballast keeps them all alive, so that their places aren't given up meanwhile.
    while (oneOfEachPage.size() < Batch::MostTextures + 1) {
        const int pages = Atlas::instance().pageCount();
        ballast.push_back(plain(318, 510, 0xff000000 + 25 * (oneOfEachPage.size() + 1)));
        // The count went up while this picture was placed, so it is the first on a new page. Its
        // red is 25 times its number among these pictures, which tells the pages apart below.
        if (Atlas::instance().pageCount() > pages) oneOfEachPage.push_back(ballast.back());
    }
    for (int count = 1; const Ref<Picture>& picture : oneOfEachPage) {
        const Ref<Sprite> sprite = make<Sprite>(picture);
        // Each picture is 318 wide and begins 100 further right than the one before. A strip of
        // 100 stays uncovered on each but the last, and the check looks at 100 * i + 50, in its
        // middle.
        sprite->setPosition(100.f * count + 159, 255);
        scene->addChild(sprite);
        // Painting the window in software takes a call for each.
        const Image image = director.picture(*scene, {0, 0, 1280, 720});
        EXPECT_EQ(window->drawCalls(), count <= Batch::MostTextures ? 1 : 2);
        for (int i = 1; i <= count; ++i)
            expectPixel(image, 100 * i + 50, 255, {25 * i, 0, 0}, std::to_string(count));
        ++count;
    }
}

// The colours follow from a half transparent red, already multiplied by its alpha, over a blue of
// 200. Plain blending leaves 200 * (1 - 128 / 255), about 100, of the blue. An opacity of 128
// halves the source once more, to a red of 64 over a blue of 150. Grey turns the red of 128 into
// 38 in each channel. In the last case 200 + 64 stops at 255.
TEST_F(RenderTest, blendsAndShadesByTheNumbersOfTheData) {
    constexpr std::uint32_t HalfRed = 0x80000080;
    struct Case {
        Blend blend;
        Shade shade;
        int opacity;
        Pixel wanted;
    };
    const Case cases[] = {
        {{770, 771}, Shade::Normal, 255, {128, 0, 100}}, {{1, 771}, Shade::Normal, 255, {128, 0, 100}},
        {{770, 771}, Shade::Normal, 128, {64, 0, 150}},  {{770, 1}, Shade::Normal, 255, {128, 0, 200}},
        {{1, 1}, Shade::Normal, 128, {64, 0, 200}},      {{770, 772}, Shade::Normal, 255, {128, 0, 200}},
        {{772, 771}, Shade::Normal, 255, {128, 0, 100}}, {{768, 771}, Shade::Normal, 255, {64, 0, 100}},
        {{770, 771}, Shade::Grey, 255, {38, 38, 138}},   {{770, 771}, Shade::White, 255, {128, 128, 228}},
        {{770, 1}, Shade::White, 128, {64, 64, 255}},
    };
    scene->addChild(make<ColorLayer>(Color{0, 0, 200}));
    const Ref<Picture> picture = plain(20, 20, HalfRed);
    float x = 20;
    for (const Case& one : cases) {
        Ref<Sprite> sprite = make<Sprite>(picture);
        sprite->setPosition(x, 20);
        sprite->setBlend(one.blend);
        sprite->setShade(one.shade);
        sprite->setOpacity(one.opacity);
        scene->addChild(sprite);
        // Squares of 20 every 40 points don't touch, so each blends with the background alone.
        x += 40;
    }
    const Image image = shoot();
    x = 20;
    for (const Case& one : cases) {
        expectPixel(image, static_cast<int>(x), 20, one.wanted, "case " + std::to_string((x - 20) / 40));
        x += 40;
    }
}

TEST_F(RenderTest, clipsLieInEachOther) {
    const auto lid = [](const char* fields) {
        // Two pictures that overlap are one stencil.
        Ref<Node> both = make<Node>();
        both->addChild(pattern(fields));
        both->addChild(pattern("#..............."));
        return both;
    };
    // Turns the top row clockwise about the lower left corner, which takes (x, y) to (y, -x).
    // Moved up by 200 that is (y, 200 - x), so the row from y 150 to 200 becomes the right column.
    Ref<Node> turned = clip(pattern("####............"));
    turned->addChild(red());
    turned->setPosition(0, 200);
    turned->setRotation(90);

    struct Case {
        const char* name;
        Ref<Node> node;
        std::string wanted;
    };
    // Patterns read from the top left, while rectangles count from the bottom left. "Rows in a
    // column" keeps x 100 to 200 and y 50 to 150, the right half of the two middle rows. In the
    // threefold case the rectangle takes off the top row, the inverted stencil the third, and the
    // last one the right half. In the last case the clip inside the stencil doesn't narrow it:
    // both fields show, not just the first.
    const Case cases[] = {
        {"rectangle", around(clip({50, 50, 100, 150}), red()), ".##..##..##....."},
        {"rows in a column", around(clip({0, 50, 200, 100}), around(clip({100, 0, 100, 200}), red())),
         "......##..##...."},
        {"stencil with a threshold", around(clip(pattern("#+.##+.##+.##+.#")), red()), "#..##..##..##..#"},
        {"inverted", around(clip(pattern("#+.##+.##+.##+.#"), true), red()), ".##..##..##..##."},
        {"stencil of several", around(clip(lid("##...........##.")), red()), "##...........##."},
        {"turned", turned, "...#...#...#...#"},
        {"stencil in a stencil",
         around(clip(pattern("####....####....")), around(clip(pattern("##..##..##..##..")), red())),
         "##......##......"},
        {"inverted in a stencil",
         around(clip(pattern("####....####....")), around(clip(pattern("##..##..##..##.."), true), red())),
         "..##......##...."},
        {"stencil in an inverted one in a rectangle",
         around(clip({0, 0, 200, 150}), around(clip(pattern("####....####...."), true),
                                               around(clip(pattern("##..##..##..##..")), red()))),
         "....##......##.."},
        {"clip inside a stencil",
         around(clip(around(clip(pattern("#...............")), pattern("##.............."))), red()),
         "##.............."},
    };
    for (const Case& one : cases) {
        // What is drawn before and after isn't cut.
        scene->removeAllChildren();
        Ref<Shape> before = make<Shape>(), after = make<Shape>();
        before->addRect({300, 0, 50, 50}, {255, 0, 0});
        after->addRect({400, 0, 50, 50}, {0, 255, 0});
        scene->addChild(before);
        scene->addChild(one.node);
        scene->addChild(after);
        const Image image = shoot();
        EXPECT_EQ(fieldsOf(image), one.wanted) << one.name;
        expectPixel(image, 325, 25, {255, 0, 0}, one.name);
        expectPixel(image, 425, 25, {0, 255, 0}, one.name);
    }
}

TEST_F(RenderTest, nineSliceKeepsItsCornersAndABarShowsItsShare) {
    Image image(30, 30);
    for (int y = 0; y < 30; ++y)
        for (int x = 0; x < 30; ++x) {
            // Counts in how many directions a pixel lies in an outer third: 2 makes a red corner,
            // 1 a green edge and 0 the blue middle.
            const int edges = (x / 10 != 1) + (y / 10 != 1);
            image.at(x, y) = edges == 2 ? 0xff0000ff : edges == 1 ? 0xff00ff00 : 0xffff0000;
        }
    Ref<NineSlice> slice = make<NineSlice>(make<Picture>(image));
    slice->setSize({200, 100});
    slice->setPosition(100, 50);
    scene->addChild(slice);
    Ref<Bar> bar = make<Bar>(plain(100, 20, 0xffffffff));
    // The bar fills from its middle both ways. It lies from 300 to 400, so half of it is 325 to
    // 375, and the checks stay 3 points away from either end.
    bar->setMidpoint({0.5f, 0.5f});
    bar->setPercent(50);
    bar->setPosition(350, 10);
    scene->addChild(bar);
    const Image shot = shoot();
    // The slice covers 0 to 200 by 0 to 100 and its corners must stay 10 wide, not stretched. So 8
    // and 191 are still corner, while 10 and 189 below belong to the edge already.
    for (const int x : {2, 8, 191, 198})
        for (const int y : {2, 8, 91, 98}) expectPixel(shot, x, y, {255, 0, 0}, "corner");
    for (const int x : {10, 12, 100, 187, 189}) {
        expectPixel(shot, x, 5, {0, 255, 0}, "edge");
        expectPixel(shot, x, 50, {0, 0, 255}, "middle");
    }
    for (const int x : {322, 378}) expectPixel(shot, x, 10, {0, 0, 0}, "outside the share");
    for (const int x : {328, 372}) expectPixel(shot, x, 10, {255, 255, 255}, "inside the share");
}

TEST_F(RenderTest, textsFallOnWholePixels) {
    const Ref<Label> label = make<Label>("三国 heroes\n2", 21);
    scene->addChild(label);
    const auto drawnAt = [&](Vec2 place) {
        label->setPosition(place);
        return shoot().pixels;
    };
    // Both places round to (300, 100) and must give the same pixels throughout. The next line
    // moves the text by a whole pixel, to show that the comparison would notice.
    EXPECT_EQ(drawnAt({300.2f, 99.9f}), drawnAt({300.1f, 100}));
    EXPECT_NE(drawnAt({301.2f, 99.9f}), drawnAt({300.1f, 100}));
}

TEST_F(RenderTest, savedPicturesKeepTheirAlpha) {
    Ref<Node> group = around(clip(pattern("#..............#")), make<Sprite>(plain(400, 400, 0x80000080)));
    group->setPosition(500, 300);  // The part is told in the node's own space.
    group->setScale(2);
    scene->addChild(group);
    // The size stays 200 although the group is scaled by 2, and its position shifts nothing.
    const Image image = director.picture(*group, {0, 0, 200, 200});
    ASSERT_EQ(image.width, 200);
    expectPixel(image, 25, 175, {128, 0, 0, 128}, "seen");
    // What is cut away is fully transparent, not black as in a window.
    expectPixel(image, 100, 100, {0, 0, 0, 0}, "clipped away");

    const TempDir folder;
    ASSERT_TRUE(image.savePng(folder.path() + "/part.png"));
    const auto again = Image::load(folder.path() + "/part.png");
    ASSERT_TRUE(again);
    // Saving and loading must give back each pixel exactly, the half transparent ones included.
    EXPECT_EQ(again->pixels, image.pixels);
}

TEST_F(RenderTest, everythingIsMadeAnewAfterTheContextWasLost) {
    scene->addChild(Sprite::create("ui/kit/panel.png"));
    Ref<Label> label = make<Label>("探索 Wörter", 40);
    label->setPosition(400, 300);
    label->setOutline({{255, 0, 0}, 2});
    scene->addChild(label);
    const Image before = shoot();

    SDL_Window* const screen = SDL_GL_GetCurrentWindow();
    // Textures and all else that the old context held are lost here. The event has to be read
    // before the next shot, because that is how the window learns of it.
    SDL_GL_DeleteContext(SDL_GL_GetCurrentContext());
    ASSERT_TRUE(SDL_GL_CreateContext(screen));
    SDL_Event lost{};
    lost.type = SDL_RENDER_DEVICE_RESET;
    SDL_PushEvent(&lost);
    window->readInput();

    EXPECT_EQ(shoot().pixels, before.pixels);
    // A text with new characters shows that the label can still change, and that the pixels aren't
    // just a leftover of the earlier shot.
    label->setText("再见");
    EXPECT_NE(shoot().pixels, before.pixels);
}

TEST_F(RenderTest, aPictureIsPaintedWholeInItsFirstFrameHoweverSlowItsWorker) {
    // Shared by the whole program, so it is on just while the sprite is made, and off again before
    // drawing.
    Tile::isPreparingAhead = true;
    // Shared with the function, which may still be held after this test has let go of its own
    // pointer.
    const auto decoded = std::make_shared<int>(0);
    scene->addChild(make<Sprite>(make<Picture>(100, 100, [decoded] {
        SDL_Delay(50);
        ++*decoded;
        Image image(100, 100);
        std::ranges::fill(image.pixels, 0xff0000ff);
        return image;
    })));
    Tile::isPreparingAhead = false;
    // The sprite stands at the origin and reaches 50 points from it, so (20, 20) is inside. The
    // first frame has to wait for the 50 ms and may not leave a gap.
    for (const char* frame : {"first", "second"}) expectPixel(shoot(), 20, 20, {255, 0, 0}, frame);
    // The frame that needs the picture must use the worker's result and not decode it a second
    // time.
    EXPECT_EQ(*decoded, 1);
}

// Nobody says when a click was: a long frame before it or behind it must not tear a double click apart.
TEST_F(RenderTest, aDoubleClickIsForWhatWasThereHoweverLongTheFrames) {
    // Half the size of the stage, so the pixel (500, 50) from the top left is the point (1000, 720
    // - 100), where the boxes stand.
    open({640, 360});
    Clock::takeOver();
    const auto press = [&](Uint32 type) {
        SDL_Event event{};
        event.type = type;
        event.button.button = SDL_BUTTON_LEFT, event.button.x = 500, event.button.y = 50;
        SDL_PushEvent(&event);
    };
    const auto frame = [&](double seconds) {
        window->readInput();
        director.step(seconds);
    };
    constexpr double Short = 1. / 60, Long = 0.6;
    // Pauses of up to 0.1 s make the second press part of a double click, which the box opened in
    // between must not get. After 0.4 s it is a click of its own and is heard. The long frames
    // last 0.6 s, more than either pause, and yet may not change the outcome.
    for (const auto& [before, behind, pause, isHeard] :
         {std::tuple(Short, Short, 0.1, false), std::tuple(Long, Short, 0.1, false),
          std::tuple(Short, Long, 0., false), std::tuple(Long, Long, 0., false),
          std::tuple(Short, Short, 0.4, true), std::tuple(Long, Short, 0.4, true)}) {
        // A second of short frames, so that the clicks of the last round no longer count.
        for (int i = 0; i < 60; ++i) frame(Short);
        Ref<EditBox> old = make<EditBox>(Size{200, 40}), opened = make<EditBox>(Size{200, 40});
        old->setPosition(1000, 620), opened->setPosition(1000, 620);
        scene->addChild(old);
        frame(before);
        press(SDL_MOUSEBUTTONDOWN), press(SDL_MOUSEBUTTONUP);
        window->readInput();
        // Opened between the two clicks at the same place and above the old box, so the second
        // click would hit it.
        scene->addChild(opened, 1);
        director.touches().overtake();
        director.step(behind);
        // Starts at one short frame because the step above has passed already. With a pause of 0
        // nothing is added.
        for (double passed = Short; passed < pause; passed += Short) frame(Short);
        press(SDL_MOUSEBUTTONDOWN), press(SDL_MOUSEBUTTONUP);
        window->readInput();
        EXPECT_EQ(opened->hasKeyboard(), isHeard) << before << " s, " << behind << " s, " << pause << " s";
        old->removeFromParent(), opened->removeFromParent();
    }
}

TEST_F(RenderTest, mouseFingersAndKeysReachTheStage) {
    open({640, 360});
    Ref<EditBox> box = make<EditBox>(Size{200, 40});
    box->setPosition(1000, 620);
    scene->addChild(box);
    // Each event is read at once, so the checks between the calls see its effect.
    const auto send = [&](Uint32 type, auto fill) {
        SDL_Event event{};
        event.type = type;
        fill(event);
        ownInput.push_back(event);
        EXPECT_TRUE(window->readInput());
    };
    // In pixels from the top left, half as many as points.
    const auto click = [](SDL_Event& event) {
        event.button.button = SDL_BUTTON_LEFT, event.button.x = 500, event.button.y = 50;
    };
    send(SDL_MOUSEBUTTONDOWN, click);
    send(SDL_MOUSEBUTTONUP, click);
    EXPECT_TRUE(box->hasKeyboard());
    const std::string word = "a longer composition than fits into one event";
    // Whoever receives this event has to free its text with SDL_free, so it needs a copy from
    // SDL_strdup.
    send(SDL_TEXTEDITING_EXT, [&](SDL_Event& event) { event.editExt.text = SDL_strdup(word.c_str()); });
    EXPECT_EQ(box->shownText(), word);
    // The finished text takes the place of the composition. Backspace then removes one whole
    // character and not one byte, which leaves "探".
    send(SDL_TEXTINPUT, [](SDL_Event& event) { SDL_strlcpy(event.text.text, "探索", 32); });
    send(SDL_KEYDOWN, [](SDL_Event& event) { event.key.keysym.sym = SDLK_BACKSPACE; });
    SDL_SetClipboardText("险\n家");
    // The key alone adds nothing, since letters arrive as text events. With Ctrl it pastes, and
    // the line break is dropped, as the box has one line: "探" and "险家".
    for (const Uint16 held : {KMOD_NONE, KMOD_RCTRL})
        send(SDL_KEYDOWN,
             [&](SDL_Event& event) { event.key.keysym.sym = SDLK_v, event.key.keysym.mod = held; });
    EXPECT_EQ(box->text(), "探险家");
    send(SDL_KEYDOWN, [](SDL_Event& event) { event.key.keysym.sym = SDLK_RETURN; });
    EXPECT_FALSE(box->hasKeyboard());
    // SDL gives fingers as shares of the window from 0 to 1, so this is the same place as the
    // click.
    const auto finger = [](SDL_Event& event) { event.tfinger.x = 500 / 640.f, event.tfinger.y = 50 / 360.f; };
    send(SDL_FINGERDOWN, finger);
    send(SDL_FINGERUP, finger);
    EXPECT_TRUE(box->hasKeyboard());
}

TEST_F(RenderTest, whatIsTypedWithinOneFrameReachesBothFields) {
    open({640, 360});
    Ref<EditBox> name = make<EditBox>(Size{200, 40}), password = make<EditBox>(Size{200, 40});
    name->setPosition(500, 600), password->setPosition(500, 500);
    scene->addChild(name), scene->addChild(password);
    name->openKeyboard();
    // Tab goes in as a key between two texts, and all three wait in the queue for a single
    // readInput. If changing the field stopped text input, SDL_StopTextInput above would drop
    // "peach" before it arrived.
    for (const char* typed : {"liubei", "\t", "peach"}) {
        SDL_Event event{};
        event.type = *typed == '\t' ? SDL_KEYDOWN : SDL_TEXTINPUT;
        if (event.type == SDL_KEYDOWN)
            event.key.keysym.sym = SDLK_TAB;
        else
            SDL_strlcpy(event.text.text, typed, 32);
        ownInput.push_back(event);
    }
    window->readInput();
    EXPECT_EQ(name->text(), "liubei");
    EXPECT_EQ(password->text(), "peach");
}

TEST_F(RenderTest, anInputMethodFindsTheFieldHoweverFineTheDisplay) {
    Ref<EditBox> box = make<EditBox>(Size{200, 40});
    box->setPosition(1000, 620);
    scene->addChild(box);
    for (const int pixels : {1, 2}) {
        pixelsPerPoint = pixels;
        open({640, 480});  // Half size, with 60 points above.
        box->openKeyboard();
        // The box reaches from 900 to 1100 and its top is at 640. Halved, that is 450 from the
        // left and (720 - 640) / 2 = 40 from the top, plus 60 for the band. The rectangle is in
        // points, so it must be the same with two pixels to a point.
        EXPECT_EQ(std::tuple(typedAt.x, typedAt.y, typedAt.w, typedAt.h), std::tuple(450, 100, 100, 20));
        box->closeKeyboard();
    }
    pixelsPerPoint = 1;
}

TEST_F(RenderTest, withoutADisplayThereIsNoWindow) {
    // Only a window that needs a display can fail here, which is why no kind is given below. The
    // variables stay unset for the rest of the run, but the fixture's offscreen windows do without
    // them.
    window = nullptr;
    unsetenv("DISPLAY");
    unsetenv("WAYLAND_DISPLAY");
    EXPECT_EQ(Window::open({.title = "test"}), nullptr);
}

TEST_F(RenderTest, bandsHoldTheEdgePictures) {
    open({640, 480});  // Half size, with 60 pixels above and below.
    scene->addChild(red());
    // The first picture belongs above the stage and the second below.
    director.setEdges(make<Sprite>(plain(8, 8, 0xff00ff00)), make<Sprite>(plain(8, 8, 0xffff0000)));
    const Image image = shoot();
    // Counted from the bottom, the stage lies from 60 to 420 of the 480 rows. So 450 and 30 are in
    // the bands, and 65 is just inside the stage.
    expectPixel(image, 320, 450, {0, 255, 0}, "above");
    expectPixel(image, 320, 30, {0, 0, 255}, "below");
    expectPixel(image, 320, 65, {255, 0, 0}, "the stage");
    // Places in the frame count from the top left and those on the stage from the bottom left, so
    // 60 down is the stage's upper edge at 720, and 420 down its lower edge at 0.
    EXPECT_EQ(director.fromFrame({0, 60}), (Vec2{0, 720}));
    EXPECT_EQ(director.fromFrame({640, 420}), (Vec2{1280, 0}));
}

}  // namespace
