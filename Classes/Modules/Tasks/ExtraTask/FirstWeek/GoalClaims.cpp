/*
 * Turns the goals of the first week into claimable rows, whose action leads back to claimGoal.
 */
#include "Classes/Modules/Tasks/ExtraTask/FirstWeek/GoalClaims.h"

#include "Classes/Modules/Tasks/Task/MTask.h"
#include "Classes/ViewBase/Toolbox.h"

std::vector<Claim> claimsOfGoals() {
    std::vector<Claim> claims;
    // The action keeps its own copy of the id, so a later tap does not depend on this task still
    // being there.
    for (const Task& goal : MTask::get7rrwTaskOfTask())
        claims.push_back(
            {.caption = goal.desc(),
             .award = goal.reward(),
             .state = Claim::stateOf(goal.status == Task::Claimable, goal.status == Task::Claimed),
             .claim = [id = goal.id](ForView<> claimed) { claimGoal(id, claimed); }});
    return claims;
}

void claimGoal(const std::string& id, ForView<> claimed) {
    MTask::remained_7rrw_Day() == 0 ? toast("七日任务已结束") : MTask::completeTask(id, claimed);
}
