/*
 * Checks how fetched files take the place of shipped ones, and what happens when they are damaged,
 * unreadable or changed by the client. A fetched file goes into a SafeFolder's incoming folder,
 * and finish() puts it in place and on record. FetchedFiles::open() reads that record again as a
 * new start would. A file that no longer fits it gives way to the shipped one and is named by
 * lackingIn() until it is fetched again or forgotten.
 */
#include "engine/core/FetchedFiles.h"

#include <gtest/gtest.h>

#include <atomic>
#include <thread>

#include "engine/core/Files.h"
#include "engine/core/SafeFolder.h"
#include "tests/support/TempDir.h"

namespace {

class FetchedFilesTest : public testing::Test {
protected:
    FetchedFilesTest() {
        dir.write("package/a.txt", "shipped");
        dir.write("data/own.txt", "own");
        Files::setPackageRoots({dir / "package"});
        Files::setWritableDir(data);
        // The download folder comes first, so a fetched file hides the shipped one of the same
        // name.
        Files::setSearchPaths({download, ""});
        FetchedFiles::open(data);
    }
    // The record is shared by all tests. It is pointed elsewhere before the members, and with them
    // the folder, are destroyed.
    ~FetchedFilesTest() override { FetchedFiles::open(dir / "elsewhere/"); }

    void fetch(const std::string& name, const std::string& bytes) const {
        SafeFolder folder(download);
        ASSERT_TRUE(Files::writeSafely(folder.incoming() + name, bytes) && folder.finish());
    }
    static std::string read(const char* name) { return Files::read(name).value_or("none"); }
    std::string lacking() const {
        std::string names;
        for (const std::string& name : FetchedFiles::lackingIn(download)) names += name + ' ';
        return names;
    }

    TempDir dir;
    // Both are built from dir, and download from data, so the order of these members matters.
    const std::string data = dir / "data/", download = data + "download/";
};

TEST_F(FetchedFilesTest, aDamagedFileIsAsGoodAsAMissingOne) {
    // Empty, cut short, too long, and of the right length with one letter changed, which the size
    // alone would not reveal.
    for (const char* spoilt : {"", "fet", "fetched and more", "fetcheD"}) {
        fetch("a.txt", "fetched");
        fetch("only.txt", "fetched");
        EXPECT_EQ(read("a.txt") + lacking(), "fetched");
        // Written past Files, so that the record is not told and still describes the old bytes.
        for (const char* name : {"data/download/a.txt", "data/download/only.txt"}) dir.write(name, spoilt);
        FetchedFiles::open(data);  // As the next start does.
        EXPECT_EQ(read("a.txt"), "shipped") << spoilt;
        EXPECT_EQ(read("only.txt"), "none") << spoilt;
        EXPECT_EQ(lacking(), "a.txt only.txt ") << spoilt;
        EXPECT_EQ(Files::fullPath("a.txt"), dir / "package/a.txt");
    }
    fetch("a.txt", "again");
    // Fetching one file again mends only that one.
    EXPECT_EQ(read("a.txt") + lacking(), "againonly.txt ");
    FetchedFiles::forget(download + "only.txt");
    FetchedFiles::open(data);
    EXPECT_EQ(read("a.txt") + lacking(), "again");
}

TEST_F(FetchedFilesTest, aFileThatCannotBeReadGivesWayAndIsNotDeleted) {
    for (const char* name : {"a.txt", "b.txt"}) {
        dir.write(std::string("package/") + name, "shipped");
        // Puts the file on record first, so that it counts as fetched when it becomes unreadable.
        fetch(name, "");
        dir.writeUnreadable(std::string("data/download/") + name);
    }
    ASSERT_EQ(read("a.txt"), "shipped");
    EXPECT_EQ(Files::wholePath("b.txt"), dir / "package/b.txt");
    EXPECT_EQ(lacking(), "a.txt b.txt ");
    EXPECT_TRUE(dir.has("data/download/a.txt"));
    fetch("a.txt", "again");
    EXPECT_EQ(read("a.txt"), "again");
}

TEST_F(FetchedFilesTest, aNewFileThatCannotBeReadHoldsUpNoOther) {
    SafeFolder folder(download);
    // dir takes paths relative to itself, so its own part is cut off the front.
    const std::string incoming = folder.incoming().substr(dir.path().size());
    for (const char* name : {"a.txt", "b.txt", "c.txt"}) dir.write(incoming + name, "fetched");
    dir.writeUnreadable(incoming + "b.txt");
    // Succeeds in spite of b.txt, which is left to be fetched again.
    EXPECT_TRUE(folder.finish());
    EXPECT_EQ(read("a.txt") + read("b.txt") + read("c.txt"), "fetchednonefetched");
    EXPECT_EQ(lacking(), "b.txt ");
}

TEST_F(FetchedFilesTest, whoeverWritesOrDeletesAFileKnowsWhy) {
    for (const char* name : {"written.txt", "deleted.txt", "folder/below.txt"}) fetch(name, "fetched");
    // Changes made through Files keep the record in step, so after the next open() none of the
    // three counts as lacking.
    EXPECT_TRUE(Files::writeSafely(download + "written.txt", "by the client"));
    EXPECT_TRUE(Files::removeTree(download + "deleted.txt"));
    EXPECT_TRUE(Files::removeFilesBelow(download + "folder"));
    FetchedFiles::open(data);
    EXPECT_EQ(read("written.txt") + lacking(), "by the client");
}

// Also while others read it.
TEST_F(FetchedFilesTest, aFileThatIsReplacedIsNeverTakenForADamagedOne) {
    fetch("a.txt", std::string(50'000, 'a'));
    std::atomic<bool> isOver = false;
    std::atomic<int> strange = 0;
    std::thread reader([&] {
        // The fetched text has at least 50,000 letters, so a short one means that the reader was
        // given "shipped" or "none" in the middle of a change.
        while (!isOver)
            if (const std::string text = read("a.txt"); text.size() < 1000) ++strange;
    });
    for (int i = 0; i < 300; ++i) {
        // Each round has another length and mostly another letter, so new bytes held against an
        // old record would not fit.
        const std::string next(50'000 + i, static_cast<char>('a' + i % 26));
        fetch("a.txt", next);
        EXPECT_TRUE(Files::writeSafely(download + "a.txt", next + "by the client"));
    }
    isOver = true;
    reader.join();
    EXPECT_EQ(strange, 0);
    EXPECT_EQ(lacking(), "");
}

TEST_F(FetchedFilesTest, aDamagedListCostsNoFile) {
    fetch("a.txt", "fetched");
    const std::string list = dir.read("data/fetched.txt");
    // Empty, cut in the first line, cut near the end, and filled with nonsense and zero bytes. A
    // file whose entry is lost is used as it is.
    for (const std::string& spoilt : {std::string(), list.substr(0, 9), list.substr(0, list.size() - 3),
                                      "\t\t\t\n-\n" + std::string(99, '\0') + '\n'}) {
        dir.write("data/fetched.txt", spoilt);
        FetchedFiles::open(data);
        EXPECT_EQ(read("a.txt"), "fetched");
        // A list that was spoilt must also take new entries and keep them over the next open().
        fetch("next.txt", "fetched");
        FetchedFiles::open(data);
        EXPECT_EQ(read("next.txt") + lacking(), "fetched") << spoilt;
    }
}

}  // namespace
