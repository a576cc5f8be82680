/*
 * Opens a window with OpenGL ES 2 through SDL and ties it to the director, which owns the stage,
 * the frame size and the touches. In each round readInput() turns SDL's events into touches,
 * keyboard input and calls for background and foreground, and drawStage() lists the stage into the
 * canvas, finds the parts that changed and draws those. A window of kind None has neither SDL nor
 * a renderer: it still lists the stage, and the other methods have to do without them.
 */
#include "engine/Window.h"

#include <SDL.h>

#include <algorithm>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/Director.h"
#include "engine/core/Log.h"
#include "engine/draw/Proof.h"
#include "engine/draw/Renderer.h"
#include "engine/input/Keyboard.h"
#include "engine/text/Font.h"

struct Window::Sdl {
    // Throws nothing when a step fails: window or context then stays null, and open() looks at the
    // context to learn how it went.
    Sdl(const Options& options, int colorBitsWithoutAlpha) {
        if (options.kind == Kind::Offscreen) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        // Mouse and fingers are both read in readInput(). If SDL also made the one out of the
        // other, a single press would arrive twice.
        SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
        SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
        SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return;
        // SDL reads these attributes when it creates a window and its context, so they have to be
        // set before.
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
        SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
        // An X display of 16 or 30 bits may have no room for alpha, which then reads as 1.
        for (const int alphaBits : {8, 0}) {
            SDL_GL_SetAttribute(SDL_GL_ALPHA_SIZE, alphaBits);
            if (alphaBits == 0)
                for (const SDL_GLattr color : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE})
                    SDL_GL_SetAttribute(color, colorBitsWithoutAlpha);
            // A window keeps the pixel format it was created with, so the second try needs a new
            // one.
            if (window) SDL_DestroyWindow(window);
            window =
                SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                 static_cast<int>(options.size.width), static_cast<int>(options.size.height),
                                 SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
            // The title bar takes some of the height, and under Wayland so does a panel, which isn't told.
            constexpr float Bars = 64;
            // With Bars, a window 1040 high counts as 1104 and is maximized where only 1080 are
            // usable, though it would fit without its title bar.
            SDL_Rect room;
            if (window && options.kind == Kind::Display &&
                SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window), &room) == 0 &&
                (options.size.width > room.w || options.size.height + Bars > room.h))
                SDL_MaximizeWindow(window);
            if (window) context = SDL_GL_CreateContext(window);
            if (context) break;
        }
    }
    ~Sdl() {
        // In the reverse order of creation: the context belongs to the window, and both need the
        // video system.
        if (context) SDL_GL_DeleteContext(context);
        if (window) SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }

    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
};

Window::Window(const Options& options) : m_options(options) {}

std::unique_ptr<Window> Window::open(const Options& options) {
    std::unique_ptr<Window> window(new Window(options));
    // The size asked for serves until measure() reads the real one at the end. For kind None it
    // stays.
    Director::instance().setFrameSize(options.size);
    Font::setPixelScale(Director::instance().frameScale());
    if (options.kind == Kind::None) return window;
    // Painted in software, a frame reaches an X display through shared memory by GLX and through a socket by
    // EGL, which takes ten milliseconds more. Not every X display has GLX; others don't read the hint. Asked
    // for fewer than 10 bits a colour, EGL may take 8 on a display of 16 or 30 bits, which shows them as
    // noise.
    for (const auto& [byEgl, colorBitsWithoutAlpha] : {std::pair("0", 5), {"1", 10}}) {
        SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, byEgl);
        // Destroys the failed try first. The assignment below alone would build the new one while
        // the old still held the video system, which would then not start afresh under the new
        // hint.
        window->m_sdl = nullptr;
        window->m_sdl = std::make_unique<Sdl>(options, colorBitsWithoutAlpha);
        if (window->m_sdl->context) break;
    }
    const char* const driver = SDL_GetCurrentVideoDriver();
    // Where nothing can be seen the library falls back to drawing for nobody.
    if (!driver || (options.kind == Kind::Display && std::string_view(driver) == "offscreen")) {
        logError("No display");
        return nullptr;
    }
    if (!window->m_sdl->context) {
        logError("No window with OpenGL ES 2: %s", SDL_GetError());
        return nullptr;
    }
    SDL_GL_SetSwapInterval(0);  // What is tried below needn't wait for the screen.
    window->m_renderer = std::make_unique<Renderer>();
    if (window->m_renderer->isSoftware()) {
        window->m_canvas.setTexturesPerBatch(1);
        // Tried only with software. The test draws and swaps real frames, so it needs the renderer
        // and comes before the first frame of the stage.
        window->m_keepsPicture = window->keepsPicture();
    }
    if (options.kind == Kind::Display) SDL_GL_SetSwapInterval(1);
    // Holds a bare pointer to the renderer, as the keyboard's function below does to Sdl. The
    // destructor has to take both back.
    Director::instance().painter = [renderer = window->m_renderer.get()](const Canvas& canvas, float scale) {
        return renderer->picture(canvas, scale);
    };
    Keyboard::instance().onShown = [sdl = window->m_sdl.get()](bool shown, Rect where) {
        SDL_StopTextInput();  // So an input method drops a word that the last field has kept.
        if (!shown) return;
        const Director& director = Director::instance();
        int width = 0;
        SDL_GetWindowSize(sdl->window, &width, nullptr);
        // The library counts in points, each of which may be several pixels.
        const auto points = [share = width / director.frameSize().width](float pixels) {
            return static_cast<int>(pixels * share);
        };
        const float scale = director.frameScale();
        // `where` is in design points with y upwards, SDL wants the upper left corner with y
        // downwards. So the distance from the middle of the design is scaled and set off from the
        // middle of the frame, and the height is counted from where.top().
        const SDL_Rect place{
            points(director.frameSize().width / 2 + (where.x - Director::DesignSize.width / 2) * scale),
            points(director.frameSize().height / 2 - (where.top() - Director::DesignSize.height / 2) * scale),
            points(where.width * scale), points(where.height * scale)};
        SDL_SetTextInputRect(&place);
        SDL_StartTextInput();
    };
    SDL_StopTextInput();
    window->measure();
    return window;
}

Window::~Window() {
    // The director and the keyboard outlive this window. Their functions must go before the
    // members they point to, which are destroyed after this body.
    Keyboard::instance().onShown = nullptr;
    Director::instance().painter = nullptr;
}

// A card may paint into several buffers by turns, software has but one. No driver promises it, so it is
// tried.
bool Window::keepsPicture() {
    // Each round draws one pixel, swaps and reads it back. If the buffers take turns, the one read
    // after the swap holds something older. The shade differs from round to round, so that what an
    // earlier round left in another buffer can't pass for the present one.
    const Rect pixel{0, 0, 1, 1};
    for (const std::uint8_t shade : {1, 2, 3}) {  // Nobody can tell them from black.
        Canvas canvas;
        canvas.clear(pixel);
        canvas.fill(pixel, {shade, 0, 0}, 255);
        m_renderer->draw(canvas, pixel.size(), 1);
        SDL_GL_SwapWindow(m_sdl->window);
        if ((m_renderer->screen(pixel.size()).at(0, 0) & 255) != shade) return false;
    }
    return true;
}

void Window::measure() {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(m_sdl->window, &width, &height);
    // Without a size, the last good one stays. A frame width of 0 would spoil the scale and the
    // division in the keyboard's function.
    if (width <= 0 || height <= 0) return;
    Director::instance().setFrameSize({static_cast<float>(width), static_cast<float>(height)});
    // After setFrameSize(), because the frame scale follows from the size.
    Font::setPixelScale(Director::instance().frameScale());
}

bool Window::readInput() {
    // Without a window there is nothing to read, and the program goes on: only SDL_QUIT gives
    // false.
    if (!m_sdl) return true;
    using Finger = FingerEvent::Kind;
    Director& director = Director::instance();
    Keyboard& keyboard = Keyboard::instance();
    int windowWidth = 1, windowHeight = 1;
    SDL_GetWindowSize(m_sdl->window, &windowWidth, &windowHeight);
    // Takes shares of the window from 0 to 1, as SDL gives them for fingers; mouse() divides to
    // get them. Points and pixels may differ: x = 250 in a window of 1000 points is 0.25, in a
    // frame of 2000 pixels that is pixel 500.
    const auto place = [&](float shareX, float shareY) {
        return director.fromFrame(
            {shareX * director.frameSize().width, shareY * director.frameSize().height});
    };
    std::vector<FingerEvent> fingers;
    // Nobody says when it was: at the earliest just after the last look.
    const double at = std::exchange(m_lookedAt, Clock::steady());
    const auto mouse = [&](Finger kind, int x, int y) {
        fingers.push_back({kind, FingerEvent::Mouse,
                           place(static_cast<float>(x) / static_cast<float>(windowWidth),
                                 static_cast<float>(y) / static_cast<float>(windowHeight)),
                           at});
    };
    std::vector<SDL_Event> events;  // A keyboard that changes its field drops the letters still in the queue.
    for (SDL_Event event; SDL_PollEvent(&event);) events.push_back(event);
    for (const SDL_Event& event : events) {
        switch (event.type) {
            case SDL_QUIT:
                // Leaves at once; touches gathered in this call are not dispatched any more.
                return false;
            case SDL_MOUSEBUTTONDOWN:
                if (event.button.button == SDL_BUTTON_LEFT)
                    mouse(Finger::Began, event.button.x, event.button.y);
                break;
            case SDL_MOUSEMOTION:
                // Moves count only while the left button is held, to match the landing and lifting
                // that the same button makes.
                if (event.motion.state & SDL_BUTTON_LMASK)
                    mouse(Finger::Moved, event.motion.x, event.motion.y);
                break;
            case SDL_MOUSEBUTTONUP:
                if (event.button.button == SDL_BUTTON_LEFT)
                    mouse(Finger::Ended, event.button.x, event.button.y);
                break;
            case SDL_FINGERDOWN:
            case SDL_FINGERMOTION:
            case SDL_FINGERUP: {
                const Finger kind = event.type == SDL_FINGERDOWN     ? Finger::Began
                                    : event.type == SDL_FINGERMOTION ? Finger::Moved
                                                                     : Finger::Ended;
                fingers.push_back({kind, static_cast<int>(event.tfinger.fingerId),
                                   place(event.tfinger.x, event.tfinger.y), at});
                break;
            }
            case SDL_TEXTINPUT:
                keyboard.type(event.text.text);
                break;
            case SDL_TEXTEDITING:
                keyboard.compose(event.edit.text);
                break;
            case SDL_TEXTEDITING_EXT:  // A longer one.
                keyboard.compose(event.editExt.text);
                // SDL allocates this longer text and leaves it to the receiver to free. The events
                // were copied into the vector, but the pointer is the same, so it is freed here
                // and nowhere else.
                SDL_free(event.editExt.text);
                break;
            case SDL_KEYDOWN:
                if (event.key.keysym.sym == SDLK_BACKSPACE) keyboard.backspace();
                if (event.key.keysym.sym == SDLK_TAB) keyboard.pressTab();
                if (event.key.keysym.sym == SDLK_RETURN || event.key.keysym.sym == SDLK_KP_ENTER)
                    keyboard.pressReturn();
                if (event.key.keysym.sym == SDLK_v && (event.key.keysym.mod & KMOD_CTRL)) {
                    // SDL hands out a copy that the caller must free. SDL_free() accepts null, so
                    // both cases end the same way.
                    char* const copied = SDL_GetClipboardText();
                    keyboard.type(copied ? copied : "");
                    SDL_free(copied);
                }
                break;
            case SDL_WINDOWEVENT:
                m_changes.forget();  // It may have been covered, or have another size.
                if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) measure();
                if (event.window.event == SDL_WINDOWEVENT_MINIMIZED && onBackground)
                    onBackground(Clock::steady());
                if (event.window.event == SDL_WINDOWEVENT_RESTORED && onForeground) onForeground();
                break;
            case SDL_RENDER_DEVICE_RESET:
                m_renderer->restore();
                m_changes.forget();
                break;
            default:
                break;
        }
    }
    // All in one call, so that fingers which landed since the last look share their serial. It
    // comes after the loop: by then text, keys and a new window size from the same look have been
    // dealt with.
    if (!fingers.empty()) director.touches().dispatch(fingers);
    return true;
}

void Window::listStage() { Director::instance().draw(m_canvas); }

void Window::drawStage() {
    // Listed even without a renderer, so drawCalls() has batches to count.
    listStage();
    if (!m_renderer) return;
    const Director& director = Director::instance();
    const Raster raster(m_canvas, director.frameSize(), director.frameScale());
    std::vector<PixelBox> parts = m_changes.take(m_canvas, raster);
    // Nothing changed: no drawing and no swap, the window goes on showing its last frame. With a
    // proof the frame is drawn all the same, so that it can be checked.
    if (parts.empty() && !proof) return;
    // If the buffer may hold an older frame, drawing just the changed parts would leave old ones
    // around them. take() has been called before in either case, so m_changes hears of this frame
    // too.
    if (!m_keepsPicture) parts = {raster.whole()};
    m_renderer->draw(m_canvas, raster, parts);
    // Before the swap, after which the buffer's content is no longer certain.
    if (proof) proof->check(*m_renderer, m_canvas, raster, parts);
    SDL_GL_SwapWindow(m_sdl->window);
}

Image Window::picture() {
    if (!m_renderer) return {};
    const Director& director = Director::instance();
    // Draws the whole canvas as it was last listed, without asking the stage again, and reads it
    // back without a swap.
    m_renderer->draw(m_canvas, director.frameSize(), director.frameScale());
    m_changes.forget();  // The window shows another frame.
    return m_renderer->screen(director.frameSize());
}

double Window::shortestFrame() const {
    SDL_DisplayMode mode{};
    // The display index is negative when SDL can't tell, then the first display is asked. A
    // refresh rate of 0 means unknown and falls through to 1 / 60.
    if (m_options.kind == Kind::Display &&
        SDL_GetCurrentDisplayMode(std::max(0, SDL_GetWindowDisplayIndex(m_sdl->window)), &mode) == 0 &&
        mode.refresh_rate > 0)
        return 0.9 / mode.refresh_rate;
    return 1.0 / 60;
}

int Window::drawCalls() const {
    // Without a renderer each batch of the listed canvas counts as one call.
    return m_renderer ? m_renderer->drawCalls() : static_cast<int>(m_canvas.batches().size());
}
