/*
 * Opens the result of a sweep in place of the dialog that asked for it.
 */
#include "Classes/Modules/Campaign/Level/Raids/MRaids.h"
#include "Classes/Modules/Campaign/Level/Raids/VWRaids.h"
#include "Classes/ViewBase/OpenView.h"

void MRaids::sweepFrom(VWidget& dialog, const std::string& stage, int times, const WayBack& back) {
    raidsAnyTimes(stage, times, {&dialog, [back](VWidget& asker, const JsonValue& sweep) {
                                     // The parent is reached through the asker, so this comes
                                     // before its exit.
                                     addDialog<VWRaids>(*asker.parent(), sweep, back);
                                     asker.exit();
                                 }});
}
