#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Tasks/Task/MTask.h"
#include "Classes/Modules/Tasks/Task/VTask.h"
#include "Classes/ViewBase/OpenView.h"

void MTask::openPage(const JsonValue&, View*) {
    if (!MTutorial::isForcingTask()) stopPointing();
    runPage<VTask>();
}
