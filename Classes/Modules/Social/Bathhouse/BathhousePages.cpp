#include "Classes/Modules/Social/Bathhouse/Chat/VBathhouse.h"
#include "Classes/Modules/Social/Bathhouse/MBathhouse.h"
#include "Classes/ViewBase/OpenView.h"

void MBathhouse::showView(const JsonValue& parameters, View*) { runPage<VBathhouse>(parameters); }
