/*
 * Unpacks archives into a folder and checks the result code, the files written, and that a refusal
 * or failure leaves the disk as it should. Ordinary archives come from packedZip, which uses
 * minizip; rawZip puts the records together byte by byte, so that single fields can contradict the
 * content. The fixture's unpack saves such bytes as package.zip and unpacks them into out. Entries
 * refused by their listing must be found before the first write, while damaged content shows only
 * during unpacking and must not cost an older file.
 */
#include "engine/core/Unzip.h"

#include <gtest/gtest.h>
#include <minizip/zip.h>
#include <zlib.h>

#include <random>

#include "tests/support/TempDir.h"

namespace {

// One entry as an untidy or hostile tool might write it.
struct RawEntry {
    std::string name;
    std::string content = "content";
    // Octal, as Unix has it: a regular file with the rights 0644.
    std::uint32_t mode = 0100644;
    std::uint16_t flags = 0;        // 8: sizes follow the content
    std::int64_t claimedSize = -1;  // In place of the true one.
    bool wrongSum = false;
};

// Appends the lowest byte first, as the zip format wants it: 3 << 8 | 20 in two bytes gives 20,
// then 3.
void number(std::string& out, std::uint64_t value, int bytes) {
    for (; bytes > 0; --bytes, value >>= 8) out += static_cast<char>(value);
}

// Written by hand, so that every field can be wrong.
std::string rawZip(const std::vector<RawEntry>& entries) {
    std::string zip, directory;
    for (const RawEntry& entry : entries) {
        const auto* bytes = reinterpret_cast<const Bytef*>(entry.content.data());
        const auto length = static_cast<uInt>(entry.content.size());
        const std::uint64_t sum = crc32(0, bytes, length) ^ (entry.wrongSum ? 1 : 0);
        // Only the unpacked size can be claimed falsely; the packed size stays the true length.
        // Content is stored and not compressed, so honest entries have both alike.
        const std::uint64_t size =
            entry.claimedSize < 0 ? length : static_cast<std::uint64_t>(entry.claimedSize);
        const bool sizesFollow = entry.flags & 8;
        // The run of fields that the local header and the directory share, from the version needed
        // to the length of the extra field. The order is the format's and can't be changed.
        const auto common = [&](std::string& out, bool withSizes) {
            number(out, 20, 2);
            number(out, entry.flags, 2);
            number(out, 0, 2);
            number(out, 0, 4);
            number(out, withSizes ? sum : 0, 4);
            number(out, withSizes ? length : 0, 4);
            number(out, withSizes ? size : 0, 4);
            number(out, entry.name.size(), 2);
            number(out, 0, 2);
        };
        directory += "PK\1\2";
        // The 3 in the high byte says Unix, which is what gives the mode below its meaning.
        number(directory, 3 << 8 | 20, 2);
        common(directory, true);
        number(directory, 0, 6);
        // The Unix mode sits in the upper half of the outer attributes.
        number(directory, std::uint64_t{entry.mode} << 16, 4);
        // Where the entry's local header will begin. The directory part therefore has to be
        // written before anything of this entry goes into zip.
        number(directory, zip.size(), 4);
        directory += entry.name;

        zip += "PK\3\4";
        common(zip, !sizesFollow);
        zip += entry.name + entry.content;
        // With flag 8 the local header holds zeros, and the true sum and sizes come in a record
        // behind the content. The directory has them in either case.
        if (!sizesFollow) continue;
        zip += "PK\7\10";
        number(zip, sum, 4);
        number(zip, length, 4);
        number(zip, length, 4);
    }
    // Taken before the directory is appended, since the end record must say where it begins.
    const std::size_t start = zip.size();
    zip += directory + "PK\5\6";
    number(zip, 0, 4);
    number(zip, entries.size(), 2);
    number(zip, entries.size(), 2);
    number(zip, directory.size(), 4);
    number(zip, start, 4);
    number(zip, 0, 2);
    return zip;
}

// Writes to the same packed.zip each time, so a second call in a test replaces the first archive.
std::string packedZip(const TempDir& dir, std::initializer_list<std::pair<const char*, std::string>> files) {
    const std::string path = dir / "packed.zip";
    zipFile zip = zipOpen64(path.c_str(), APPEND_STATUS_CREATE);
    for (const auto& [name, content] : files) {
        constexpr int large = 1;  // The 64 bit form of the sizes.
        zipOpenNewFileInZip64(zip, name, nullptr, nullptr, 0, nullptr, 0, nullptr, Z_DEFLATED, 9, large);
        zipWriteInFileInZip(zip, content.data(), static_cast<unsigned>(content.size()));
        zipCloseFileInZip(zip);
    }
    zipClose(zip, nullptr);
    return path;
}

class UnzipTest : public ::testing::Test {
protected:
    UnzipResult unpack(std::string_view zip) { return unzip(dir.write("package.zip", zip), dir / "out"); }
    TempDir dir;
};

TEST_F(UnzipTest, unpacksWhatOrdinaryToolsPack) {
    const std::string large(3'000'000, 'x');
    UnzipOptions options;
    std::vector<UnzipProgress> steps;
    options.progress = [&](const UnzipProgress& step) { steps.push_back(step); };
    // Longer than "new", so that remains of it would show if the old file were only written into.
    dir.write("out/images/a.png", "older and longer than the new one");

    ASSERT_EQ(unzip(packedZip(dir, {{"images/", ""}, {"images/a.png", "new"}, {"声音/夜.mp3", large}}),
                    dir / "out", options),
              UnzipResult::Done);
    EXPECT_EQ(dir.read("out/images/a.png"), "new");
    EXPECT_EQ(dir.read("out/声音/夜.mp3"), large);
    ASSERT_GT(steps.size(), 5u) << "a large entry reports on its way";
    EXPECT_EQ(steps.front().entriesDone, 0);
    EXPECT_EQ(steps.back().entriesDone, 3);
    EXPECT_EQ(steps.back().entriesAll, 3);
    // 3,000,000 bytes and the three of "new"; the folder entry adds none.
    EXPECT_EQ(steps.back().bytesDone, large.size() + 3);
    EXPECT_EQ(steps.back().bytesAll, large.size() + 3);

    EXPECT_EQ(unpack(rawZip(
                  {{.name = "folder/", .content = "", .mode = 040755}, {.name = "streamed", .flags = 8}})),
              UnzipResult::Done);
    EXPECT_EQ(dir.read("out/streamed"), "content");
    // A leading slash is dropped and "/tmp/a" lands below out. Names of slashes alone mean the
    // folder itself and are no error.
    EXPECT_EQ(unpack(rawZip({{.name = "/"}, {.name = "//"}, {.name = "/tmp/a"}})), UnzipResult::Done);
    EXPECT_EQ(dir.read("out/tmp/a"), "content");
}

TEST_F(UnzipTest, refusesAndSaysWhy) {
    struct Case {
        const char* what;
        std::string zip;
        UnzipResult result;
    };
    const RawEntry good{.name = "good"};
    const std::string whole = rawZip({good, {.name = "second"}});
    // In the refused lists a good entry comes first. If out doesn't exist afterwards, the whole
    // list was looked through before anything was written. Backslashes separate folders too, or
    // "a\..\..\evil" would pass as a plain name.
    for (const auto& [what, zip, result] : {
             Case{"error page", "<html>404 Not Found</html>", UnzipResult::NoZip},
             {"empty", "", UnzipResult::NoZip},
             {"cut short", whole.substr(0, whole.size() / 2), UnzipResult::BadList},
             {"out of the folder", rawZip({good, {.name = "a\\..\\..\\evil"}}), UnzipResult::BadEntry},
             {"above the root", rawZip({good, {.name = "/../evil"}}), UnzipResult::BadEntry},
             {"link", rawZip({good, {.name = "evil", .content = "/etc", .mode = 0120777}}),
              UnzipResult::BadEntry},
             {"enciphered", rawZip({good, {.name = "evil", .flags = 1}}), UnzipResult::BadEntry},
             {"absurd size", rawZip({good, {.name = "evil", .claimedSize = 0x7fffffff}}),
              UnzipResult::BadEntry},
         }) {
        EXPECT_EQ(unpack(zip), result) << what;
        EXPECT_FALSE(dir.has("out")) << what << ": nothing may be written";
    }
    EXPECT_EQ(unzip(dir / "missing.zip", dir / "out"), UnzipResult::NoZip);
}

TEST_F(UnzipTest, damagedEntryLeavesTheOldFile) {
    dir.write("out/file", "old");
    // The content has 7 bytes, so the claims of 3 and 30 miss it on either side.
    for (const RawEntry& entry : {RawEntry{.name = "file", .wrongSum = true},
                                  {.name = "file", .claimedSize = 3},
                                  {.name = "file", .claimedSize = 30}}) {
        EXPECT_EQ(unpack(rawZip({entry})), UnzipResult::BadContent);
        EXPECT_EQ(dir.read("out/file"), "old");
        // Only the old file may be there, and no half-written one beside it.
        EXPECT_EQ(dir.count("out"), 1);
    }
}

TEST_F(UnzipTest, stopsWhenCancelledOrUnableToWrite) {
    std::atomic<bool> cancel = false;
    UnzipOptions options;
    options.cancel = &cancel;
    // Cancels with the first report of one entry done, so that a is unpacked and b and c are not.
    options.progress = [&](const UnzipProgress& step) { cancel = step.entriesDone == 1; };
    const std::string zip = packedZip(dir, {{"a", "a"}, {"b", "b"}, {"c", "c"}});
    EXPECT_EQ(unzip(zip, dir / "out", options), UnzipResult::Cancelled);
    EXPECT_EQ(dir.count("out"), 1);

    dir.write("file", "x");
    // A file stands where the folder should be, and it has to stay as it was.
    EXPECT_EQ(unzip(zip, dir / "file"), UnzipResult::CannotWrite);
    EXPECT_EQ(dir.read("file"), "x");
}

TEST_F(UnzipTest, survivesRandomDamage) {
    packedZip(dir, {{"a/b", std::string(500, 'x')}, {"c", "c"}});
    const std::string whole = dir.read("packed.zip");
    // A fixed seed, so that each run tries the same damage and a failure can be repeated.
    std::mt19937 random(7);
    for (int round = 0; round < 1000; ++round) {
        std::string damaged = whole;
        for (int i = 0; i < 3; ++i) damaged[random() % damaged.size()] = static_cast<char>(random());
        if (round % 4 == 0) damaged.resize(random() % damaged.size());
        // The result isn't looked at, since a changed byte may or may not matter. What counts is
        // that unzip returns and where it has written.
        unpack(damaged);
    }
    // Three are left without the content of out: the two archives and out itself.
    EXPECT_EQ(dir.count() - dir.count("out"), 3) << "something was written outside its folder";
}

TEST_F(UnzipTest, takesTheEntryOfTheFolderItself) {
    EXPECT_EQ(unzip(packedZip(dir, {{"./", ""}, {"./a.png", "new"}}), dir / "out"), UnzipResult::Done);
    EXPECT_EQ(dir.read("out/a.png"), "new");
}

}  // namespace
