#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/Modules/Entry/GameServer/MUpdate.h"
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

struct Listener : Object, UpdateDelegateProtocol {
    void onProgress_update(int loaded) override { story += std::to_string(loaded) + " "; }
};

TEST_F(TableLoading, loadsOneManagerAStepAndOnlyOnce) {
    MUpdate& update = *MUpdate::instance();
    update.registDependencies({tables, nullptr, tables}, [] { story += "go "; });
    const Ref<Listener> listener = make<Listener>();
    update.setDelegate(listener);
    const auto steps = [&](int count) {
        story.clear();
        for (int i = 0; i < count; ++i) update.loadDependencies();
        return story;
    };
    EXPECT_EQ(steps(5), "0 load 1 2 load 3 go ");
    EXPECT_EQ(steps(1), "go ") << "a second login reads nothing again";
    update.setUpdateIndex();
    EXPECT_EQ(steps(2), "0 load 1 ");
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
    for (const char* unreadable : {"json/b.json", "json/missing.json"}) {
        EXPECT_FALSE(Table::loadJsonFile(unreadable, table));
        EXPECT_EQ(table.write(), "[1]");
    }
}

}  // namespace
