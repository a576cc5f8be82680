/*
 * Finds the present goal of each chain among the members the server sent, counts those ready to
 * claim, and sends the claim.
 */
#include "Classes/Modules/Tasks/ChallengeTask/MChallengeTask.h"

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/Modules/Tasks/Task/MTask.h"

MChallengeTask* MChallengeTask::instance() { return Session::manager<MChallengeTask>(); }

std::optional<Task> MChallengeTask::goalOf(Chain chain) {
    // The prefix of the id tells the chain: "goal_1" is Stages and "goal_2" is Drift. A claimed
    // goal stays as a null member, so it has to be skipped to reach the one that follows.
    for (const auto& [id, goal] : instance()->m_goals.members())
        if (id.starts_with(chain == Stages ? "goal_1" : "goal_2") && !goal.isNull())
            return Task{std::string(id), MTask::rowOf(id), goal["status"].asInt()};
    return {};
}

int MChallengeTask::completeNum() {
    int count = 0;
    for (const Chain chain : {Stages, Drift})
        count += goalOf(chain).value_or(Task{}).status == Task::Claimable;
    return count;
}

void MChallengeTask::completeTask(const std::string& id, ForView<> claimed) {
    MNetwork::requestFor(claimed, {"Task.complete_task", id});
}
