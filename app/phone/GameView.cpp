// What the shell's GameView says to the game; docs/phones.md describes it. Java finds these by their names.
#include <atomic>
#include <thread>

#include "app/phone/PhoneGame.h"
#include "engine/Notifications.h"
#include "engine/core/Log.h"
#include "engine/input/Keyboard.h"
#include "platform/Shell.h"
#include "platform/java/Java.h"

namespace {

PhoneGame::Folders folders;
std::unique_ptr<PhoneGame> game;  // Of the thread that draws.
std::atomic<std::thread::id> drawingThread;

Size sizeOf(jint width, jint height) { return {static_cast<float>(width), static_cast<float>(height)}; }

// A point of the view, counted from its top left, on the stage.
Vec2 placeOf(float x, float y) { return Director::instance().fromFrame({x, y}); }

void startGame(Size pixels) {
    game = PhoneGame::start(folders, pixels);
    if (!game) return;
    Keyboard::instance().onShown = [](bool isShown, Rect) {
        Shell::call("com/zozereror/game/GameView", "showKeyboard", {isShown});
    };
}

// At once where the game's own thread says it: the last frame may have been drawn.
void tell(std::function<void()> news) {
    if (std::this_thread::get_id() == drawingThread)
        news();
    else
        AppWindow::tell(std::move(news));
}

void pressKey(int key) {
    enum Key { Backspace, Return, Tab };
    Keyboard& keyboard = Keyboard::instance();
    if (key == Backspace) keyboard.backspace();
    if (key == Return) keyboard.pressReturn();
    if (key == Tab) keyboard.pressTab();
}

}  // namespace

#define VIEW(type, method) extern "C" JNIEXPORT type JNICALL Java_com_zozereror_game_GameView_##method

VIEW(void, setFolders)(JNIEnv* java, jclass, jstring resources, jstring data) {
    folders = {Java::textOf(java, resources) + '/', Java::textOf(java, data) + '/'};
}

VIEW(void, surfaceCreated)(JNIEnv*, jclass, jint width, jint height) {
    drawingThread = std::this_thread::get_id();
    if (!game) return startGame(sizeOf(width, height));
    game->window().restore();
    game->window().resize(sizeOf(width, height));
    Notifications::post("event_come_to_foreground");
}

VIEW(void, surfaceChanged)(JNIEnv*, jclass, jint width, jint height) {
    if (game) game->window().resize(sizeOf(width, height));
}

VIEW(jboolean, drawFrame)(JNIEnv*, jclass) {
    if (game && game->drawFrame()) return JNI_TRUE;
    game = nullptr;
    return JNI_FALSE;
}

VIEW(void, toBackground)(JNIEnv*, jclass) {
    tell([] {
        if (game) game->window().onBackground();
    });
}

VIEW(void, toForeground)(JNIEnv*, jclass) {
    tell([] {
        if (game) game->window().onForeground();
    });
}

VIEW(void, touch)(JNIEnv*, jclass, jint kind, jint finger, jfloat x, jfloat y) {
    if (kind < 0 || kind > static_cast<int>(FingerEvent::Kind::Cancelled)) return;
    AppWindow::tell([=] {
        Director::instance().touches().dispatch({{FingerEvent::Kind(kind), finger, placeOf(x, y)}});
    });
}

VIEW(void, type)(JNIEnv* java, jclass, jstring text) {
    AppWindow::tell([text = Java::textOf(java, text)] { Keyboard::instance().type(text); });
}

VIEW(void, compose)(JNIEnv* java, jclass, jstring text) {
    AppWindow::tell([text = Java::textOf(java, text)] { Keyboard::instance().compose(text); });
}

VIEW(void, press)(JNIEnv*, jclass, jint key) {
    AppWindow::tell([key] { pressKey(key); });
}

VIEW(void, keyboardCovers)(JNIEnv*, jclass, jint height) {
    AppWindow::tell([height] {
        const Director& director = Director::instance();
        const float top = director.frameSize().height - static_cast<float>(height);
        const Vec2 corner = placeOf(0, director.frameSize().height);
        const float width = placeOf(director.frameSize().width, 0).x - corner.x;
        Keyboard::instance().cover(height > 0 ? Rect{corner.x, corner.y, width, placeOf(0, top).y - corner.y}
                                              : Rect{});
    });
}
