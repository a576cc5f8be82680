/*
 * Exercises file lookup, whole-file replacement, folder claims, name checking and deletion against
 * a real temporary folder. Tests lay out files through the fixture's TempDir, call the static
 * functions of Files, then look at the disk again. Roots, search paths and the writable folder are
 * settings of the whole process, so the fixture puts them back after a test. FullDisk makes writes
 * fail while it lives, which makes its scope part of the test.
 */
#include "engine/core/Files.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

#include "engine/core/OwnFolder.h"
#include "tests/support/FullDisk.h"
#include "tests/support/TempDir.h"

namespace {

class FilesTest : public ::testing::Test {
protected:
    void TearDown() override {
        Files::setPackageRoots({""});
        Files::setSearchPaths({""});
        Files::setWritableDir("./");
    }
    TempDir dir;
};

TEST_F(FilesTest, firstMatchAlongTheSearchPathsWins) {
    dir.write("writable/download/a.png", "downloaded");
    dir.write("made/general/a.png", "made");
    dir.write("made/general/b.png", "made");
    dir.write("drawn/general/b.png", "drawn");
    dir.write("drawn/jp/Font.ttf", "font");
    std::filesystem::create_directories(dir / "writable/folder");
    // Roots and paths are given with and without a closing slash, and both forms must work.
    // Relative search paths such as general are looked up below the roots, absolute ones stand for
    // themselves.
    Files::setPackageRoots({dir / "drawn", dir / "made/"});
    Files::setSearchPaths({dir / "writable/download", dir / "writable/", "general", "jp"});

    EXPECT_EQ(Files::read("a.png"), "downloaded");
    // Both roots hold general/b.png, and drawn is listed first.
    EXPECT_EQ(Files::read("b.png"), "drawn");
    // The downloaded a.png that read() prefers is passed over here, because it lies outside the
    // package roots.
    EXPECT_EQ(Files::packagedPath("a.png"), dir / "made/general/a.png");
    EXPECT_EQ(Files::fullPath("Font.ttf"), dir / "drawn/jp/Font.ttf");
    EXPECT_EQ(Files::read(dir / "made/general/b.png"), "made");
    // These miss for different reasons: wrong case, a folder, no name, an absolute path, no such
    // file.
    for (const char* name : {"font.ttf", "folder", "", "/Font.ttf", "c.png"})
        EXPECT_FALSE(Files::exists(name)) << name;
    // The view is six bytes long and ends in a zero. Cut off at that zero, it would name the a.png
    // that does exist.
    EXPECT_FALSE(Files::exists(std::string_view("a.png\0", 6)));

    // Asked for in vain a moment ago, and found now.
    dir.write("new/c.png", "fetched");
    dir.write("new/b.png", "fetched");
    // b.png was already found in drawn, so an earlier hit must give way to the new path just as an
    // earlier miss does.
    Files::addSearchPathInFront(dir / "new");
    EXPECT_EQ(Files::read("c.png"), "fetched");
    EXPECT_EQ(Files::read("b.png"), "fetched");
}

TEST_F(FilesTest, bytesComeBackAsWritten) {
    std::string bytes(300'000, '\0');
    // 7 is odd, so i * 7 runs through all 256 byte values, zeros and line ends included.
    for (std::size_t i = 0; i < bytes.size(); ++i) bytes[i] = static_cast<char>(i * 7);
    ASSERT_TRUE(Files::writeSafely(dir / "deep/folder/file", bytes, 0600));
    EXPECT_EQ(Files::read(dir / "deep/folder/file"), bytes);
    ASSERT_TRUE(Files::writeSafely(dir / "deep/folder/file", ""));
    EXPECT_EQ(Files::read(dir / "deep/folder/file"), "");
    EXPECT_EQ(dir.count("deep/folder"), 1);
}

TEST_F(FilesTest, failedWriteKeepsTheOldFile) {
    dir.write("table.json", "old");
    {
        const FullDisk disk(1000);
        EXPECT_FALSE(Files::writeSafely(dir / "table.json", std::string(5000, 'x')));
    }
    EXPECT_EQ(dir.read("table.json"), "old");
    EXPECT_FALSE(Files::writeSafely(dir / "table.json/inside", "x"));
    std::filesystem::create_directories(dir / "folder/full");
    // A folder with something in it can't be replaced by a file.
    EXPECT_FALSE(Files::writeSafely(dir / "folder", "x"));
    {
        SafeFile abandoned(dir / "table.json");
        EXPECT_TRUE(abandoned.write("new"));
    }
    EXPECT_EQ(dir.read("table.json"), "old");
    // The three are table.json, folder and folder/full.
    EXPECT_EQ(dir.count(), 3) << "a temporary file was left behind";
}

TEST_F(FilesTest, aFolderHasOneMasterWhoTidiesUpAfterTheLast) {
    using enum OwnFolder::Claim;
    for (const char* name : {"save.json.unfinished-aB3xY9", "save.json.backup", "save.json.broken"})
        dir.write(name, "x");
    {
        OwnFolder first, second;
        EXPECT_EQ(first.claim(dir.path()), Granted);
        EXPECT_EQ(second.claim(dir.path()), Taken);
    }
    EXPECT_EQ(dir.count(), 3) << "the two others, and the lock";
    // Held in an optional so that the callback below can end the shortage in the middle of a
    // claim.
    std::optional<FullDisk> disk(std::in_place);
    EXPECT_EQ(OwnFolder().claim(dir.path()), Unwritable);
    EXPECT_EQ(OwnFolder().claim(dir.path(), [&] { disk.reset(); }), Granted)
        << "the last one's files filled it";
}

TEST_F(FilesTest, namesFromOutsideStayInTheirFolder) {
    struct Case {
        std::string_view name, path;
    };
    using namespace std::string_view_literals;
    for (auto [name, path] : {Case{"a.png", "/base/a.png"},
                              {"角色/a..b.png", "/base/角色/a..b.png"},
                              {"./a//b/", "/base/a/b"},
                              {"...", "/base/..."}})
        EXPECT_EQ(Files::safePath("/base", name), path) << name;
    // The sv literals keep the bytes behind the zero in the last name. A part that is exactly ..
    // is refused even in a/.., which would lead no further than the base.
    for (auto name : {""sv, "."sv, "./"sv, ".."sv, "../a"sv, "a/../../b"sv, "a/.."sv, "/etc/passwd"sv,
                      "a\\b"sv, "a\0.png"sv})
        EXPECT_EQ(Files::safePath("/base/", name), std::nullopt) << name;
    EXPECT_EQ(Files::safePath("", "a"), std::nullopt);
}

TEST_F(FilesTest, deletingLeavesAloneWhatLinksPointTo) {
    dir.write("kept/file", "kept");
    for (const char* tree : {"emptied", "removed"}) {
        dir.write(std::string(tree) + "/file", "x");
        dir.write(std::string(tree) + "/inner/file", "x");
        std::filesystem::create_directory_symlink(dir / "kept", dir / (std::string(tree) + "/inner/link"));
    }
    EXPECT_TRUE(Files::removeFilesBelow(dir / "emptied"));
    // The one entry left is the folder inner; its file and its link are gone.
    EXPECT_EQ(dir.count("emptied"), 1);
    EXPECT_TRUE(dir.has("emptied/inner"));
    EXPECT_TRUE(Files::removeTree(dir / "removed"));
    EXPECT_FALSE(dir.has("removed"));
    // Deleting what is already gone counts as success.
    EXPECT_TRUE(Files::removeTree(dir / "removed"));
    EXPECT_TRUE(Files::removeFilesBelow(dir / "removed"));

    for (const std::string& path :
         {std::string(), std::string("kept"), std::string("/"), std::string("/."), dir / "emptied/../kept"}) {
        EXPECT_FALSE(Files::removeTree(path)) << path;
        EXPECT_FALSE(Files::removeFilesBelow(path)) << path;
    }
    std::filesystem::create_directory_symlink(dir / "kept", dir / "link");
    // The closing slash would make the system follow the link, so the link must be recognised
    // despite it: emptying refuses it, removing takes away the link alone.
    EXPECT_FALSE(Files::removeFilesBelow(dir / "link/"));
    EXPECT_TRUE(Files::removeTree(dir / "link/"));
    EXPECT_FALSE(dir.has("link"));
    EXPECT_EQ(dir.read("kept/file"), "kept");
}

}  // namespace
