#pragma once

#include <filesystem>

#include "Classes/Wiring/ManagerLists.h"
#include "engine/core/Files.h"

// For the managers of the present session.
inline void loadPackagedTables() {
    Files::setWritableDir((std::filesystem::temp_directory_path() / "tables_benchmark/").string());
    Files::setSearchPaths({"general/download", "general/images", "general"});
    for (const MUpdate::Dependency manager : ManagerLists::loading())
        if (manager) manager()->onUpdateFinished();
}
