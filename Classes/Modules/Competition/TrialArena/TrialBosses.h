#pragma once

#include <string>
#include <vector>

#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"

// The first part of MTrialArena: the bosses on which a trial lineup can be tried, each named by a trial's id.
// An id that the table lacks answers with empty texts and lists.
class TrialBosses : public MUpdateDependency {
public:
    using Trial = const std::string&;
    using Ids = std::vector<std::string>;
    // A kind of super boss.
    struct SPTrial {
        int type = 0;
        std::string name;
    };

    static Ids guardTrials();
    static std::vector<SPTrial> spTrials();  // Those on offer, by type.
    static Ids trialIdsOfSP(int type);       // Type 0: all, on offer or not.

    static std::string bossOfGuard(Trial trial);
    static std::string bossOfSP(Trial trial);
    static Ids doubleHeros(Trial trial) { return heroesOf(trial, "times_card"); }
    static Ids commonRecommond(Trial trial) { return heroesOf(trial, "lineup_normal"); }
    static Ids advancedRecommond(Trial trial) { return heroesOf(trial, "lineup_high"); }
    static std::string descOfCommonRecommond(Trial trial) { return trials()[trial]["desc_normal"].asText(); }
    static std::string descOfAdvancedRecommond(Trial trial) { return trials()[trial]["desc_high"].asText(); }

    void onUpdateFinished() override { table().load(); }

private:
    struct Keeper : Module {
        Table trials{"json/trial.json"};
    };

    static Table& table();
    static const JsonValue& trials() { return table().rows(); }
    static Ids heroesOf(Trial trial, const char* column);
};
