// Preloaded into a client: what was fetched and ends in $UNREADABLE opens, but can't be read.
#include <errno.h>
#include <stdio.h>
#include <stdlib.h>
#include <string.h>
#include <sys/syscall.h>
#include <unistd.h>

static int isWorn(int file) {
    char link[40], path[4096];
    snprintf(link, sizeof link, "/proc/self/fd/%d", file);
    const ssize_t length = readlink(link, path, sizeof path - 1);
    const char* const ending = getenv("UNREADABLE");
    if (length < 0 || !ending || (size_t)length < strlen(ending)) return 0;
    path[length] = 0;
    return strstr(path, "/data/download/") && strcmp(path + length - strlen(ending), ending) == 0;
}

ssize_t read(int file, void* bytes, size_t count) {
    if (!isWorn(file)) return syscall(SYS_read, file, bytes, count);
    errno = EIO;
    return -1;
}
