#pragma once

#include "Classes/Modules/Tasks/ChallengeTask/MChallengeTask.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// The present goal of each chain on a card of its own, with its reward and the way there.
class VWChallengeTask : public VWidget {
public:
    static Ref<VWChallengeTask> createFromCCB() { return loadView<VWChallengeTask>("mission_tz.ccbi"); }
    static const ViewBindings<VWChallengeTask> bindings;
    VWChallengeTask() : VWidget(modalDialog(-129)) {}

    void onLoaded();

private:
    void showGoals();
    void claim(const Task& goal);

    Ref<Node> m_pNodeChains;  // Their cards, by MChallengeTask::Chain.
};
