/*
 * Checks that settings and secrets survive on disk, and what becomes of files that are malformed,
 * damaged or unreadable. Values go in through one object and are read back through a second on the
 * same path, so that the file is tested and not the memory. Malformed files are set aside under a
 * longer name, while those that merely can't be opened stay where they are. The secret store tests
 * start from one stored password and gather the log, which must not hold it at the end.
 */
#include "engine/core/Settings.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

#include "engine/core/Log.h"
#include "engine/core/SecretStore.h"
#include "tests/support/TempDir.h"

namespace {

TEST(Settings, comeBackAfterAFlush) {
    TempDir dir;
    Settings settings(dir / "settings.json");
    EXPECT_TRUE(settings.getBool("noon_push", true));
    settings.set("noon_push", false);
    settings.set("version", "1.2.0 测试");
    settings.set("volume", 7);
    settings.set("gone", 1);
    settings.remove("gone");
    // Setting and removing change the memory alone; the file first appears with the flush.
    EXPECT_FALSE(dir.has("settings.json"));
    ASSERT_TRUE(settings.flush());
    // Too late for the flush, so the second object has to find 7 in the file and not 8.
    settings.set("volume", 8);

    const Settings again(dir / "settings.json");
    EXPECT_FALSE(again.getBool("noon_push", true));
    EXPECT_EQ(again.getText("version"), "1.2.0 测试");
    EXPECT_EQ(again.getInt("volume"), 7);
    EXPECT_EQ(again.getInt("gone", -1), -1);
    EXPECT_EQ(again.getInt("version", 3), 3) << "another kind reads as the default";
    EXPECT_EQ(again.getText("volume", "none"), "none");
}

TEST(Settings, brokenFilesAreSetAsideEachForItself) {
    TempDir dir;
    // Each round expects one more '~': settings.json.broken, then settings.json.broken~ and so on.
    // A file set aside earlier is thus not written over by the next.
    std::string aside = "settings.json.broken";
    for (const char* content : {"{\"a\": 1", "", "[1]", "\xFF\0x"}) {
        dir.write("settings.json", content);
        Settings settings(dir / "settings.json");
        EXPECT_EQ(settings.getInt("a", 5), 5);
        EXPECT_EQ(dir.read(aside), content);
        aside += '~';
        settings.set("a", 2);
        EXPECT_TRUE(settings.flush());
        EXPECT_EQ(Settings(dir / "settings.json").getInt("a"), 2);
    }
}

TEST(Settings, aFileThatCannotBeReadForTheMomentIsLeftAlone) {
    TempDir dir;
    dir.writeUnreadable("settings.json");
    Settings settings(dir / "settings.json");
    // The value is held in memory although it couldn't be written, hence the 1 read next.
    EXPECT_FALSE(settings.keep("accounts", 1));
    EXPECT_EQ(settings.getInt("accounts"), 1);
    std::filesystem::remove(dir / "settings.json");
    dir.write("settings.json", R"({"accounts": 3})");
    EXPECT_TRUE(settings.keep("volume", 7)) << "it can be read again";
    const Settings again(dir / "settings.json");
    // Once readable, the file wins over the value held meanwhile: its accounts of 3 stays, not the
    // 1, and volume is added, 3 * 10 + 7 = 37.
    EXPECT_EQ(again.getInt("accounts") * 10 + again.getInt("volume"), 37);
    EXPECT_EQ(dir.count(), 1);
}

TEST(Settings, aFileThatCannotBeReadAtFiveStartsGivesWay) {
    TempDir dir;
    dir.writeUnreadable("settings.json");
    // Four dots are there already, so this start is the fifth. Two files remain at the end,
    // settings.json and the broken one, so this one has to be gone.
    dir.write("settings.json.locked", "....");
    EXPECT_TRUE(Settings(dir / "settings.json").keep("volume", 7));
    EXPECT_EQ(Settings(dir / "settings.json").getInt("volume"), 7);
    EXPECT_TRUE(dir.has("settings.json.broken"));
    EXPECT_EQ(dir.count(), 2);
}

class SecretStoreTest : public ::testing::Test {
protected:
    void SetUp() override {
        setLogSink([this](LogLevel, std::string_view line) { log += line; });
        ASSERT_TRUE(SecretStore(dir / "secrets").set("password", "hunter夜"));
    }
    void TearDown() override {
        // The sink holds a pointer to this fixture and has to go before the fixture does.
        setLogSink(nullptr);
        EXPECT_EQ(log.find("hunter"), std::string::npos);
    }
    // A new store for each call, so that the password comes from the disk.
    std::string password() const { return SecretStore(dir / "secrets").get("password"); }

    TempDir dir;
    std::string log;
};

TEST_F(SecretStoreTest, keepsSecretsFromOthers) {
    EXPECT_EQ(password(), "hunter夜");
    for (const char* name : {"secrets", "secrets.key"}) {
        struct stat info;
        ASSERT_EQ(stat((dir / name).c_str(), &info), 0);
        EXPECT_EQ(info.st_mode & 0777, 0600u) << name;
        EXPECT_EQ(dir.read(name).find("hunter"), std::string::npos);
    }
    const std::string before = dir.read("secrets");
    SecretStore store(dir / "secrets");
    EXPECT_TRUE(store.set("password", "hunter夜"));
    EXPECT_NE(dir.read("secrets"), before) << "the same content must not show as such";
    EXPECT_TRUE(store.remove("password"));
    EXPECT_EQ(password(), "");
}

TEST_F(SecretStoreTest, damagedOrForeignStoreReadsAsEmpty) {
    const std::string whole = dir.read("secrets");
    // Flips the lowest bit of each byte in turn, and cuts the file at each length from 0 on.
    for (std::size_t i = 0; i < whole.size(); ++i) {
        std::string damaged = whole;
        damaged[i] ^= 1;
        dir.write("secrets", damaged);
        EXPECT_EQ(password(), "") << "byte " << i;
        dir.write("secrets", whole.substr(0, i));
        EXPECT_EQ(password(), "") << "cut at " << i;
    }
    EXPECT_NE(log.find("damaged or foreign"), std::string::npos);

    dir.write("secrets", whole);
    EXPECT_EQ(password(), "hunter夜");
    dir.write("secrets.key", std::string(32, 'k'));
    EXPECT_EQ(password(), "");
    dir.write("secrets.key", "short");
    SecretStore store(dir / "secrets");
    // With a key of the wrong length, set begins anew: store and key are moved away together,
    // since one is of no use without the other.
    EXPECT_TRUE(store.set("password", "new"));
    EXPECT_EQ(password(), "new");
    EXPECT_EQ(dir.read("secrets.broken"), whole) << "set aside with its key, never written over";
    EXPECT_EQ(dir.read("secrets.key.broken"), "short");
}

TEST_F(SecretStoreTest, aStoreThatCannotBeOpenedForTheMomentIsLeftAlone) {
    for (const char* name : {"secrets", "secrets.key"}) {
        std::filesystem::rename(dir / name, dir / "away");
        std::filesystem::create_directory(dir / name);  // There, and unreadable.
        SecretStore store(dir / "secrets");
        EXPECT_EQ(store.get("password"), "");
        // Writing has to fail here. A new store or key in this place would lose the password,
        // which the last line of the round still expects.
        EXPECT_FALSE(store.set("other", "new"));
        std::filesystem::remove(dir / name);
        std::filesystem::rename(dir / "away", dir / name);
        EXPECT_TRUE(store.set("other", "new")) << "it can be opened again";
        EXPECT_EQ(password(), "hunter夜");
    }
}

}  // namespace
