#include "engine/core/FetchedFiles.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>
#include <zlib.h>

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <mutex>
#include <shared_mutex>
#include <sstream>
#include <unordered_map>

#include "engine/core/Files.h"
#include "engine/core/Log.h"

namespace {

constexpr const char* ListName = "fetched.txt";

struct Entry {
    FetchedFiles::Note note;
    std::string folder;  // Into which it was moved.
    bool isLost = false;
    bool isRead = false;  // And whole.
};

struct List {
    std::shared_mutex mutex;
    std::string folder;                              // Whose files are noted.
    std::unordered_map<std::string, Entry> entries;  // By full path.
    std::size_t lines = 0;  // In the file, which only grows until it is written anew.
};

List& list() {
    static List* const list = new List;  // Workers may read until the very end.
    return *list;
}

// One line a file: size, sum, the folder it was moved into, its name there. The last one counts; a size of
// "-" strikes it off.
std::string lineOf(const std::string& path, const Entry* entry) {
    const std::string& own = list().folder;
    if (!entry) return "-\t0\t\t" + path.substr(own.size()) + '\n';
    return std::to_string(entry->note.size) + '\t' + std::to_string(entry->note.sum) + '\t' +
           entry->folder.substr(own.size()) + '\t' + path.substr(entry->folder.size()) + '\n';
}

// A list that can't be written costs no more than an update too many, or a file that outlasts its version.
void append(const std::string& lines) {
    std::ofstream(list().folder + ListName, std::ios::app | std::ios::binary) << lines;
    list().lines += static_cast<std::size_t>(std::ranges::count(lines, '\n'));
}

void writeAnew() {
    const std::string name = list().folder + ListName, next = name + ".new";
    std::ofstream file(next, std::ios::binary);
    for (const auto& [path, entry] : list().entries) file << lineOf(path, &entry);
    file.close();
    if (file && std::rename(next.c_str(), name.c_str()) == 0) list().lines = list().entries.size();
}

bool isRegular(const std::string& path, std::uint64_t& size) {
    struct stat info;
    if (stat(path.c_str(), &info) != 0 || !S_ISREG(info.st_mode)) return false;
    size = static_cast<std::uint64_t>(info.st_size);
    return true;
}

bool isThereNow(const std::string& path) {
    std::uint64_t size = 0;
    if (!isRegular(path, size)) return false;
    const auto found = list().entries.find(path);
    return found == list().entries.end() || (!found->second.isLost && found->second.note.size == size);
}

}  // namespace

FetchedFiles::Note FetchedFiles::noteOf(std::string_view bytes) {
    const auto* const start = reinterpret_cast<const unsigned char*>(bytes.data());
    return {bytes.size(), static_cast<std::uint32_t>(crc32_z(0, start, bytes.size()))};
}

void FetchedFiles::open(const std::string& folder) {
    const std::unique_lock lock(list().mutex);
    list().folder = folder;
    list().entries.clear();
    list().lines = 0;
    std::ifstream file(folder + ListName, std::ios::binary);
    bool isTorn = false;  // The client ended, or the disk was full, in the middle of a line.
    for (std::string line; std::getline(file, line); ++list().lines) {
        isTorn = file.eof();
        if (isTorn) break;
        std::istringstream fields(line);
        std::string size, sum, into, name;
        std::getline(fields, size, '\t');
        std::getline(fields, sum, '\t');
        std::getline(fields, into, '\t');
        if (!std::getline(fields, name) || name.empty()) continue;
        const std::string path = folder + into + name;
        Entry entry{.folder = folder + into};
        const auto read = [](const std::string& text, auto& number) {
            return std::from_chars(text.data(), text.data() + text.size(), number).ptr ==
                   text.data() + text.size();
        };
        if (size != "-" && read(size, entry.note.size) && read(sum, entry.note.sum))
            list().entries[path] = entry;
        else
            list().entries.erase(path);
    }
    if (isTorn || list().lines > 2 * list().entries.size() + 100) writeAnew();
}

bool FetchedFiles::move(const std::string& from, const std::string& folder, const std::string& name) {
    const std::string to = folder + name;
    const auto bytes = Files::read(from);
    const std::unique_lock lock(list().mutex);
    const bool isNoted =
        !list().folder.empty() && folder.starts_with(list().folder) && name.find('\n') == std::string::npos;
    // One that can't be read holds up no other: by such a note it is damaged.
    Entry entry{.note = noteOf(bytes.value_or("")), .folder = folder};
    // The same file again stays with the package that it came with.
    const auto old = list().entries.find(to);
    if (old != list().entries.end() && old->second.note == entry.note &&
        folder.starts_with(old->second.folder))
        entry.folder = old->second.folder;
    // First, so that no file ever stands without its note; if it then doesn't come, the old one is spoilt.
    if (isNoted) append(lineOf(to, &entry));
    if (std::rename(from.c_str(), to.c_str()) != 0) return false;
    if (isNoted) list().entries[to] = entry;
    return true;
}

std::vector<std::string> FetchedFiles::movedInto(const std::string& folder) {
    const std::shared_lock lock(list().mutex);
    std::vector<std::string> names;
    for (const auto& [path, entry] : list().entries)
        if (entry.folder == folder) names.push_back(path.substr(folder.size()));
    std::ranges::sort(names);
    return names;
}

std::vector<std::string> FetchedFiles::lackingIn(const std::string& folder) {
    std::vector<std::string> names = movedInto(folder);
    std::erase_if(names, [&](const std::string& name) { return isThere(folder + name); });
    return names;
}

void FetchedFiles::forget(const std::string& path) {
    {
        const std::shared_lock lock(list().mutex);
        if (list().entries.empty()) return;
    }
    const std::unique_lock lock(list().mutex);
    std::string lines;
    const auto strike = [&](const std::string& gone) { lines += lineOf(gone, nullptr); };
    if (list().entries.erase(path) > 0) strike(path);
    if (path.ends_with('/'))
        std::erase_if(list().entries, [&](const auto& entry) {
            const bool isBelow = entry.first.starts_with(path);
            if (isBelow) strike(entry.first);
            return isBelow;
        });
    if (!lines.empty()) append(lines);
}

bool FetchedFiles::isThere(const std::string& path) {
    const std::shared_lock lock(list().mutex);
    return isThereNow(path);
}

int FetchedFiles::openNoted(const std::string& path, std::optional<Note>& note) {
    const std::shared_lock lock(list().mutex);
    if (const auto found = list().entries.find(path); found != list().entries.end())
        note = found->second.note;
    return ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
}

void FetchedFiles::lose(const std::string& path, const Note& note, bool wasRead) {
    const std::unique_lock lock(list().mutex);
    const auto found = list().entries.find(path);
    if (found == list().entries.end() || found->second.note != note) return;  // Another one has come.
    found->second.isLost = true;
    if (!wasRead) return;
    logWarning("%s is damaged", path.c_str());
    unlink(path.c_str());
}

bool FetchedFiles::isWhole(const std::string& path) {
    {
        const std::shared_lock lock(list().mutex);
        const auto found = list().entries.find(path);
        if (found == list().entries.end() || found->second.isRead) return isThereNow(path);
    }
    if (!Files::read(path)) return false;
    const std::unique_lock lock(list().mutex);
    if (const auto found = list().entries.find(path); found != list().entries.end())
        found->second.isRead = true;
    return true;
}
