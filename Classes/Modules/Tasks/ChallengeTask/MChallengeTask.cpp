#include "Classes/Modules/Tasks/ChallengeTask/MChallengeTask.h"

#include "Classes/ModuleBase/Session.h"
#include "Classes/ViewBase/NotYet.h"

MChallengeTask* MChallengeTask::instance() { return Session::manager<MChallengeTask>(); }

int MChallengeTask::statusOfChain(std::string_view chain) const {
    for (const auto& [id, goal] : m_goals.members())
        if (id.starts_with(chain) && !goal.isNull()) return goal["status"].asInt();
    return 0;
}

int MChallengeTask::completeNum() {
    return instance()->statusOfChain("goal_1") + instance()->statusOfChain("goal_2");
}

void MChallengeTask::showView(const JsonValue&, View*) { notYet("挑战任务"); }
