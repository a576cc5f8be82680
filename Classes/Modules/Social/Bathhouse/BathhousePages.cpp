#include "Classes/Modules/Social/Bathhouse/Chat/VBathhouse.h"
#include "Classes/Modules/Social/Bathhouse/MBathhouse.h"

void MBathhouse::showView(const JsonValue& parameters, View*) {
    VBathhouse::createFromCCB()->runScene(parameters);
}
