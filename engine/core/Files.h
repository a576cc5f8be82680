#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The client's files. A name is looked up along the search paths, the first match wins, and nothing
// remembers a miss: a file fetched a moment ago is found at once. Names keep their upper and lower
// case. An absolute name is taken as it is. Any thread.
class Files {
public:
    // Relative search paths lie below each of these folders, in this order. Starts as the working folder.
    static void setPackageRoots(std::vector<std::string> folders);
    // Replaces all search paths. Starts as the package roots themselves.
    static void setSearchPaths(std::vector<std::string> paths);
    static void addSearchPathInFront(std::string path);
    // Where the client keeps its own files. Ends in a separator.
    static void setWritableDir(std::string path);
    static std::string writableDir();

    // Empty when no such file exists.
    static std::string fullPath(std::string_view name);
    static bool exists(std::string_view name) { return !fullPath(name).empty(); }
    // The copy that came with the client, whatever was downloaded since: along the relative search paths
    // only.
    static std::string packagedPath(std::string_view name);
    // The whole file as bytes. Of a fetched one that is damaged or can't be read the next copy serves.
    static std::optional<std::string> read(std::string_view name);
    // As fullPath(), for those who open the file themselves: it is read through first, if it was fetched.
    static std::string wholePath(std::string_view name);

    // Replaces a file as a whole: after a failure, which is logged, the old one is still there.
    // Makes missing folders.
    [[nodiscard]] static bool writeSafely(const std::string& path, std::string_view bytes, int mode = 0644);
    // The same for what the player would miss, such as settings: they are told of a failure. Main thread.
    static bool keepForPlayer(const std::string& path, std::string_view bytes, int mode = 0644);
    static inline std::function<void()> tellUnkept;
    // The one way to make a path from a name that came from outside: a server, a downloaded file, a zip.
    // None when the name is empty, absolute, or holds "..", a backslash or a zero byte.
    static std::optional<std::string> safePath(std::string_view folder, std::string_view outsideName);
    // Is it there, though it can't be read for the moment? At the fifth start in a row it is set aside, or
    // nothing could ever be stored in its place. Main thread.
    static bool isLocked(const std::string& path);
    // Moves a file that can't be understood out of the way: to "NAME.broken", or a name beside the earlier
    // ones. Empty, and logged, when that fails.
    static std::string setAside(const std::string& path);
    static bool makeFolders(const std::string& path);
    // Brings the names in a folder to the disk, after a rename; what the files hold is their own affair.
    static void syncFolder(const std::string& path);

    // Both take absolute paths only and never follow a link. What isn't there counts as removed.
    static bool removeTree(const std::string& path);
    // Keeps the folders, and one file if it is named.
    static bool removeFilesBelow(const std::string& path, const std::string& kept = {});
};

// Writes a file piece by piece beside its place and moves it there when finished. Until then, and
// after any failure, the old file stands. For what is too large for Files::writeSafely.
class SafeFile {
public:
    // Later: the caller brings a whole batch to the disk itself.
    enum class Sync { Now, Later };

    explicit SafeFile(std::string path, int mode = 0644);
    SafeFile(const SafeFile&) = delete;
    SafeFile& operator=(const SafeFile&) = delete;
    ~SafeFile();

    // False from the first failure on, which is logged.
    bool write(std::string_view bytes);
    [[nodiscard]] bool finish(Sync sync = Sync::Now);

    // What killed processes have left right in this folder. Nobody may be writing there.
    static void removeUnfinished(const std::string& folder);

private:
    bool fail(const char* what);

    std::string m_path;
    std::string m_temporary;
    int m_file = -1;
};
