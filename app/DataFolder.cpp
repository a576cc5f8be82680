/*
 * Claims the writable folder for this process and reports whether the game may go on. If the claim
 * fails and there is a real display, a small stage is set up just to show the reason, and is taken
 * down again before open returns. Other kinds of window get no message, only the false.
 */
#include "app/DataFolder.h"

#include <chrono>
#include <thread>

#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Entry/GameServer/MUpdate.h"
#include "Classes/ViewBase/Dialogs/VWPrompt.h"
#include "Classes/Wiring/Widgets.h"
#include "Classes/Wiring/Wiring.h"
#include "app/Options.h"
#include "engine/Director.h"
#include "engine/core/Files.h"
#include "platform/Device.h"

namespace {

// On an empty stage, for there will be no game. Whoever started the client by a click sees no terminal.
void tellBeforeLeaving(const Options& options, const std::string& text) {
    constexpr double Frame = 1.0 / 60;
    Director director;
    const auto window = Window::open({.title = "Heroes", .size = options.size});
    if (!window) return;
    const Session session;
    wireFeatures();
    registerWidgets();
    director.run(make<Node>());
    bool isRead = false;
    // Without a prompt nothing could ever set isRead, so the loop below isn't entered.
    if (const Ref<VWPrompt> prompt = VWPrompt::createFromCCB([&] { isRead = true; }, {.body = text}))
        prompt->addTo(director.runningScene());
    else
        return;
    // Ends when the prompt is answered, the window is closed or the device is quitting, whichever
    // comes first.
    while (!isRead && window->readInput() && !Device::isQuitting()) {
        director.step(Frame);
        window->drawStage();
        std::this_thread::sleep_for(std::chrono::duration<double>(Frame));
    }
    director.close();
}

}  // namespace

bool DataFolder::open(const Options& options) {
    using enum OwnFolder::Claim;
    const OwnFolder::Claim claim = m_folder.claim(Files::writableDir(), &MUpdate::finishInterrupted);
    if (claim != Granted && options.window == Window::Kind::Display)
        tellBeforeLeaving(options, claim == Taken ? "游戏已经在运行了。"
                                                  : "无法在这个文件夹里保存游戏，请检查磁盘空间和权限：\n" +
                                                        Files::writableDir());
    return claim == Granted;
}
