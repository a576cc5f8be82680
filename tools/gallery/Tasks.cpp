// How scripts follow a task's row without a task: open task_jump {"route": "7"}
#include "Classes/Modules/Tasks/Task/MTask.h"
#include "tools/driver/PageSteps.h"

static const PageOpener taskJump("task_jump", [](const JsonValue& row) { MTask::task_goto(row); });
