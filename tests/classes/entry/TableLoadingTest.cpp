/*
 * Covers how tables get loaded at login and which copy of a table is used. MUpdate works through
 * its registered managers while a page runs, one a step, and then calls the final callback. Table
 * reads JSON from the download directory and falls back to the package; a bad file leaves the rows
 * as they were.
 */
#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/Modules/Entry/GameServer/MUpdate.h"
#include "engine/Director.h"
#include "tests/support/Managers.h"

namespace {

class TableLoading : public ManagerTest {};

std::string story;

struct Tables : MUpdateDependency {
    void onUpdateFinished() override { story += "load "; }
};

MUpdateDependency* tables() {
    static Tables tables;
    return &tables;
}

TEST_F(TableLoading, loadsOneManagerAStepAndOnlyOnce) {
    MUpdate& update = *MUpdate::instance();
    // The null entry loads nothing but still takes a step. The count is reported before the first
    // load and after each step, which gives 0 load 1, then 2 for the null, then load 3 and go.
    update.registDependencies({tables, nullptr, tables}, [] { story += "go "; });
    Director director;
    const auto load = [&](int frames) {
        story.clear();
        const Ref<Node> page = make<Node>();
        director.run(page);
        update.loadDependencies(*page, [](int loaded) { story += std::to_string(loaded) + " "; });
        for (int i = 0; i < frames; ++i) director.step(0.1);
        return story;
    };
    EXPECT_EQ(load(9), "0 load 1 2 load 3 go ");
    EXPECT_EQ(load(9), "go ") << "a second login reads nothing again";
    update.setUpdateIndex();
    EXPECT_EQ(load(1), "0 load 1 ") << "a page that goes loads no more";
}

TEST_F(TableLoading, prefersTheDownloadedTableWhenItCanBeRead) {
    Files::setPackageRoots({dir / "package"});
    dir.write("package/general/download/json/a.json", "[1]");
    JsonValue table;
    EXPECT_TRUE(Table::loadJsonFile("json/a.json", table));
    EXPECT_EQ(table.write(), "[1]");
    dir.write("download/json/a.json", "[2]");
    EXPECT_TRUE(Table::loadJsonFile("json/a.json", table));
    EXPECT_EQ(table.write(), "[2]");
    dir.write("download/json/a.json", "[2");
    EXPECT_TRUE(Table::loadJsonFile("json/a.json", table));
    EXPECT_EQ(table.write(), "[1]") << "a broken download";

    dir.write("download/json/b.json", "");
    // Neither name has a readable copy anywhere, so the call fails and table must keep its earlier
    // value.
    for (const char* unreadable : {"json/b.json", "json/missing.json"}) {
        EXPECT_FALSE(Table::loadJsonFile(unreadable, table));
        EXPECT_EQ(table.write(), "[1]");
    }
}

TEST_F(TableLoading, anUpdateCanTakeBackTheLastRowButNothingBrokenCan) {
    Table table("json/a.json");
    // The order of the rows matters, as one table goes through them all and a refused text keeps
    // the count from before. "[3]" leaves 1, so 2 after the cut string proves that it was
    // accepted. The text in another encoding has a single element, so 2 there proves that it was
    // refused.
    for (const auto& [text, rows] : {std::pair(R"({"1": {}, "2": {}})", 2),
                                     {"{", 2},
                                     {"", 2},
                                     {"null", 2},
                                     {"7", 2},
                                     {"{}", 0},
                                     {"[3]", 1},
                                     {"[\"cut \xe5\xa4\", 2]", 2},
                                     {"[\"\xb2\xe2\xca\xd4\xc9\xcc\xb5\xea\"]", 2},  // In another encoding.
                                     {"[]", 0}}) {
        dir.write("download/json/a.json", text);
        table.load();
        EXPECT_EQ(table.rows().size(), rows) << text;
    }
}

}  // namespace
