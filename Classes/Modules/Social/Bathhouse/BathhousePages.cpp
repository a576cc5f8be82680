/*
 * Runs the bathhouse page, handing it the boast as "auto" and the way back.
 */
#include "Classes/Modules/Social/Bathhouse/Chat/VBathhouse.h"
#include "Classes/Modules/Social/Bathhouse/MBathhouse.h"
#include "Classes/ViewBase/OpenView.h"

void MBathhouse::showRoom(const std::string& boast, const WayBack& back) {
    runPage<VBathhouse>(JsonValue::object({{"auto", boast}}), back);
}
