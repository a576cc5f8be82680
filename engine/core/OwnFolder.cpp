/*
 * Claims a folder by holding a lock on a file inside it, then cleans up and tries a write. The
 * lock comes first, because the unfinished files of a process still at work would otherwise be
 * removed.
 */
#include "engine/core/OwnFolder.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>

#include "engine/core/Files.h"
#include "engine/core/Log.h"

OwnFolder::~OwnFolder() {
    // Closing gives up the lock; the file stays, since its existence alone claims nothing.
    if (m_lock >= 0) close(m_lock);
}

OwnFolder::Claim OwnFolder::claim(const std::string& path, const std::function<void()>& recover) {
    const std::string file = path + "in_use";
    if (!Files::makeFolders(path)) return Claim::Unwritable;
    m_lock = open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (m_lock < 0) {
        logError("can't write to %s: %s", path.c_str(), std::strerror(errno));
        return Claim::Unwritable;
    }
    // Some network folders know no locks: there it has to do without.
    if (flock(m_lock, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
        logError("another process is using %s", path.c_str());
        return Claim::Taken;
    }
    SafeFile::removeUnfinished(path);
    if (recover) recover();
    SafeFile trial(path + "trial");  // Never finished, so it goes at once.
    return trial.write("x") ? Claim::Granted : Claim::Unwritable;
}
