#include "Classes/Modules/Heroes/Collection/Handbooks.h"
#include "Classes/Modules/Heroes/Collection/MCollection.h"

void MCollection::showHeroCollection(const JsonValue& parameters) {
    if (const auto page = VHeroCollection::createFromCCB()) page->runScene(parameters);
}

void MCollection::showEquipCollection() {
    if (const auto page = VEquipCollection::createFromCCB()) page->runScene();
}
