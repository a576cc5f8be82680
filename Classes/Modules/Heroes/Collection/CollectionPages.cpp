/*
 * Opens the two handbook pages for MCollection through runPage; only the hero page takes
 * parameters.
 */
#include "Classes/Modules/Heroes/Collection/Handbooks.h"
#include "Classes/Modules/Heroes/Collection/MCollection.h"
#include "Classes/ViewBase/OpenView.h"

void MCollection::showHeroCollection(const JsonValue& parameters) { runPage<VHeroCollection>(parameters); }

void MCollection::showEquipCollection() { runPage<VEquipCollection>(); }
