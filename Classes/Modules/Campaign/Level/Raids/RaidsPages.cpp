#include "Classes/Modules/Campaign/Level/Raids/MRaids.h"
#include "Classes/Modules/Campaign/Level/Raids/VWRaids.h"

void MRaids::showSweep(Node* page, const JsonValue& sweep) {
    if (const auto result = VWRaids::createFromCCB()) result->addTo(page, sweep);
}
