/*
 * Compares the first load of a generated scene file with later loads of the same file. The page is
 * written to a temporary folder, which must be among the search paths before SceneFile looks for
 * it, and the folder goes once both times are taken.
 */
#include <filesystem>

#include "benchmarks/Bench.h"
#include "engine/Director.h"
#include "engine/core/Files.h"
#include "engine/scene/SceneFile.h"

namespace {

// A page of 300 nodes, as a designer would lay it out: panels with a picture, texts and a button each.
std::string makePage() {
    std::string page = "node\n";
    for (int i = 0; i < 50; ++i) {
        // Ten panels to a row: i = 23 gives column 3 and row 2, so "420,320".
        const std::string at = std::to_string(i % 10 * 120 + 60) + "," + std::to_string(i / 10 * 130 + 60);
        page += "  slice tag=" + std::to_string(i) + " at=" + at + " size=110,120 picture=ui/kit/panel.png\n";
        page +=
            "    sprite tag=0 at=55,80 picture=ui/kit/head_" + std::to_string(i % 8 + 1) + ".png scale=0.5\n";
        page += "    label tag=1 at=55,30 fontsize=20 text=\"Hero " + std::to_string(i) + "\"\n";
        page +=
            "    menu at=0,0\n      item at=90,100 picture=ui/kit/close.png\n        label fontsize=16 "
            "text=x\n";
    }
    return page;
}

Figures measureScene() {
    Director director;
    const std::string folder = std::filesystem::temp_directory_path() / "client-bench";
    Files::setSearchPaths({"general/images", "general", folder});
    if (!Files::writeSafely(folder + "/ccb/page.ccbi", makePage())) return {};
    // This must come before the repeated loads, which would otherwise leave nothing for a first
    // one to do.
    const double first = shortestMs(1, [] { SceneFile::load("page"); });
    const double again = shortestMs(50, [] { SceneFile::load("page"); });
    std::filesystem::remove_all(folder);
    return {{"first_ms", first}, {"again_ms", again}};
}

const Benchmark scene("scene", measureScene);

}  // namespace
