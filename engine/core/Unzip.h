#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

enum class UnzipResult {
    Done,
    NoZip,       // Not there, or something else: a server's error page, for instance.
    BadList,     // Cut short, or the list of its entries is damaged.
    BadEntry,    // One of the entries must not be unpacked.
    CannotOpen,  // An entry isn't where the list says, or packed in an unknown way.
    BadContent,  // Damaged.
    CannotMakeFolder,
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
    // Where an entry goes in the folder; without it as it lies in the zip.
    std::function<std::string(const std::string& name)> place;
    // Called on the unpacking thread: at the start, after each entry, and within large ones.
    std::function<void(const UnzipProgress&)> progress;
    const std::atomic<bool>* cancel = nullptr;
    std::uint64_t maxBytes = std::uint64_t{4} << 30;  // Unpacked, in all.
};

// Unpacks a zip into a folder, each file whole or not at all. Every entry is looked at first: a zip
// with a path out of the folder, a link, a secret entry or an absurd size writes nothing. Any thread.
UnzipResult unzip(const std::string& zipPath, const std::string& folder, const UnzipOptions& options = {});

// Of zlib or gzip data. None when it is broken, cut off or larger than `most`. Any thread.
std::optional<std::string> unpacked(std::string_view data, std::size_t most);
