/*
 * Unpacks zip archives through minizip in two passes, and inflates single zlib or gzip blocks in
 * memory. The first pass walks the directory of the zip and turns each entry into a checked target
 * path, a size and a position; the second goes through these records and writes the content.
 * Nothing is unpacked before the whole list has passed, so one refused entry stops the zip early.
 * The progress record is shared by both passes: its total of bytes is also the running sum that is
 * held against the limit. Written files are synced together at the end.
 */
#include "engine/core/Unzip.h"

#include <fcntl.h>
#include <minizip/unzip.h>
#include <sys/stat.h>
#include <unistd.h>
#include <zlib.h>

#include <algorithm>
#include <memory>
#include <vector>

#include "engine/core/Files.h"
#include "engine/core/Log.h"

namespace {

// Deflate can't do better than this; a larger claim is a lie.
constexpr std::uint64_t maxRatio = 1032;
// Held against the announced count before the first entry is read, so a false count can't make the
// list grow without bound.
constexpr int maxEntries = 1'000'000;

// Lets a unique_ptr own minizip's handle, so that every early return closes it; a null handle from
// a failed opening is not closed.
struct CloseZip {
    void operator()(void* zip) const { unzClose(zip); }
};

// What the first pass learns of an entry. The size is only announced, and unpack() holds the real
// content to it.
struct Entry {
    std::string path;
    std::uint64_t size = 0;
    bool isFolder = false;
    // Lets the second pass jump back to the entry without looking for its name.
    unz64_file_pos position{};
};

// One object serves one run, since entries and counters only add up. It keeps a reference to the
// options, which must outlive it.
class Unpacking {
public:
    Unpacking(std::string zipPath, std::string folder, const UnzipOptions& options)
        : m_zipPath(std::move(zipPath)), m_folder(std::move(folder)), m_options(options) {}

    UnzipResult run() {
        m_zip.reset(unzOpen64(m_zipPath.c_str()));
        if (!m_zip)
            return looksLikeZip() ? broken(UnzipResult::BadList, "no directory of entries")
                                  : UnzipResult::NoZip;
        if (const UnzipResult listed = list(); listed != UnzipResult::Done) return listed;
        // The first report: nothing done yet, but both totals are known.
        report();
        for (const Entry& entry : m_entries) {
            // Files finished before a cancellation stay in the folder.
            if (isCancelled()) return UnzipResult::Cancelled;
            const UnzipResult result = unpack(entry);
            if (result != UnzipResult::Done) return result;
            ++m_progress.entriesDone;
            report();
        }
        return bringToDisk();
    }

private:
    UnzipResult list() {
        unz_global_info64 all;
        if (unzGetGlobalInfo64(m_zip.get(), &all) != UNZ_OK)
            return broken(UnzipResult::BadList, "no count of entries");
        if (all.number_entry > maxEntries) return broken(UnzipResult::BadList, "too many entries");
        // An empty zip has no first file to go to, so it starts at the end of the list and
        // succeeds with nothing to do.
        int step = all.number_entry == 0 ? UNZ_END_OF_LIST_OF_FILE : unzGoToFirstFile(m_zip.get());
        for (; step == UNZ_OK; step = unzGoToNextFile(m_zip.get())) {
            if (!add()) return UnzipResult::BadEntry;
            if (isCancelled()) return UnzipResult::Cancelled;
        }
        if (step != UNZ_END_OF_LIST_OF_FILE)
            return broken(UnzipResult::BadList, "damaged directory of entries");
        if (m_entries.size() < all.number_entry) return broken(UnzipResult::BadList, "entries are missing");
        m_progress.entriesAll = static_cast<int>(m_entries.size());
        return UnzipResult::Done;
    }

    bool add() {
        unz_file_info64 info;
        if (unzGetCurrentFileInfo64(m_zip.get(), &info, nullptr, 0, nullptr, 0, nullptr, 0) != UNZ_OK)
            return refuse("damaged entry");
        // The first call gives only the length of the name, the second fills a string of just that
        // size.
        std::string name(info.size_filename, '\0');
        if (unzGetCurrentFileInfo64(m_zip.get(), &info, name.data(), name.size(), nullptr, 0, nullptr, 0) !=
            UNZ_OK)
            return refuse("damaged entry");

        std::ranges::replace(name, '\\', '/');              // As some tools for Windows write it.
        // Comes after the backslashes are turned, so "\a" and "/a" both end up as "./a".
        if (name.starts_with('/')) name.insert(0, 1, '.');  // As scripts do that cut a folder's path off.
        auto path = Files::safePath(m_folder, name);
        // The name in the zip must pass by itself before place() is asked, and the path that
        // place() answers is checked in the same way.
        if (path && m_options.place) path = Files::safePath(m_folder, m_options.place(name));
        // "/" has become "./" by now and means the folder, while "./a" has a letter after the
        // slash and keeps its own path.
        if (name.starts_with("./") && name.find_first_not_of('/', 1) == name.npos)
            path = m_folder;  // Some tools list the folder itself.
        if (!path) return refuse("entry outside its folder");
        // The upper half holds the Unix mode, where the zip was made by such a tool.
        const auto kind = (info.external_fa >> 16) & S_IFMT;
        // Zero means that the zip holds no Unix mode; a symbolic link has a kind of its own and
        // ends here.
        if (kind != 0 && kind != S_IFREG && kind != S_IFDIR) return refuse("link or device");
        if (info.flag & 1) return refuse("enciphered entry");
        // 100 packed bytes may claim up to 100 * 1032 + 64 = 103264. The subtraction can't wrap,
        // for each accepted entry was no larger than what was left.
        if (info.uncompressed_size > info.compressed_size * maxRatio + 64 ||
            info.uncompressed_size > m_options.maxBytes - m_progress.bytesAll)
            return refuse("absurd size");

        // Only the slash at the end marks a folder; the mode isn't asked.
        Entry entry{*path, info.uncompressed_size, name.ends_with('/')};
        unzGetFilePos64(m_zip.get(), &entry.position);
        m_progress.bytesAll += entry.size;
        m_entries.push_back(std::move(entry));
        return true;
    }

    UnzipResult unpack(const Entry& entry) {
        if (entry.isFolder)
            return Files::makeFolders(entry.path) ? UnzipResult::Done : UnzipResult::CannotMakeFolder;
        if (unzGoToFilePos64(m_zip.get(), &entry.position) != UNZ_OK ||
            unzOpenCurrentFile(m_zip.get()) != UNZ_OK)
            return broken(UnzipResult::CannotOpen, "can't open an entry");

        SafeFile file(entry.path);
        std::uint64_t size = 0;
        int got = 0;
        while ((got = unzReadCurrentFile(m_zip.get(), m_buffer.data(),
                                         static_cast<unsigned>(m_buffer.size()))) > 0) {
            size += static_cast<std::uint64_t>(got);
            // Checked before writing, so a file gets no more than its announced size, and the
            // limit on the total holds for the real content too.
            if (size > entry.size) return broken(UnzipResult::BadContent, "entry larger than announced");
            if (!file.write({m_buffer.data(), static_cast<std::size_t>(got)}))
                return UnzipResult::CannotWrite;
            m_progress.bytesDone += static_cast<std::uint64_t>(got);
            // The last piece is left to run(), which reports once the entry is counted. 600 KiB
            // come in three reads and give two reports here.
            if (size < entry.size) report();
            if (isCancelled()) return UnzipResult::Cancelled;
        }
        // Closing compares the check sum.
        if (got < 0 || unzCloseCurrentFile(m_zip.get()) != UNZ_OK || size != entry.size)
            return broken(UnzipResult::BadContent, "damaged content");
        // Reached only with content of the right length and check sum. Syncing is left to
        // bringToDisk().
        return file.finish(SafeFile::Sync::Later) ? UnzipResult::Done : UnzipResult::CannotWrite;
    }

    // Once for all files: one by one would take minutes for a large package.
    UnzipResult bringToDisk() {
        // Nothing was written, and the folder may not even exist to be opened.
        if (m_entries.empty()) return UnzipResult::Done;
        const int folder = open(m_folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
        // syncfs writes out the whole file system on which the folder lies; the descriptor only
        // tells which one.
        const bool written = folder >= 0 && syncfs(folder) == 0;
        if (folder >= 0) close(folder);
        return written ? UnzipResult::Done : UnzipResult::CannotWrite;
    }

    // Cut short, a zip lacks the directory at its end, but still begins like one.
    bool looksLikeZip() const {
        // Asked only after minizip has failed to open the file, to tell a damaged zip from
        // something else.
        char start[4] = {};
        const int file = open(m_zipPath.c_str(), O_RDONLY | O_CLOEXEC);
        if (file < 0) return false;
        const bool enough = read(file, start, sizeof start) == sizeof start;
        close(file);
        return enough && std::string_view(start, 4) == "PK\3\4";
    }

    bool isCancelled() const { return m_options.cancel && *m_options.cancel; }
    void report() const {
        if (m_options.progress) m_options.progress(m_progress);
    }
    // The list holds the entries that passed, so its size plus one is the number of the refused
    // one, counted from 1.
    bool refuse(const char* why) const {
        logWarning("zip %s: %s (entry %zu)", m_zipPath.c_str(), why, m_entries.size() + 1);
        return false;
    }
    // Hands its result back, so that a caller can log and return in one line. While the list is
    // being read, the counts are still 0 of 0.
    UnzipResult broken(UnzipResult result, const char* why) const {
        logWarning("zip %s: %s (%d of %d entries done)", m_zipPath.c_str(), why, m_progress.entriesDone,
                   m_progress.entriesAll);
        return result;
    }

    const std::string m_zipPath;
    const std::string m_folder;
    const UnzipOptions& m_options;
    std::unique_ptr<void, CloseZip> m_zip;
    std::vector<Entry> m_entries;
    std::vector<char> m_buffer = std::vector<char>(256 * 1024);
    UnzipProgress m_progress;
};

}  // namespace

UnzipResult unzip(const std::string& zipPath, const std::string& folder, const UnzipOptions& options) {
    return Unpacking(zipPath, folder, options).run();
}

std::optional<std::string> unpacked(std::string_view data, std::size_t most) {
    z_stream stream{};
    // Adding 32 to the window bits makes zlib tell a zlib header from a gzip header by itself.
    if (data.empty() || inflateInit2(&stream, 32 + MAX_WBITS) != Z_OK) return std::nullopt;
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(data.data()));
    stream.avail_in = static_cast<uInt>(data.size());
    std::string text;
    int result = Z_OK;
    // Goes on only while the last round filled the text to its end. Room left over means that the
    // input ran out, and without Z_STREAM_END that counts as cut off.
    while (result == Z_OK && stream.total_out == text.size() && text.size() < most) {
        // 1000 bytes of input start with room for 5024, then 10048 and so on, up to `most`.
        text.resize(std::min(most, std::max(text.size() * 2, data.size() * 4 + 1024)));
        // Set anew in each round, for resizing may have moved the text.
        stream.next_out = reinterpret_cast<Bytef*>(text.data()) + stream.total_out;
        stream.avail_out = static_cast<uInt>(text.size() - stream.total_out);
        result = inflate(&stream, Z_SYNC_FLUSH);
    }
    text.resize(stream.total_out);
    inflateEnd(&stream);
    if (result != Z_STREAM_END) return std::nullopt;
    return text;
}
