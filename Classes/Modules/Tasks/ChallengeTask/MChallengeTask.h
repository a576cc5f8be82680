#pragma once

#include <string>

#include "Classes/ModuleBase/Module.h"

// Two chains of goals, one in the campaign and one in drift. Their page isn't built yet.
class MChallengeTask : public Module {
public:
    static MChallengeTask* instance();

    static int completeNum();  // Present goals that can be claimed.
    void updateData(const JsonValue& data) override { mergeMember(m_goals, data["task"], "new_task"); }
    void onLogout() override { m_goals = {}; }

    void showView(const JsonValue& parameters, View* owner) override;

private:
    int statusOfChain(std::string_view chain) const;

    JsonValue m_goals;  // Null once claimed.
};
