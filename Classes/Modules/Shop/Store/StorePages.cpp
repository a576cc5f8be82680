/*
 * Opens VStore, and marks a pushed one so that it shows its back button.
 */
#include "Classes/Modules/Shop/Store/MStore.h"
#include "Classes/Modules/Shop/Store/VStore.h"
#include "Classes/ViewBase/OpenView.h"

void MStore::showStore() { runPage<VStore>(); }

void MStore::pushStore() { pushPage<VStore>(JsonValue::object({{"pushed", true}}), true); }
