#include <cstdio>
#include <filesystem>

#include "Classes/ModuleBase/MNetwork.h"
#include "Classes/Modules/GameServer/MUpdate.h"
#include "Classes/Modules/GameServer/ResConfig.h"
#include "Classes/ViewBase/Widgets.h"
#include "app/Loop.h"
#include "app/Options.h"
#include "app/Requests.h"
#include "app/Servers.h"
#include "engine/Actions.h"
#include "engine/Director.h"
#include "engine/Layer.h"
#include "engine/Sprite.h"
#include "engine/core/Clock.h"
#include "engine/core/Files.h"
#include "engine/text/Label.h"
#include "tools/gallery/Gallery.h"

namespace {

Ref<Node> firstScene() {
    Ref<Node> scene = make<Layer>();
    scene->addChild(make<GradientLayer>(GradientLayer::End{{24, 36, 66}}, GradientLayer::End{{8, 10, 24}}));
    Ref<Label> title = make<Label>("勇者の旅　开始游戏", 48);
    title->setOutline({{0, 0, 0}, 2});
    title->setPosition(640, 400);
    title->run(act::forever(act::sequence({act::fadeTo(1, 120), act::fadeTo(1, 255)})));
    scene->addChild(title);
    return scene;
}

}  // namespace

int main(int count, char** words) {
    int status = 0;
    const auto options = Options::read(count, words, status);
    if (!options) return status;
    if (options->fast) Clock::takeOver();
    const auto here = std::filesystem::canonical("/proc/self/exe").parent_path();
    Files::setPackageRoots({(here / "../resources").lexically_normal().string()});
    Files::setSearchPaths(
        {"general/download/images", "general/download", "general/images", "general", "jp", "40", ""});

    if (!options->data.empty()) Files::setWritableDir(options->data);
    MUpdate::finishInterrupted();
    Servers servers;
    if (!servers.open(*options)) return 1;

    Director director;
    const auto window = Window::open({.title = "Heroes", .size = options->size, .kind = options->window});
    if (!window) {
        std::fputs(
            "There is no display to open a window on. Without one: ./run --offscreen --drive steps.txt\n",
            stderr);
        return 1;
    }
    Session session;
    ResConfig::sharedResConfig()->fetchWhatIsMissing();
    registerWidgets();
    director.setOverlay(make<Node>());
    MNetwork::instance()->setUp(servers.settings(), requestHost());
    GalleryPage::addStep();
    director.run(firstScene());
    return Loop(*options, *window).run();
}
