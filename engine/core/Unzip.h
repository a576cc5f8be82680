#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <string>

enum class UnzipResult {
    Done,
    NoZip,        // Not there, or something else: a server's error page, for instance.
    Broken,       // Damaged or cut short, or with an entry that must not be unpacked.
    CannotWrite,  // Disk full, no right to write.
    Cancelled,
};

struct UnzipProgress {
    int entriesDone = 0;
    int entriesAll = 0;
    std::uint64_t bytesDone = 0;
    std::uint64_t bytesAll = 0;
};

struct UnzipOptions {
    // Called on the unpacking thread: at the start, after each entry, and within large ones.
    std::function<void(const UnzipProgress&)> progress;
    const std::atomic<bool>* cancel = nullptr;
    std::uint64_t maxBytes = std::uint64_t{4} << 30;  // Unpacked, in all.
};

// Unpacks a zip into a folder, each file whole or not at all. Every entry is looked at first: a zip
// with a path out of the folder, a link, a secret entry or an absurd size writes nothing. Any thread.
UnzipResult unzip(const std::string& zipPath, const std::string& folder, const UnzipOptions& options = {});
