// How scripts follow a task's row without its list: open task_jump {"route": "7"}, or {"task": ID}.
#include "Classes/Modules/Guild/MGuildMission.h"
#include "Classes/Modules/Tasks/Task/MTask.h"
#include "tools/driver/PageSteps.h"

static const PageOpener taskJump("task_jump", [](const JsonValue& row) {
    const WayBack toMissions = [] { MGuildMission::instance()->showView(); };
    MTask::task_goto(row.has("task") ? MTask::rowOf(row["task"].textView()) : row,
                     row["for_guild"].asBool() ? toMissions : WayBack());
});
