#pragma once

#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"

// Codes with which players invite each other. Whoever enters one gets an award, once; its owner gets one for
// each tier, as the guests rise in level. Those are counted at the login.
class MInviteCode : public Module, public MUpdateDependency {
public:
    // So many guests have to reach a level.
    struct Tier {
        std::string level;
        int needed = 0, reached = 0;
        bool isClaimed = false;
        JsonValue reward;
    };

    static MInviteCode* instance();

    static const JsonValue& getReward1ofInvite() { return instance()->m_tiers["15"]["reward1"]; }
    void onUpdateFinished() override { m_tiers.load(); }

    static std::vector<Tier> getInviteArray();
    static bool hasUseCode();
    static bool hasNewReward();

    static void useCode(const std::string& code);
    static void getAwardByCode(ForView<> claimed);
    static void getAwardByLevel(const std::string& level, ForView<> claimed);

    // {"invite_code": …} stands in the field from the start.
    void openPage(const JsonValue& parameters, View* owner) override;

private:
    Table m_tiers{"json/invite.json"};
};
