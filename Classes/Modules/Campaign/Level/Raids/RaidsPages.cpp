#include "Classes/Modules/Campaign/Level/Raids/MRaids.h"
#include "Classes/Modules/Campaign/Level/Raids/VWRaids.h"

void MRaids::sweepFrom(VWidget& dialog, const std::string& stage, int times) {
    raidsAnyTimes(stage, times, {&dialog, [](VWidget& asker, JsonValue sweep) {
                                     if (sweep["award"].isNull()) return;
                                     sweep.set("from", asker.value()["from"]);
                                     VWRaids::createFromCCB()->addTo(asker.parent(), sweep);
                                     asker.exit();
                                 }});
}
