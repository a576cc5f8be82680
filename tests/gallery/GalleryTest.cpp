/*
 * Pages of the game are opened and their buttons pressed, with the log and the number of nodes as
 * judges: no warning about a scene file may turn up, and no node may stay behind. The fixture
 * listens to the log as long as it lives and collects the lines that concern scene files. Lists of
 * buttons are gathered from the running page, and they grow stale when a press leads to another
 * one.
 */
#include "tools/gallery/Gallery.h"

#include <mutex>
#include <random>

#include "Classes/Modules/Entry/GameServer/MUpdate.h"
#include "Classes/ViewBase/VWidget.h"
#include "engine/core/Log.h"
#include "engine/input/Menu.h"
#include "libs/UI/UITool.h"
#include "tests/support/Game.h"
#include "tests/support/TempDir.h"

namespace {

struct GalleryTest : GameTest {
    GalleryTest() {
        Files::setWritableDir(dir.path());
        MUpdate::instance()->registDependencies({}, [] {});
        setLogSink([this](LogLevel level, std::string_view line) {
            // The lock lets lines from several threads be added one after another.
            const std::lock_guard lock(mutex);
            const bool isOfSceneFile = line.starts_with("missing ") || line.starts_with("ccb/");
            if (level >= LogLevel::Warning && isOfSceneFile) warnings += std::string(line) + '\n';
        });
    }
    // The sink writes into members of this fixture and must not outlive them.
    ~GalleryTest() override { setLogSink(nullptr); }

    std::vector<Ref<MenuItem>> buttons() {
        // References keep the buttons alive while a caller presses one after the other, even if a
        // press takes the rest off the stage.
        std::vector<Ref<MenuItem>> all;
        UITool::walk(*director.runningScene(), [&](Node& node) {
            if (auto* item = dynamic_cast<MenuItem*>(&node)) all.emplace_back(item);
        });
        return all;
    }
    // Of the page and of what lies above it.
    int countNodes() {
        int nodes = 0;
        for (Node* root : {director.runningScene(), director.overlay()})
            UITool::walk(*root, [&](Node&) { ++nodes; });
        return nodes;
    }

    TempDir dir;
    std::mutex mutex;
    std::string warnings;
};

// Members, handlers and tag paths that a scene file lacks are logged. Whatever a button opens looks for its
// own.
TEST_F(GalleryTest, everyPageFindsWhatItLooksFor) {
    for (const std::string& name : GalleryPage::names()) {
        GalleryPage::open(name);
        // The list is that of the page as it opened: what a press adds is not pressed in turn, and
        // what it removes is skipped.
        for (const Ref<MenuItem>& button : buttons()) {
            if (button->isOnStage()) button->activate();
            pass(0.6);
        }
        // The warnings are emptied here, so that those of one page are not reported again under
        // the next.
        EXPECT_EQ(std::exchange(warnings, ""), "") << name;
    }
}

// Every dialog comes and goes in any order, with taps in between that may hit anything.
TEST_F(GalleryTest, fiveThousandRoundsOfDialogsLeaveNothingBehind) {
    // A fixed seed gives the same choices on each run, so that a failure can be repeated.
    std::mt19937 random(5);
    const auto pickFrom = [&](const std::vector<Ref<MenuItem>>& all) { return all[random() % all.size()]; };
    for (const char* name : {"dialogs", "gains", "toolbox"}) {
        GalleryPage::open(name);
        const int nodes = countNodes();
        std::vector<Ref<MenuItem>> openers = buttons();
        for (int round = 0; round < 2500; ++round) {
            // Some dialogs lead to the game's own pages.
            if (!openers.front()->isOnStage()) {
                pass(1);
                GalleryPage::open(name);
                pass(1);
                openers = buttons();
            }
            pickFrom(openers)->activate();
            for (auto taps = random() % 4; taps > 0; --taps) {
                pass(0.1, 20);
                // Three taps in four go to a button, the fourth to some point of the 1280 by 720
                // stage.
                if (random() % 4 > 0)
                    tap(pickFrom(buttons()).get());
                else
                    tap({static_cast<float>(random() % 1280), static_cast<float>(random() % 720)});
            }
            for (Node* root : {director.runningScene(), director.overlay()})
                UITool::walk(*root, [](Node& node) {
                    // Dialogs are told from other widgets by their swallowing of touches.
                    if (auto* dialog = dynamic_cast<VWidget*>(&node); dialog && dialog->swallowsTouches())
                        dialog->exit();
                });
            pass(0.5, 20);
        }
        GalleryPage::open(name);
        // What is still closing gets time to leave before the nodes are counted.
        pass(5);
        EXPECT_EQ(countNodes(), nodes) << name;
    }
}

// The view of docs/views.md.
TEST_F(GalleryTest, thePurchaseCounts) {
    GalleryPage::open("purchase");
    pass(0.5);
    Node& page = *director.runningScene();
    const auto text = [&](const char* label) { return member(page, label).node()->shownText(); };
    // One piece costs 250 and two cost 2 * 250 = 500. The button for the most leads to 80.
    EXPECT_EQ(text("m_pLabelCount") + ' ' + text("m_pLabelPrice"), "1 250");
    tap(member(page, "m_pMenuItemMore").node());
    EXPECT_EQ(text("m_pLabelCount") + ' ' + text("m_pLabelPrice"), "2 500");
    tap(member(page, "m_pMenuItemMost").node());
    EXPECT_EQ(text("m_pLabelCount"), "80");
    EXPECT_EQ(text("m_pLabelTime"), "01:02:05");
    pass(2);
    EXPECT_EQ(text("m_pLabelTime"), "01:02:03");
}

}  // namespace
