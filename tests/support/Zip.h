/*
 * Packs name and content pairs into an archive with minizip in a folder of its own and gives back
 * the bytes, so no file is left behind.
 */
#pragma once

#include <minizip/zip.h>

#include <string>
#include <utility>
#include <vector>

#include "tests/support/TempDir.h"

// A zip as ordinary tools pack it.
inline std::string zipOf(const std::vector<std::pair<std::string, std::string>>& files) {
    const TempDir dir;
    const zipFile zip = zipOpen64((dir / "packed.zip").c_str(), APPEND_STATUS_CREATE);
    for (const auto& [name, content] : files) {
        zipOpenNewFileInZip64(zip, name.c_str(), nullptr, nullptr, 0, nullptr, 0, nullptr, Z_DEFLATED, 9, 1);
        zipWriteInFileInZip(zip, content.data(), static_cast<unsigned>(content.size()));
        zipCloseFileInZip(zip);
    }
    // Writes the archive's directory, so it must come before the read.
    zipClose(zip, nullptr);
    return dir.read("packed.zip");
}
