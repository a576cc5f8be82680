#include <malloc.h>

#include <cstdio>
#include <filesystem>

#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Entry/GameServer/MUpdate.h"
#include "app/DataFolder.h"
#include "app/Desk/DeskShell.h"
#include "app/Game.h"
#include "app/Loop.h"
#include "app/Options.h"
#include "app/Servers.h"
#include "app/Signals.h"
#include "engine/Audio.h"
#include "engine/Director.h"
#include "engine/core/Clock.h"
#include "engine/core/Files.h"
#include "engine/core/Random.h"
#include "engine/work/Http.h"
#include "tools/driver/BattleSteps.h"
#include "tools/driver/GuideSteps.h"
#include "tools/driver/PageSteps.h"
#include "tools/driver/Roam.h"
#include "tools/driver/ShellSteps.h"
#include "tools/driver/TableSteps.h"
#include "tools/gallery/Gallery.h"

// Made-up time begins on a Wednesday at 10:30 in the server's zone, so that a run is the same on any day.
constexpr double MadeUpMorning = 1799202600;

int main(int count, char** words) {
    int status = 0;
    const auto options = Options::read(count, words, status);
    if (!options) return status;
    Tile::isPreparingAhead = options->paintsAsItGoes();
    // Pixels and sounds come and go in large blocks. Left to itself the heap soon keeps those for good.
    if (options->paintsAsItGoes()) mallopt(M_MMAP_THRESHOLD, 128 << 10);
    if (options->fast) {
        Clock::takeOver(MadeUpMorning);
        seedRandom(1);
    }
    const auto here = std::filesystem::canonical("/proc/self/exe").parent_path();
    const std::string resources = (here / "../resources").lexically_normal().string();
    Files::setPackageRoots({resources});
    Files::setWritableDir(options->data);
    Game::setSearchPaths();
    endWhenTold();
    DataFolder folder;
    if (!folder.open(*options)) return 1;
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
    if (options->window == Window::Kind::Display) Audio::open();
    {
        Session session;
        Game game(servers.settings());
        window->onBackground = [&game] { game.toBackground(); };
        window->onForeground = [&game] { game.toForeground(); };
        setUpDeskShell(servers.settings().channelUrl);
        GalleryPage::addStep();
        addBattleSteps();
        addGuideSteps();
        addShellSteps();
        addTableSteps();
        addPageSteps(resources + "/general/ccb/");
        Roam::addStep();
        game.start();
        if (!options->gallery.empty() && !GalleryPage::open(options->gallery)) {
            std::fputs("No such page. There are:", stderr);
            for (const std::string& name : GalleryPage::names()) std::fprintf(stderr, " %s", name.c_str());
            std::fputs("\n", stderr);
            return 2;
        }
        if (!options->player.empty() && !servers.enterAs(options->player)) {
            std::fputs("No such player. The client's own server has: new veteran\n", stderr);
            return 2;
        }
        status = Loop(*options, *window, servers).run();
        Http::stop();
        director.close();
    }
    Audio::close();
    return status;
}
