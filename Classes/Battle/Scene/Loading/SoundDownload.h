#pragma once

#include <functional>
#include <string>

#include "engine/core/JsonValue.h"
#include "libs/download/CCHttpDownload.h"

// Fetches a list of files into a folder below the writable one, each whole or not at all. Zips are unpacked
// into the folder's "sound/" unless they are to be kept as they are.
class SoundDownload {
public:
    enum eDownloadCode {
        Progress = 6,  // "25%" of the files.
        Failed = 7,
        Done = 8,  // For each zip; of kept files once, when all have come.
    };
    using Report = std::function<void(eDownloadCode code, const std::string& text)>;

    // Ends with what it gives.
    [[nodiscard]] static CCHttpDownload::Awaited begin(const JsonValue& urls, const std::string& folder,
                                                       const Report& report, bool keepAsIs);
};
