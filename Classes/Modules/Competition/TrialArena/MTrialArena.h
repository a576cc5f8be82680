#pragma once

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/WayBack.h"
#include "Classes/Modules/Competition/Duels/DuelLog.h"
#include "Classes/Modules/Competition/Duels/Rival.h"
#include "Classes/Modules/Competition/TrialArena/TrialBosses.h"
#include "Classes/Modules/Competition/TrialArena/TrialRules.h"

struct BattleKind;
struct CombinationCareer;
struct CombinationHero;

// Who did what in the player's last trial duel.
struct TrialDuel {
    struct Hero {
        std::string id;  // Empty: nobody stood there.
        std::int64_t hurt = 0, treat = 0;
    };
    struct Side {
        std::string name;
        bool hasWon = false;
        std::array<Hero, 3> heroes;
    };
    std::array<Side, 2> sides;  // The player's first.
};

// The trial arena: a ladder and bosses for a lineup of its own, made of hero types from the handbook. It
// merges only the replies to its own requests.
class MTrialArena : public Module, public TrialBosses {
public:
    enum BossTab : int { GuardTab, SPTab };

    static MTrialArena* instance();

    // --- The lineup; slots count from 0
    static std::string heroInFormation(int slot) {
        return lineup()["list"][std::to_string(slot + 1)].asText();
    }
    static bool isInFormation(std::string_view heroId);
    static int countOfHeros();
    static int leader() { return lineup()["leader"].asInt() - 1; }
    static int strength() { return lineup()["strength"].asInt(); }
    static std::array<int, 3> enhancement();  // Hit points, attack and defense for each of the front row.
    static CombinationHero combinationHeroOfFormation();
    static CombinationCareer combinationCareerOfFormation();
    static bool isCombinationAvailable();

    // --- The ladder, and the best attempts at the bosses
    static int rank() { return trial()["rank"].asInt(); }
    static const std::vector<Rival>& fighters() { return instance()->m_player.fighters; }
    static std::vector<DuelReport> log();
    static int killOfBoss(Trial id) { return recordOf(GuardTab, id)["num"].asInt(); }
    static std::int64_t damageOfSPBoss(Trial id) { return recordOf(SPTab, id)["num"].asInt64(); }
    static std::string boastOf(BossTab tab, Trial id);  // For the hot spring.
    void updateData(const JsonValue& data) override;
    void onLogout() override { m_player = {}; }

    static const BattleKind Duel, GuardFight, BossFight;

    // --- Requests
    static void enter(std::function<void()> done);
    static void getFormation(int rank, ForView<std::string, RivalTeam> done);  // Hears the name too.
    static void getFightData(ForView<TrialDuel> done);
    static void setFormation(int slot, const std::string& heroId, ForView<> done);
    static void setLeader(int slot, ForView<> done);

    // --- Pages; the first two ask the server first
    void openPage(const JsonValue& parameters, View* owner) override;
    static void showBoss(int tab);
    static void showFormation(int slot = 0, const WayBack& back = {});

private:
    struct Player {
        JsonValue trial;
        std::vector<Rival> fighters;
    };

    static const JsonValue& trial() { return instance()->m_player.trial; }
    static const JsonValue& lineup() { return trial()["lineup"]; }
    static const JsonValue& recordOf(BossTab tab, Trial id) {
        return trial()[tab == GuardTab ? "guard_record" : "spboss_hurt"][id];
    }
    static trialRules::Lineup currentLineup();
    static void sendLineup(const trialRules::Lineup& lineup, ForView<> done);
    static void ask(const JsonValue& command, std::function<void(const JsonValue& data)> answered);

    Player m_player;
};
