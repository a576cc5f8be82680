#include "benchmarks/Bench.h"
#include "engine/Director.h"
#include "engine/core/Files.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/SceneFile.h"
#include "engine/text/Label.h"
#include "libs/UI/scrolling/UITable.h"

namespace {

constexpr int Frames = 600;

Ref<Node> sceneOf(const Ref<UITable>& table) {
    Ref<Node> scene = make<Node>();
    table->addTo(scene);
    return scene;
}

Ref<Node> makeScene(Size size, int columns, int count) {
    return sceneOf(UITable::create({.size = size,
                                    .cell = {128, 72},
                                    .columns = columns,
                                    .count = [count] { return count; },
                                    .file = "gallery/row",
                                    .fill = [](At cell, int i) { cell.child(2).text(i); }}));
}

// A table that keeps all cells it has made, each with a height of its own.
UITable::Source keptRows(int count) {
    return {.rows = [count] { return count; },
            .columns = [] { return 1; },
            .heightOfRow = [](int row) { return 70.f + static_cast<float>(row % 5); },
            .widthOfColumn = [](int) { return 128.f; },
            .cell =
                [](int row, int) {
                    Ref<UITableCell> cell = UITableCell::create();
                    cell->addChild(SceneFile::load("gallery/row"));
                    at(cell->children()[0], 2).text(row);
                    return cell;
                }};
}

void showFrame() {
    static Canvas canvas;
    Director::instance().step(1.0 / 60);
    Director::instance().draw(canvas);
}

// A frame of a list of five rows in view that a finger throws up and down.
double scrollMs(const Ref<Node>& scene) {
    Director& director = Director::instance();
    director.run(scene);
    const double all = shortestMs(10, [&] {
        for (int frame = 0; frame < Frames; ++frame) {
            const int moment = frame % 20;
            const float way = frame < Frames / 2 ? 25.f : -25.f;
            const auto kind = moment == 0    ? FingerEvent::Kind::Began
                              : moment == 10 ? FingerEvent::Kind::Ended
                                             : FingerEvent::Kind::Moved;
            const float y = 180 - way * 5 + way * static_cast<float>(moment);
            if (moment <= 10) director.touches().dispatch({{kind, 1, {60, y}}});
            showFrame();
        }
    });
    return all / Frames;
}

// Opening: from nothing to the first frame with 100 cells of seven nodes each, all but the drawing by the
// graphics. The first time it reads the scene file, the pictures and the glyphs; the font itself is there.
Figures measureTable() {
    Director director;
    Files::setSearchPaths({"general/images", "general"});
    const auto open = [&] {
        director.run(makeScene({1280, 720}, 10, 100));
        showFrame();
    };
    director.run(make<Label>("0"));
    showFrame();
    const double first = shortestMs(1, open), again = shortestMs(30, open);
    constexpr Size list{128, 360};
    return {{"open_100_cells_first_ms", first},
            {"open_100_cells_ms", again},
            {"scroll_10_rows_ms", scrollMs(makeScene(list, 1, 10))},
            {"scroll_10000_rows_ms", scrollMs(makeScene(list, 1, 10000))},
            {"scroll_10_kept_rows_ms", scrollMs(sceneOf(make<UITable>(keptRows(10), list)))},
            {"scroll_10000_kept_rows_ms", scrollMs(sceneOf(make<UITable>(keptRows(10000), list)))}};
}

const Benchmark table("table", measureTable);

}  // namespace
