#include <cstdio>

#include "app/Desk.h"
#include "platform/Browser.h"
#include "tools/driver/BattleSteps.h"
#include "tools/driver/GuideSteps.h"
#include "tools/driver/PageSteps.h"
#include "tools/driver/Roam.h"
#include "tools/driver/ShellSteps.h"
#include "tools/driver/TableSteps.h"
#include "tools/gallery/Gallery.h"
#include "tools/workbench/ChannelStep.h"
#include "tools/workbench/ScriptedLoop.h"
#include "tools/workbench/Servers.h"
#include "tools/workbench/TestStore.h"
#include "tools/workbench/WorkbenchOptions.h"

namespace {

void addSteps() {
    GalleryPage::addStep();
    addBattleSteps();
    addGuideSteps();
    addShellSteps();
    addTableSteps();
    addPageSteps(Desk::resources() + "/general/ccb/");
    Roam::addStep();
}

// Where the run begins, if not at the logo. False, after a word on standard error, when there is no such
// place.
bool enterWhereAsked(const WorkbenchOptions& options, Servers& servers) {
    if (!options.gallery.empty() && !GalleryPage::open(options.gallery)) {
        std::fputs("No such page. There are:", stderr);
        for (const std::string& name : GalleryPage::names()) std::fprintf(stderr, " %s", name.c_str());
        std::fputs("\n", stderr);
        return false;
    }
    if (!options.player.empty() && !servers.enterAs(options.player)) {
        std::fputs("No such player. The client's own server has: new veteran\n", stderr);
        return false;
    }
    return true;
}

}  // namespace

// The client, and with it all that we build and test with: a server of its own, scripts, a gallery of widgets
// and a store that takes no money.
int main(int count, char** words) {
    WorkbenchOptions options;
    if (const auto status = options.read(count, words)) return *status;
    if (options.fast) ScriptedLoop::makeUpTime();
    const Desk desk(options);
    if (!desk.isOpen()) return 1;
    const auto settings = desk.settings();
    Servers servers;
    if (!settings || !servers.open(*settings, options)) return 1;
    return desk.play(servers.settings(), [&](Window& window) {
        openTestStore(servers.settings().channelUrl);
        addChannelStep(servers.settings().channelUrl);
        addSteps();
        if (!options.script.empty()) Browser::recordOnly();
        return enterWhereAsked(options, servers) ? ScriptedLoop(options, window, servers).run() : 2;
    });
}
