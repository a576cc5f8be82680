#pragma once

#include "Classes/Wiring/ManagerLists.h"

// The packaged tables of every manager, as after a login.
inline void loadAllTables() {
    for (const MUpdate::Dependency manager : ManagerLists::loading())
        if (manager) manager()->onUpdateFinished();
}
