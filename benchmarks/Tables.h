#pragma once

#include <filesystem>

#include "engine/core/Files.h"
#include "tests/support/Tables.h"

// For the managers of the present session.
inline void loadPackagedTables() {
    Files::setWritableDir((std::filesystem::temp_directory_path() / "tables_benchmark/").string());
    Files::setSearchPaths({"general/download", "general/images", "general"});
    loadAllTables();
}
