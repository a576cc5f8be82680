// What the loading of tables makes of bad ones. What pages make of them is played by tests/tables/.
#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/ModuleBase/Tables/TableCheck.h"
#include "engine/core/Log.h"
#include "tests/support/Managers.h"
#include "tests/support/Tables.h"

namespace {

namespace fs = std::filesystem;

// The shipped tables are links in a folder of the test's own, so that each can be taken away.
class SpoiltTables : public ManagerTest {
protected:
    // Builds a package of links and makes it the only package root. The link targets are made
    // absolute because a relative one would be resolved from the link's own folder. The log sink
    // comes last, so the log starts empty for the test.
    SpoiltTables() {
        fs::create_directories(folder);
        for (const auto& table : fs::directory_iterator(fs::absolute(RESOURCES "/general/download/json")))
            fs::create_symlink(table, folder / table.path().filename());
        fs::create_symlink(fs::absolute(RESOURCES "/general/language.json"),
                           package / "general/language.json");
        Files::setPackageRoots({package.path()});
        setLogSink([this](LogLevel, std::string_view line) { log += std::string(line) + '\n'; });
    }
    // The sink writes to a member through this, so it has to go before the members are destroyed.
    ~SpoiltTables() override { setLogSink(nullptr); }

    // Must stay declared before the folder, whose path is built from it.
    TempDir package;
    const fs::path folder = package / "general/download/json";
    std::string log;
};

// Loads once without any table to learn which ones are asked for, then once for each of those with
// only that one missing.
TEST_F(SpoiltTables, eachOneThatALoginMissesIsNamed) {
    const fs::path aside = package / "aside";
    fs::rename(folder, aside);
    loadAllTables();
    // Taking the text out also empties the log for the next load.
    const std::string wanted = std::exchange(log, "");
    fs::rename(aside, folder);

    int missed = 0;
    // The listing is copied first, since the loop renames entries of the very folder it would be
    // reading.
    for (const fs::path& table : std::vector<fs::path>(fs::directory_iterator(folder), {})) {
        const std::string line = "The table json/" + table.filename().string() + " can't be read\n";
        if (wanted.find(line) == wanted.npos) continue;
        fs::rename(table, aside);
        loadAllTables();
        fs::rename(aside, table);
        // The missing table must be the first complaint, ahead of any that follow from it.
        EXPECT_TRUE(std::exchange(log, "").starts_with(line)) << line;
        ++missed;
    }
    // Without this the test would pass if the wording of the log changed and no line matched.
    EXPECT_GT(missed, 30);
}

TEST_F(SpoiltTables, aDownloadThatIsNoTableGivesWayToTheShippedOne) {
    // The first two are no complete JSON; the other three can be parsed but hold no table.
    for (const char* content : {"", "{\"a\": ", "7", "\"oops\"", "null"}) {
        ASSERT_TRUE(Files::writeSafely(dir / "download/json/stem.json", content));
        JsonValue table;
        EXPECT_TRUE(Table::loadJsonFile("json/stem.json", table));
        EXPECT_TRUE(table.has("invite")) << content;
        EXPECT_NE(std::exchange(log, "").find("json/stem.json"), std::string::npos) << content;
    }
}

TEST(TableCheck, onlyKindsThatWereNeverShippedAreFlaws) {
    // The field detail is shipped both as a number and as a text, so either kind is fine in any
    // record.
    const JsonValue shipped =
        JsonValue::parse(R"({"a": {"hp": 1, "detail": 2, "drops": [{"num": 1}]}, "b": {"detail": "2"}})");
    // An empty flawAt means no flaw. New records, new fields and null pass, but hp as a text does
    // not, because it was shipped only as a number.
    const struct {
        const char *table, *flawAt;
    } cases[] = {
        {R"({"new": {"hp": 1.5, "detail": "x", "drops": [], "novel": true}, "gone": null})", ""},
        {R"({"a": {"hp": "1"}})", "a/hp"},
        {R"({"a": {"hp": 1}, "b": 7})", "b"},
        {R"({"a": {"drops": [{"num": 1}, {"num": []}]}})", "a/drops/num"},
        {R"([{"hp": 1}, {"detail": false}])", "1/detail"},
    };
    for (const auto& [table, flawAt] : cases) {
        const std::string flaw = flawOfTable(JsonValue::parse(table), shipped);
        // The flaw begins with its path, which ends at the first space. Without a flaw the text is
        // empty and stays so.
        EXPECT_EQ(flaw.substr(0, flaw.find(' ')), flawAt) << table;
    }
}

}  // namespace
