/*
 * Opens the registered views from their own scene files and then from files that hold almost
 * nothing, and judges them by what the log says. The constructor maps each class that a scene file
 * names to that file, and installs a log sink that gathers warnings about scene files in one
 * string. The first test empties this string after each view, so that a complaint is charged to
 * the view that caused it. The second test only needs the run to survive.
 */
#include <filesystem>
#include <map>
#include <mutex>
#include <set>

#include "Classes/Modules/Entry/GameServer/MUpdate.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/scene/Bindings.h"
#include "tests/support/Game.h"
#include "tests/support/Requests.h"
#include "tests/support/TempDir.h"

namespace {

// Every view of the game with the scene file that names its class: what the one wants and the other lacks is
// a fault, and so is a view without a file.
struct RegisteredViewsTest : GameTest {
    RegisteredViewsTest() {
        Files::setWritableDir(dir.path());
        MUpdate::instance()->registDependencies({}, [] {});
        setLogSink([this](LogLevel level, std::string_view line) {
            const std::lock_guard lock(mutex);
            const auto has = [&](const char* words) { return line.find(words) != line.npos; };
            const bool isOfSceneFile =
                line.starts_with("missing ") || line.starts_with("ccb/") || has("the member");
            if (level >= LogLevel::Warning && isOfSceneFile) faults += "  " + std::string(line) + '\n';
        });
        const std::string folder = std::filesystem::absolute(RESOURCES "/general/ccb/");
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
            if (!entry.is_regular_file()) continue;
            // Kept relative to the ccb folder, the form in which load() gets it below. If two
            // files name the same class, the one visited last stays.
            const std::string file = std::filesystem::relative(entry.path(), folder).string();
            files[SceneFile::rootClass(file)] = file;
        }
    }
    // The sink writes to members of this object, so it has to go before they are destroyed.
    ~RegisteredViewsTest() override { setLogSink(nullptr); }

    TempDir dir;
    Requests requests{log};
    std::mutex mutex;
    std::string faults;
    std::map<std::string, std::string> files;  // By the class that the first line names.
};

// They open only together, as BattlePlayTest does.
const std::set<std::string> partsOfBattle = {"BattleScene", "BattleHeroPannel", "BattteTopPannle",
                                             "HeroExchange"};

TEST_F(RegisteredViewsTest, everyViewFindsWhatItLooksFor) {
    // With an empty registry the loop would pass without having looked at anything.
    EXPECT_GT(RegisteredView::all().size(), 20u);
    for (const RegisteredView& registered : RegisteredView::all()) {
        const std::string name = classNameOf(*registered.type);
        const auto file = files.find(name);
        if (!registered.load) {
            EXPECT_TRUE(file == files.end() || partsOfBattle.contains(name)) << name << " isn't looked at";
            continue;
        }
        if (file == files.end()) {
            ADD_FAILURE() << name << " has no scene file";
            continue;
        }
        director.run(registered.load(file->second));
        pass(1);
        // The exchange also empties the string for the next view.
        EXPECT_EQ(std::exchange(faults, ""), "") << name << " in " << file->second;
    }
}

TEST_F(RegisteredViewsTest, noViewDiesOfWhatItsFileLacks) {
    Files::addSearchPathInFront(dir.path());
    for (const RegisteredView& registered : RegisteredView::all()) {
        const std::string name = classNameOf(*registered.type);
        if (!registered.load || !files.contains(name)) continue;
        // The file's whole content is the class name, so whatever else the view looks for is
        // absent.
        dir.write("ccb/cut/" + name + ".ccbi", name);
        director.run(registered.load("cut/" + name));
        pass(1);
    }
    // Complaints are expected here; to have come this far is the result.
    faults.clear();
}

}  // namespace
