#pragma once

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/Modules/Activities/Activity/Contest.h"

// The spend ranking: what the server last told of it. Its claims are among MActivity's.
class MCostRank : public Module {
public:
    static MCostRank* instance();

    static Contest contest();
    static std::string getCostType() { return rules()["cost_type"].asText(); }  // "gold", "pl", "energy"
    static int& selectedTab() { return instance()->m_nSelIndex; }

    // `answered` hears whether the event still runs.
    static void requestEvent(const std::string& key, ForView<bool> answered);
    static void requestGain(int stepIndex, ForView<> done);
    void onLogout() override { m_event = {}; }

private:
    static const JsonValue& rules() { return instance()->m_event["cost_rank"]; }

    JsonValue m_event;
    int m_nSelIndex = 1;
};
