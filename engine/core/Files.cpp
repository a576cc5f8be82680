/*
 * Finds, reads, replaces and deletes files. A name is resolved along the search paths, with the
 * relative ones tried under each package root, in state shared behind one lock. Reading compares
 * the bytes with their note in FetchedFiles, if there is one, and looks further along the paths
 * when they differ. Writing goes through SafeFile: a temporary beside the target takes the bytes,
 * and finish() renames it into place; without finish() the old file stays. finish(), removeTree()
 * and removeFilesBelow() drop the notes before they touch the files.
 */
#include "engine/core/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <mutex>
#include <set>
#include <shared_mutex>
#include <utility>

#include "engine/core/FetchedFiles.h"
#include "engine/core/Log.h"

namespace fs = std::filesystem;

namespace {

// Lookups share the mutex, setters hold it alone. Folders are kept empty or with a closing slash,
// so that find() can simply join them with a name.
struct Places {
    std::shared_mutex mutex;
    std::vector<std::string> roots{"./"};
    std::vector<std::string> searchPaths{""};
    std::string writableDir = "./";
};

Places& places() {
    static Places places;
    return places;
}

// An empty path stays empty: with a slash it would turn from "here" into the root of the file
// system.
std::string asFolder(std::string path) {
    if (!path.empty() && path.back() != '/') path += '/';
    return path;
}

bool isAbsolute(std::string_view path) { return path.starts_with('/'); }

bool isFile(const std::string& path) {
    struct stat info;
    return stat(path.c_str(), &info) == 0 && S_ISREG(info.st_mode);
}

bool isFolder(const std::string& path) {
    struct stat info;
    return stat(path.c_str(), &info) == 0 && S_ISDIR(info.st_mode);
}

enum class Lookup { Everywhere, PackagedOnly };

// The first hit wins. With root "./" and search paths "/w/" and "hd/", "a.png" is looked for as
// "/w/a.png", then as "./hd/a.png". PackagedOnly passes over absolute search paths; an absolute
// name is taken as it stands under either lookup. Empty when nothing is found.
std::string find(std::string_view name, Lookup lookup) {
    if (name.empty() || name.find('\0') != std::string_view::npos) return {};
    std::string path(name);
    if (isAbsolute(name)) return FetchedFiles::isThere(path) ? path : std::string();

    std::shared_lock lock(places().mutex);
    for (const std::string& searchPath : places().searchPaths) {
        if (isAbsolute(searchPath)) {
            path.assign(searchPath).append(name);
            if (lookup == Lookup::Everywhere && FetchedFiles::isThere(path)) return path;
            continue;
        }
        for (const std::string& root : places().roots) {
            path.assign(root).append(searchPath).append(name);
            if (isFile(path)) return path;
        }
    }
    return {};
}

// Between a file's name and the random letters of one that is to take its place.
constexpr std::string_view Unfinished = ".unfinished-", RandomLetters = "XXXXXX";

// With its slash: "a/b.txt" gives "a/". Without any slash rfind() returns npos, which wraps to 0
// when 1 is added, and the result is empty.
std::string parentOf(const std::string& path) { return path.substr(0, path.rfind('/') + 1); }

// The path in its plain form; empty, and logged, when it must not be deleted.
fs::path removable(const std::string& path) {
    const fs::path given(path);
    // "link/" would mean what the link points to, "link" means the link.
    fs::path plain = given.lexically_normal();
    if (!plain.has_filename()) plain = plain.parent_path();
    // Looked for in the given path, since the plain form has folded it away: "/a/b/../c" becomes
    // "/a/c", which is another place if b is a link. The test for a relative part keeps "/" itself
    // from being deleted.
    const bool climbs = std::find(given.begin(), given.end(), "..") != given.end();
    if (plain.is_absolute() && plain.has_relative_path() && !climbs && path.find('\0') == std::string::npos)
        return plain;
    logError("refused to delete \"%s\": not a plain absolute path", path.c_str());
    return {};
}

// The whole file as bytes; closes it.
std::optional<std::string> readOpen(int file, const std::string& path) {
    struct stat info;
    if (file < 0 || fstat(file, &info) != 0) {
        logWarning("can't open %s: %s", path.c_str(), std::strerror(errno));
        if (file >= 0) close(file);
        return std::nullopt;
    }
    // One byte more than expected, so that the usual file ends with one short read.
    std::string bytes(static_cast<std::size_t>(info.st_size) + 1, '\0');
    std::size_t length = 0;
    ssize_t got = 0;
    while ((got = ::read(file, bytes.data() + length, bytes.size() - length)) != 0) {
        if (got < 0 && errno == EINTR) continue;
        if (got < 0) break;
        length += static_cast<std::size_t>(got);
        // A full buffer must grow before the next read: asked for 0 bytes, read() would return 0,
        // and a file longer than fstat() said would seem to end here.
        if (length == bytes.size()) bytes.resize(bytes.size() * 2);
    }
    if (got < 0) logWarning("can't read %s: %s", path.c_str(), std::strerror(errno));
    close(file);
    if (got < 0) return std::nullopt;
    bytes.resize(length);
    return bytes;
}

}  // namespace

void Files::setPackageRoots(std::vector<std::string> folders) {
    for (std::string& folder : folders) folder = asFolder(std::move(folder));
    std::unique_lock lock(places().mutex);
    places().roots = std::move(folders);
}

void Files::setSearchPaths(std::vector<std::string> paths) {
    for (std::string& path : paths) path = asFolder(std::move(path));
    std::unique_lock lock(places().mutex);
    places().searchPaths = std::move(paths);
}

void Files::addSearchPathInFront(std::string path) {
    path = asFolder(std::move(path));
    std::unique_lock lock(places().mutex);
    auto& paths = places().searchPaths;
    // A path already listed moves to the front instead of standing there twice.
    std::erase(paths, path);
    paths.insert(paths.begin(), std::move(path));
}

void Files::setWritableDir(std::string path) {
    // Search paths and deletions need it absolute.
    path = fs::absolute(path.empty() ? "." : path).lexically_normal();
    std::unique_lock lock(places().mutex);
    places().writableDir = asFolder(std::move(path));
}

std::string Files::writableDir() {
    std::shared_lock lock(places().mutex);
    return places().writableDir;
}

std::string Files::fullPath(std::string_view name) { return find(name, Lookup::Everywhere); }

std::string Files::packagedPath(std::string_view name) { return find(name, Lookup::PackagedOnly); }

// For a noted file isWhole() goes through read(), which marks a damaged one as lost, so that the
// next fullPath() gives a later search path, or nothing.
std::string Files::wholePath(std::string_view name) {
    std::string path = fullPath(name);
    // The same one again has been replaced meanwhile.
    for (std::string last; path != last && !FetchedFiles::isWhole(path); path = fullPath(name)) last = path;
    return path;
}

std::optional<std::string> Files::read(std::string_view name) {
    for (std::string path; !(path = fullPath(name)).empty();) {
        std::optional<FetchedFiles::Note> note;
        auto bytes = readOpen(FetchedFiles::openNoted(path, note), path);
        // The disk may fail for a moment only.
        if (!bytes) bytes = readOpen(FetchedFiles::openNoted(path, note), path);
        // Without a note there is nothing to compare, so the outcome stands, even a failed read.
        if (!note || (bytes && FetchedFiles::noteOf(*bytes) == *note)) return bytes;
        FetchedFiles::lose(path, *note, bytes.has_value());  // And on to the next along the search paths.
    }
    return std::nullopt;
}

// If any step fails, the file that stood at the path before is not replaced by a partial one.
bool Files::writeSafely(const std::string& path, std::string_view bytes, int mode) {
    SafeFile file(path, mode);
    return file.write(bytes) && file.finish();
}

bool Files::keepForPlayer(const std::string& path, std::string_view bytes, int mode) {
    const bool isKept = writeSafely(path, bytes, mode);
    if (!isKept && tellUnkept) tellUnkept();
    return isKept;
}

// Joins part by part: folder "data" and name "a//./b.txt" give "data/a/b.txt". A ".." anywhere
// refuses the whole name, even where it would stay inside, as in "a/../b". So does a name that
// leaves no part at all, such as "./".
std::optional<std::string> Files::safePath(std::string_view folder, std::string_view outsideName) {
    if (folder.empty() || isAbsolute(outsideName)) return std::nullopt;
    if (outsideName.find('\\') != std::string_view::npos || outsideName.find('\0') != std::string_view::npos)
        return std::nullopt;

    std::string path = asFolder(std::string(folder));
    const std::size_t empty = path.size();
    while (!outsideName.empty()) {
        const std::size_t end = std::min(outsideName.find('/'), outsideName.size());
        const std::string_view part = outsideName.substr(0, end);
        // At the last part end is already the size, and one more would be past what
        // remove_prefix() allows.
        outsideName.remove_prefix(std::min(end + 1, outsideName.size()));
        if (part == "..") return std::nullopt;
        if (part.empty() || part == ".") continue;
        if (path.size() > empty) path += '/';
        path += part;
    }
    if (path.size() == empty) return std::nullopt;
    return path;
}

// True while the file is there but can't be read. The tally beside it gets one dot for each start
// in which that happens; a successful read removes it. Four starts write "." to "....", the fifth
// moves the file aside and returns false, or true if even that fails.
bool Files::isLocked(const std::string& path) {
    constexpr std::size_t LastStart = 5;
    static std::set<std::string> counted;  // In this start.
    const std::string tally = path + ".locked";
    std::error_code error;
    if (!fs::exists(path, error) || read(path)) {
        fs::remove(tally, error);
        return false;
    }
    // Further calls within the same start must not add dots, or a few quick retries would use up
    // all the starts.
    if (!counted.insert(path).second) return true;
    const std::string starts = read(tally).value_or("") + '.';
    if (starts.size() < LastStart) return (void)writeSafely(tally, starts), true;
    fs::remove(tally, error);
    return setAside(path).empty();
}

// An earlier one is kept: after "x.broken" comes "x.broken~". Returns the new path, or an empty
// one if the move failed.
std::string Files::setAside(const std::string& path) {
    std::string aside = path + ".broken";
    std::error_code error;
    while (fs::exists(fs::symlink_status(aside, error))) aside += '~';
    fs::rename(path, aside, error);
    if (!error) return aside;
    logError("can't move %s to %s: %s", path.c_str(), aside.c_str(), error.message().c_str());
    return {};
}

bool Files::makeFolders(const std::string& path) {
    // Makes each leading part in turn: "/a/b" gives "/a", then "/a/b". A mkdir() that fails is no
    // error if the folder is there.
    for (std::size_t end = 1; end <= path.size(); ++end) {
        if (end < path.size() && path[end] != '/') continue;
        const std::string folder = path.substr(0, end);
        if (mkdir(folder.c_str(), 0755) == 0) continue;
        // Saved at once, since the stat() in isFolder() may overwrite errno.
        const int reason = errno;
        if (isFolder(folder)) continue;
        logError("can't make folder %s: %s", folder.c_str(), std::strerror(reason));
        return false;
    }
    return true;
}

// A rename lasts through a power cut only when the folder that holds the name is on the disk too.
// Failure is not reported.
void Files::syncFolder(const std::string& path) {
    const int folder = open(path.empty() ? "." : path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (folder < 0) return;
    fsync(folder);
    close(folder);
}

bool Files::removeTree(const std::string& path) {
    const fs::path tree = removable(path);
    if (tree.empty()) return false;
    // Two calls, because only a path with a closing slash strikes off what lies below it.
    FetchedFiles::forget(tree);
    FetchedFiles::forget(tree.string() + '/');
    std::error_code error;
    fs::remove_all(tree, error);
    // A download that is cancelled takes its own file away meanwhile.
    if (error == std::errc::no_such_file_or_directory) fs::remove_all(tree, error);
    if (error) logError("can't delete %s: %s", path.c_str(), error.message().c_str());
    return !error;
}

// Folders stay, only what is in them goes. The kept path is compared with those of the walk, which
// begin with the plain form of the folder, so it has to be a full path as well.
bool Files::removeFilesBelow(const std::string& path, const std::string& kept) {
    const fs::path folder = removable(path);
    if (folder.empty()) return false;
    FetchedFiles::forget(folder.string() + '/');
    std::error_code error;
    // Does not follow links, so a link to a folder is refused below rather than cleared at its
    // target.
    const fs::file_type type = fs::symlink_status(folder, error).type();
    if (type == fs::file_type::not_found) return true;
    if (type != fs::file_type::directory) {
        logError("can't clear %s: no folder", path.c_str());
        return false;
    }
    // Collected first: deleting while walking may make the walk skip entries.
    std::vector<fs::path> files;
    for (fs::recursive_directory_iterator entry(folder, error), end; !error && entry != end;
         entry.increment(error))
        if (entry->path() != kept && entry->symlink_status(error).type() != fs::file_type::directory)
            files.push_back(entry->path());
    // One that can't be deleted doesn't stop the others; the last error is the one reported.
    for (const fs::path& file : files)
        if (std::error_code failed; !fs::remove(file, failed) && failed) error = failed;
    if (error) logError("can't clear %s: %s", path.c_str(), error.message().c_str());
    return !error;
}

// The temporary lies in the target's own folder, so that the rename stays within one file system
// and replaces the old file in one step.
SafeFile::SafeFile(std::string path, int mode) : m_path(std::move(path)), m_temporary(m_path) {
    m_temporary.append(Unfinished).append(RandomLetters);
    if (const std::string folder = parentOf(m_path); !folder.empty() && !isFolder(folder))
        if (!Files::makeFolders(folder)) return;
    m_file = mkostemp(m_temporary.data(), O_CLOEXEC);
    // mkostemp() creates the file for its owner alone; fchmod() then sets exactly the mode asked
    // for, which the umask does not cut down.
    if (m_file < 0 || fchmod(m_file, static_cast<mode_t>(mode)) != 0) fail("create");
}

// An open descriptor here means that finish() was not reached, so the temporary is thrown away.
SafeFile::~SafeFile() {
    if (m_file < 0) return;
    close(m_file);
    unlink(m_temporary.c_str());
}

// One call may take only some of the bytes, so it goes on with the rest. After a failure every
// further call returns false.
bool SafeFile::write(std::string_view bytes) {
    while (m_file >= 0 && !bytes.empty()) {
        const ssize_t written = ::write(m_file, bytes.data(), bytes.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return fail("write");
        bytes.remove_prefix(static_cast<std::size_t>(written));
    }
    return m_file >= 0;
}

bool SafeFile::finish(Sync sync) {
    if (m_file < 0) return false;
    // Before the rename, or a power cut could leave the new name with contents that never reached
    // the disk.
    if (sync == Sync::Now && fsync(m_file) != 0) return fail("write");
    FetchedFiles::forget(m_path);  // First, or a reader would take the new file for the old one, damaged.
    // The descriptor is given up even if close() fails, so that neither fail() nor the destructor
    // closes it again. For that reason the temporary is removed here and not in fail().
    if (close(std::exchange(m_file, -1)) != 0 || rename(m_temporary.c_str(), m_path.c_str()) != 0) {
        const int reason = errno;
        unlink(m_temporary.c_str());
        // unlink() may have changed it, and fail() logs errno.
        errno = reason;
        return fail("replace");
    }
    if (sync == Sync::Now) Files::syncFolder(parentOf(m_path));
    return true;
}

// Clears what a process that ended midway has left. Must not run while a SafeFile is being written
// in that folder, as its temporary matches too.
void SafeFile::removeUnfinished(const std::string& folder) {
    std::error_code error;
    for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
        const std::string name = entry->path().filename();
        const std::size_t mark = name.rfind(Unfinished);
        // Exactly six letters must follow the mark: "a.unfinished-Xy12Zw" goes,
        // "a.unfinished-notes" stays.
        if (mark != std::string::npos && name.size() == mark + Unfinished.size() + RandomLetters.size())
            unlink(entry->path().c_str());
    }
}

// Call it straight after the failing step, while errno still holds the reason. It returns false so
// that callers can pass that on.
bool SafeFile::fail(const char* what) {
    logError("can't %s %s: %s", what, m_path.c_str(), std::strerror(errno));
    if (m_file < 0) return false;
    close(std::exchange(m_file, -1));
    unlink(m_temporary.c_str());
    return false;
}
