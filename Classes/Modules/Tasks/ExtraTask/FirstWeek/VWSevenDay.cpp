/*
 * Wraps the goal page in a dialog and checks once a second whether the week is over.
 */
#include "Classes/Modules/Tasks/ExtraTask/FirstWeek/VWSevenDay.h"

#include "Classes/Modules/Tasks/ExtraTask/FirstWeek/LNewBee.h"
#include "Classes/Modules/Tasks/Task/MTask.h"
#include "Classes/ViewBase/Toolbox.h"

const ViewBindings<VWSevenDay> VWSevenDay::bindings = {
    {"m_pNodeGoals", &VWSevenDay::m_pNodeGoals},
    {"onMenuClose", &VWSevenDay::exit},
};

void VWSevenDay::onLoaded() {
    m_pNodeGoals->addChild(LNewBee::createFromCCB());
    every(1, "week", [this] { leaveAfterWeek(); });
}

void VWSevenDay::leaveAfterWeek() {
    if (MTask::remained_7rrw_Day() > 0) return;
    // Stopped before the notice, or the next second would bring another one. The dialog leaves
    // from the notice's callback.
    stopTimer("week");
    tell("七日任务已结束", {this, [](VWSevenDay& dialog) { dialog.exit(); }});
}
