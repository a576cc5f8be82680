#include "Classes/Modules/Tasks/CheckIn/MCheckIn.h"
#include "Classes/Modules/Tasks/CheckIn/VCheckInCumulate.h"

void MCheckIn::showView(const JsonValue&, View*) {
    if (const auto page = VCheckInCumulate::createFromCCB()) page->runScene();
}
