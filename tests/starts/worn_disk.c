// Preloaded into a client, whose disk it wears out. UNREADABLE=ENDING: downloads with this ending open, but
// can't be read. DISK=FOLDER FAULT=N: of all that reads or changes the disk below this folder the N-th
// operation fails; with ENDS=1 the client ends there. The log names them all. FOLDER/server/ has a disk of
// its own.
#include <dlfcn.h>
#include <errno.h>
#include <signal.h>
#include <stdatomic.h>
#include <stdio.h>
#include <stdlib.h>
#include <string.h>
#include <sys/types.h>
#include <sys/uio.h>
#include <unistd.h>

enum { Here = -100 };  // AT_FDCWD. Its header would have open() take any arguments.

static int isUnreadable(const char* path) {
    const char* const ending = getenv("UNREADABLE");
    return ending && strstr(path, "/data/download/") && strlen(path) >= strlen(ending) &&
           strcmp(path + strlen(path) - strlen(ending), ending) == 0;
}

static int isNext(const char* operation, const char* path) {
    static atomic_int count;
    const char* const folder = getenv("DISK");
    if (!folder || strncmp(path, folder, strlen(folder)) != 0) return 0;
    path += strlen(folder);
    if (strncmp(path, "/server", 7) == 0) return 0;
    const int number = ++count;
    dprintf(STDERR_FILENO, "disk %d: %s %s\n", number, operation, path);
    if (number != atoi(getenv("FAULT"))) return 0;
    if (getenv("ENDS")) kill(getpid(), SIGKILL);
    return 1;
}

// `name` is a whole path, or lies in the open folder `file`; without one that file itself is meant.
static int fails(const char* operation, int file, const char* name) {
    const int before = errno;
    char link[40], path[8192];
    ssize_t length = 0;
    if (!name || *name != '/') {
        snprintf(link, sizeof link, "/proc/self/fd/%d", file);
        length = readlink(link, path, 4096);
        if (length < 0) length = 0;
    }
    snprintf(path + length, sizeof path - length, "%s%s", name && length > 0 ? "/" : "", name ? name : "");
    if ((strcmp(operation, "read") == 0 && isUnreadable(path)) || isNext(operation, path)) return errno = EIO;
    errno = before;
    return 0;
}

#define WEAR(result, failed, operation, parameters, arguments, file, name) \
    result operation parameters {                                          \
        static result(*healthy) parameters;                                \
        if (!healthy) healthy = dlsym(RTLD_NEXT, #operation);              \
        return fails(#operation, file, name) ? failed : healthy arguments; \
    }

WEAR(int, -1, open, (const char* path, int flags, mode_t mode), (path, flags, mode), Here, path)
WEAR(int, -1, openat, (int folder, const char* name, int flags, mode_t mode), (folder, name, flags, mode),
     folder, name)
WEAR(FILE*, NULL, fopen, (const char* path, const char* mode), (path, mode), Here, path)
WEAR(FILE*, NULL, fopen64, (const char* path, const char* mode), (path, mode), Here, path)
WEAR(int, -1, mkostemp, (char* path, int flags), (path, flags), Here, path)
WEAR(char*, NULL, mkdtemp, (char* path), (path), Here, path)
WEAR(int, -1, mkdir, (const char* path, mode_t mode), (path, mode), Here, path)
WEAR(int, -1, rename, (const char* path, const char* to), (path, to), Here, to)
WEAR(int, -1, unlinkat, (int folder, const char* name, int flags), (folder, name, flags), folder, name)
WEAR(int, -1, remove, (const char* path), (path), Here, path)
WEAR(int, -1, unlink, (const char* path), (path), Here, path)
WEAR(int, -1, fsync, (int file), (file), file, NULL)
WEAR(int, -1, fchmod, (int file, mode_t mode), (file, mode), file, NULL)
WEAR(ssize_t, -1, read, (int file, void* bytes, size_t count), (file, bytes, count), file, NULL)
WEAR(ssize_t, -1, write, (int file, const void* bytes, size_t count), (file, bytes, count), file, NULL)
WEAR(ssize_t, -1, writev, (int file, const struct iovec* parts, int count), (file, parts, count), file, NULL)
