#include "Classes/Modules/Shop/Store/MStore.h"
#include "Classes/Modules/Shop/Store/VStore.h"

void MStore::showStore() {
    if (const auto page = VStore::createFromCCB()) page->runScene();
}

void MStore::pushStore() {
    if (const auto page = VStore::createFromCCB())
        page->pushScene(JsonValue::object({{"pushed", true}}), true);
}
