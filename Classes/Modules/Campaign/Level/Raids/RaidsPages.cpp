#include "Classes/Modules/Campaign/Level/Raids/MRaids.h"
#include "Classes/Modules/Campaign/Level/Raids/VWRaids.h"
#include "Classes/ViewBase/OpenView.h"

void MRaids::sweepFrom(VWidget& dialog, const std::string& stage, int times) {
    raidsAnyTimes(stage, times, {&dialog, [](VWidget& asker, JsonValue sweep) {
                                     if (sweep["award"].isNull()) return;
                                     sweep.set("from", asker.value()["from"]);
                                     addDialog<VWRaids>(*asker.parent(), sweep);
                                     asker.exit();
                                 }});
}
