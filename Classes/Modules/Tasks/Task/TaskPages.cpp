#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Tasks/Task/MTask.h"
#include "Classes/Modules/Tasks/Task/VTask.h"

void MTask::showView(const JsonValue&, View*) {
    if (!MTutorial::isForcingTask()) stopPointing();
    if (const Ref<VTask> page = VTask::createFromCCB()) page->runScene();
}
