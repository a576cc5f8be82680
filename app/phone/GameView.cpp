// What the shell's GameView says to the game; docs/phones.md describes it.
#include <atomic>
#include <chrono>
#include <future>
#include <thread>

#include "app/phone/PhoneGame.h"
#include "engine/Audio.h"
#include "engine/Notifications.h"
#include "engine/core/Log.h"
#include "engine/input/Keyboard.h"
#include "engine/work/Http.h"
#include "engine/work/MainQueue.h"
#include "platform/Device.h"
#include "platform/LocalNotifications.h"
#include "platform/Shell.h"
#include "platform/java/Java.h"

namespace {

PhoneGame::Folders folders;
// Of the thread that draws. Never destroyed: the process may end in the middle of a game, and what that uses
// would go first.
std::unique_ptr<PhoneGame>& game = *new std::unique_ptr<PhoneGame>;
std::atomic<std::thread::id> drawingThread;  // While there is a game.

Size sizeOf(jint width, jint height) { return {static_cast<float>(width), static_cast<float>(height)}; }

// A point of the view, counted from its top left, on the stage.
Vec2 placeOf(float x, float y) { return Director::instance().fromFrame({x, y}); }

// --- The keyboard on the screen

bool isKeyboardLeft = false;  // Nobody types any more, and the shell hasn't heard.

void showKeyboard() {
    isKeyboardLeft = false;
    const TextReceiver* receiver = Keyboard::instance().receiver();
    Shell::call("com/zozereror/game/GameView", "showKeyboard",
                {receiver ? static_cast<int>(receiver->keyboardKind()) : 0});
}

// A finger that leaves a field may be on its way to the next one, and the keyboard would jump.
void hideKeyboardUnlessWanted() {
    if (isKeyboardLeft && !Director::instance().touches().isDown()) showKeyboard();
}

// ---

// An app may stay, and begin anew after the end of a game.
void clearAfterLastGame() {
    if (!Device::isQuitting()) return;
    MainQueue::clear();
    Http::restart();
    Device::stay();
}

void startGame(Size pixels) {
    clearAfterLastGame();
    game = PhoneGame::start(folders, pixels);
    if (!game) return;
    Keyboard::instance().onShown = [](bool isShown, Rect) {
        isShown ? showKeyboard() : void(isKeyboardLeft = true);
    };
    Keyboard::instance().onWantedAgain = showKeyboard;
    LocalNotifications::cancelAll();  // The player is here.
}

// Between frames as well as before each: one that took long, or a start, may be the last for a while.
void hear() {
    if (game) game->window().readInput();
}

// At once where the game's own thread says it, after what others have said before: the last frame may have
// been drawn.
void tell(std::function<void()> news) {
    AppWindow::tell(std::move(news));
    if (std::this_thread::get_id() == drawingThread) hear();
}

// --- What Java calls

void setFolders(JNIEnv* java, jclass, jstring resources, jstring data) {
    folders = {Java::textOf(java, resources) + '/', Java::textOf(java, data) + '/'};
}

void surfaceCreated(JNIEnv*, jclass, jint width, jint height) {
    drawingThread = std::this_thread::get_id();
    if (!game) {
        startGame(sizeOf(width, height));
        return hear();
    }
    game->window().restore();
    game->window().resize(sizeOf(width, height));
    Notifications::post("event_come_to_foreground");
}

void surfaceChanged(JNIEnv*, jclass, jint width, jint height) {
    if (game) game->window().resize(sizeOf(width, height));
}

jboolean drawFrame(JNIEnv*, jclass) {
    if (game && game->drawFrame()) {
        hear();
        hideKeyboardUnlessWanted();
        return JNI_TRUE;
    }
    game = nullptr;
    drawingThread = std::thread::id();
    if (isKeyboardLeft) showKeyboard();
    return JNI_FALSE;
}

// Said elsewhere, it waits for the next frame: that may be the last one, and the reminders are scheduled in
// it.
void toBackground(JNIEnv*, jclass) {
    const auto heard = std::make_shared<std::promise<void>>();
    const std::future<void> answer = heard->get_future();
    tell([heard, leftAt = Clock::steady()] {
        game->window().onBackground(leftAt);
        heard->set_value();
    });
    // Where nothing is drawn the next game hears it as it starts.
    const std::thread::id drawing = drawingThread;
    if (drawing == std::thread::id() || drawing == std::this_thread::get_id()) return;
    if (answer.wait_for(std::chrono::seconds(1)) == std::future_status::ready) return;
    Audio::silenceMusic();
    logWarning("No frame was drawn after toBackground: the reminders wait for the next one");
}

void toForeground(JNIEnv*, jclass) {
    tell([] { game->window().onForeground(); });
}

void touch(JNIEnv*, jclass, jint kind, jint finger, jfloat x, jfloat y) {
    if (kind < 0 || kind > static_cast<int>(FingerEvent::Kind::Cancelled)) return;
    AppWindow::tell([=, at = Clock::steady()] {
        Director::instance().touches().dispatch({{FingerEvent::Kind(kind), finger, placeOf(x, y), at}});
    });
}

void type(JNIEnv* java, jclass, jstring text) {
    AppWindow::tell([text = Java::textOf(java, text)] { Keyboard::instance().type(text); });
}

void compose(JNIEnv* java, jclass, jstring text) {
    AppWindow::tell([text = Java::textOf(java, text)] { Keyboard::instance().compose(text); });
}

void press(JNIEnv*, jclass, jint key) {
    enum Key { Backspace, Return, Tab };
    AppWindow::tell([key] {
        Keyboard& keyboard = Keyboard::instance();
        if (key == Backspace) keyboard.backspace();
        if (key == Return) keyboard.pressReturn();
        if (key == Tab) keyboard.pressTab();
    });
}

void keyboardCovers(JNIEnv*, jclass, jint height) {
    AppWindow::tell([height] {
        const Director& director = Director::instance();
        const float top = director.frameSize().height - static_cast<float>(height);
        const Vec2 corner = placeOf(0, director.frameSize().height);
        const float width = placeOf(director.frameSize().width, 0).x - corner.x;
        Keyboard::instance().cover(height > 0 ? Rect{corner.x, corner.y, width, placeOf(0, top).y - corner.y}
                                              : Rect{});
    });
}

const Java::Natives view("com/zozereror/game/GameView", {{"setFolders", &setFolders},
                                                         {"surfaceCreated", &surfaceCreated},
                                                         {"surfaceChanged", &surfaceChanged},
                                                         {"drawFrame", &drawFrame},
                                                         {"toBackground", &toBackground},
                                                         {"toForeground", &toForeground},
                                                         {"touch", &touch},
                                                         {"type", &type},
                                                         {"compose", &compose},
                                                         {"press", &press},
                                                         {"keyboardCovers", &keyboardCovers}});

}  // namespace
