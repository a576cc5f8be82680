#include "engine/core/SafeFolder.h"

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <mutex>
#include <vector>

#include "engine/core/FetchedFiles.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"

namespace fs = std::filesystem;

namespace {

// One switch at a time: of two that overlap, the later one wins as a whole.
std::mutex switching;

std::string besideOf(const std::string& folder) { return folder + ".incoming/"; }
// Files in here count already: they only have to be moved to their places.
std::string settledIn(const std::string& folder) { return besideOf(folder) + "settled"; }

std::string absoluteFolder(const std::string& path) {
    return fs::absolute(path + "/").lexically_normal().string();
}

struct Listing {
    std::vector<std::string> folders, files;  // Relative; each folder before what lies in it.
    std::error_code error;
};

Listing list(const fs::path& root) {
    Listing found;
    fs::recursive_directory_iterator entry(root, found.error);
    for (; !found.error && entry != fs::recursive_directory_iterator(); entry.increment(found.error)) {
        const bool isFolder = entry->symlink_status(found.error).type() == fs::file_type::directory;
        (isFolder ? found.folders : found.files).push_back(entry->path().lexically_relative(root).string());
    }
    if (found.error) logError("can't list %s: %s", root.c_str(), found.error.message().c_str());
    return found;
}

bool isFile(const std::string& path) {
    std::error_code error;
    const fs::file_type type = fs::symlink_status(path, error).type();
    return type != fs::file_type::not_found && type != fs::file_type::directory;
}

// Whatever could hinder the moves later is found or done now, while the old files still count. A file where a
// folder is to be makes way only then.
bool makeRoom(const std::string& incoming, const std::string& folder) {
    const Listing found = list(incoming);
    if (found.error) return false;
    std::string inTheWay;
    for (const std::string& name : found.folders) {
        if (!inTheWay.empty() && name.starts_with(inTheWay)) continue;
        if (isFile(folder + name))
            inTheWay = name + '/';
        else if (!Files::makeFolders(folder + name))
            return false;
    }
    return true;
}

// Can be interrupted and begun again: what was moved is no longer listed.
bool moveSettled(const std::string& folder) {
    const std::string settled = settledIn(folder);
    if (!fs::exists(settled)) return true;
    const Listing found = list(settled);
    if (found.error) return false;
    for (const std::string& name : found.folders)
        if ((isFile(folder + name) && !Files::removeTree(folder + name)) ||
            !Files::makeFolders(folder + name))
            return false;
    for (const std::string& name : found.files) {
        const std::string from = settled + "/" + name;
        if (fs::is_directory(folder + name)) Files::removeTree(folder + name);
        if (FetchedFiles::move(from, folder, name)) continue;
        logError("can't move %s to its place: %s", from.c_str(), std::strerror(errno));
        return false;
    }
    return Files::removeTree(settled);
}

}  // namespace

SafeFolder::SafeFolder(std::string folder) : m_folder(absoluteFolder(folder)) {
    std::string beside = besideOf(m_folder) + "XXXXXX";
    if (!Files::makeFolders(besideOf(m_folder)) || !mkdtemp(beside.data()) ||
        !Files::makeFolders(beside + "/new")) {
        logError("can't make %s: %s", beside.c_str(), std::strerror(errno));
        return;
    }
    m_beside = beside + "/";
}

SafeFolder::~SafeFolder() {
    if (isReady()) Files::removeTree(m_beside);
}

bool SafeFolder::finish() {
    if (!isReady()) return false;
    const std::lock_guard lock(switching);
    if (!moveSettled(m_folder) || !makeRoom(incoming(), m_folder)) return false;
    // From this moment on the new files count.
    if (std::rename(aside("new").c_str(), settledIn(m_folder).c_str()) != 0) {
        logError("can't settle %s: %s", incoming().c_str(), std::strerror(errno));
        return false;
    }
    Files::syncFolder(besideOf(m_folder));
    return moveSettled(m_folder);
}

bool SafeFolder::finishInterrupted(const std::string& path) {
    const std::string folder = absoluteFolder(path);
    const std::lock_guard lock(switching);
    return moveSettled(folder) && Files::removeTree(besideOf(folder));
}
