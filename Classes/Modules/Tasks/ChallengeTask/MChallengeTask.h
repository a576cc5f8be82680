#pragma once

#include <optional>
#include <string>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/Modules/Tasks/Task/Task.h"

// Two chains of goals, one in the campaign and one in drift, that are taken one at a time. Their rows stand
// in the table of tasks.
class MChallengeTask : public Module {
public:
    enum Chain { Stages, Drift };

    static MChallengeTask* instance();

    static std::optional<Task> goalOf(Chain chain);  // None when the chain is finished.
    static int completeNum();                        // Present goals that can be claimed.
    void updateData(const JsonValue& data) override { mergeMember(m_goals, data["task"], "new_task"); }
    void onLogout() override { m_goals = {}; }

    static void completeTask(const std::string& id, ForView<> claimed);

    void openPage(const JsonValue& parameters, View* owner) override;

private:
    JsonValue m_goals;  // Null once claimed.
};
