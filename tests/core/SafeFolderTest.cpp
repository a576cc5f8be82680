/*
 * Checks that an install into a folder is all or nothing by ending a child process before its
 * first change to the disk, then before its second, and so on until the install gets through. The
 * rename, mkdir and unlinkat defined here take the place of the C library's and count down
 * changesLeft before they ask the kernel. After each round the parent, which has no limit,
 * completes or drops what was interrupted and compares the files.
 */
#include "engine/core/SafeFolder.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include <functional>

#include "engine/core/Files.h"
#include "engine/core/Unzip.h"
#include "tests/support/TempDir.h"
#include "tests/support/Zip.h"

// Every change to the disk passes here, so that a test can end the process right before any of them.
namespace {

int changesLeft = -1;  // Below 0: no end.

void change() {
    // _exit runs no destructors, so SafeFolder gets no chance to tidy up, just as when a process
    // is killed.
    if (changesLeft == 0) _exit(1);
    if (changesLeft > 0) --changesLeft;
}

}  // namespace

extern "C" int rename(const char* from, const char* to) noexcept {
    change();
    // Goes to the kernel directly, since calling rename() here would call this function again.
    return static_cast<int>(syscall(SYS_renameat2, AT_FDCWD, from, AT_FDCWD, to, 0));
}
extern "C" int mkdir(const char* path, mode_t mode) noexcept {
    change();
    return static_cast<int>(syscall(SYS_mkdirat, AT_FDCWD, path, mode));
}
extern "C" int unlinkat(int folder, const char* path, int flags) noexcept {
    change();
    return static_cast<int>(syscall(SYS_unlinkat, folder, path, flags));
}

namespace {

class SafeFolderTest : public testing::Test {
protected:
    SafeFolderTest() {
        dir.write("set/version", "old");
        dir.write("set/images/a.png", "old");
        dir.write("set/images/kept.png", "old");
    }
    // In a process of its own; true when it came to its end.
    static bool endsBeforeChange(int changes, const std::function<bool()>& work) {
        const pid_t child = fork();
        if (child == 0) {
            // Set after the fork, so the parent's own counter stays below 0.
            changesLeft = changes;
            // 2 means that the work itself failed, as distinct from the 1 of an intended end in
            // change().
            _exit(work() ? 0 : 2);
        }
        int status = 0;
        waitpid(child, &status, 0);
        EXPECT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) != 2) << changes;
        return WEXITSTATUS(status) == 0;
    }
    std::string shown() const {
        return dir.read("set/version") + " " + dir.read("set/images/a.png") + " " +
               dir.read("set/images/new/b.png") + " " + dir.read("set/images/kept.png");
    }
    TempDir dir;
};

TEST_F(SafeFolderTest, theEndOfTheProcessAtAnyMomentLeavesOneWholeSet) {
    // The package lacks images/kept.png, which must survive from the old set, and brings a folder
    // that the old set doesn't have.
    const std::string package = dir.write(
        "package.zip",
        zipOf({{"version", "new"}, {"images/", ""}, {"images/a.png", "new"}, {"images/new/b.png", "new"}}));
    int olds = 0, news = 0;
    bool isOver = false;
    for (int changes = 0; !isOver; ++changes) {
        const auto install = [&] {
            SafeFolder folder(dir / "set");
            return unzip(package, folder.incoming()) == UnzipResult::Done && folder.finish();
        };
        isOver = endsBeforeChange(changes, install);
        // The next start may come to an early end too.
        endsBeforeChange(changes % 4, [&] { return SafeFolder::finishInterrupted(dir / "set"); });
        ASSERT_TRUE(SafeFolder::finishInterrupted(dir / "set"));
        const bool isNew = dir.read("set/version") == "new";
        // The old set has no images/new/b.png. It reads as empty, hence the two blanks.
        ASSERT_EQ(shown(), isNew ? "new new new old" : "old old  old") << "ended before change " << changes;
        ASSERT_FALSE(dir.has("set/.incoming")) << "nothing is left lying about";
        ++(isNew ? news : olds);
        // Puts the old set back for the next round.
        dir.write("set/version", "old");
        dir.write("set/images/a.png", "old");
        std::filesystem::remove_all(dir / "set/images/new");
    }
    // Ends must have fallen both before and after the switch to the new set. If the functions
    // above weren't used, the first round would get through and leave no olds.
    EXPECT_GT(olds, 5);
    EXPECT_GT(news, 5);
}

TEST_F(SafeFolderTest, whatStandsInTheWayMakesWay) {
    // First a file replaces a folder with files in it, then a folder takes the place of the file
    // version, and last a file replaces a file.
    for (const char* name : {"images", "version/deep/b.png", "images"}) {
        SafeFolder folder(dir / "set");
        ASSERT_TRUE(Files::writeSafely(folder.incoming() + name, "new"));
        EXPECT_TRUE(folder.finish()) << name;
        EXPECT_EQ(dir.read(std::string("set/") + name), "new");
    }
}

}  // namespace
