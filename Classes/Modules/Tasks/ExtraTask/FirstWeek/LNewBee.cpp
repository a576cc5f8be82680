/*
 * Shows the days left and the goal rows. A single lambda, which holds on to one list, does the
 * first drawing and then repeats it on model changes.
 */
#include "Classes/Modules/Tasks/ExtraTask/FirstWeek/LNewBee.h"

#include "Classes/Modules/Tasks/ExtraTask/FirstWeek/GoalClaims.h"
#include "Classes/Modules/Tasks/Task/MTask.h"
#include "Classes/Widgets/Awards/ClaimList.h"

const ViewBindings<LNewBee> LNewBee::bindings = {
    {"m_pNodeTable", &LNewBee::m_pNodeTable},
    {"m_pLabelDay", &LNewBee::m_pLabelDay},
};

void LNewBee::onLoaded() {
    const auto showGoals = [this, list = ClaimList::on(*m_pNodeTable)] {
        at(m_pLabelDay).text(MTask::remained_7rrw_Day());
        list->show(claimsOfGoals());
    };
    showGoals();
    followModel(showGoals);
}
