#pragma once

#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/Modules/Competition/Duels/DuelLog.h"
#include "Classes/Modules/Competition/Duels/Rival.h"

// One offer of the shop for arena score.
struct ArenaGoods {
    enum Kind : int { Common = 1, Rotating };

    Kind kind = Common;
    std::string id;
    bool isCard = false;
    int count = 0;
    Amount price = 0;
    int index = 0;  // As the server numbers it.
    bool isSold = false;
    bool operator==(const ArenaGoods&) const = default;
};

// The player who holds the arena's seat of honour.
struct ArenaBoss {
    std::string uid, name;
    int hits = 0;  // The challenges that they have taken.
    RivalTeam team;
};

struct BattleKind;

// The arena: duels against stored lineups for a rank, so many a day; its boss; and the shop for the score
// that a rank earns each hour. Its sums are in ArenaRules.h.
class MArena : public Module, public MUpdateDependency {
public:
    enum RankType : int { Top, AroundPlayer };

    static MArena* instance();
    static const BattleKind Duel, BossDuel;
    bool isAvailable() override;

    // --- The awards for ranks, by bands that count from 1
    static int awardsNum();
    static std::string awardRankString(int band);  // "4～10"
    static const JsonValue& awaredValue(int band) { return instance()->m_awards[band]["award"]; }
    void onUpdateFinished() override { m_awards.load(); }

    // --- The player. Challenges include those of the VIP level.
    static Amount arenaScore() { return arena()["score"].asAmount(); }
    static int rank() { return arena()["rank"].asInt(); }
    static int challengesLeft();
    static int challengesPerDay();
    static int bossChallengesLeft();
    static long cooldownLeft();            // Seconds; below 0 once it is over.
    static const char* whyNotChallenge();  // Null when the player may.
    static const std::vector<Rival>& fighters() { return instance()->m_player.fighters; }
    static bool isOffered(const Rival& rival);
    static std::vector<DuelReport> log();
    static std::vector<ArenaGoods> goods(ArenaGoods::Kind kind);
    static bool isOnSale(const ArenaGoods& goods);
    static long changeTime() { return arena()["ntime"].asTime(); }  // Of the shop's next rotation.
    static bool isShopDue();
    static int costOfChallenges();
    static int costOfRefresh();
    void updateData(const JsonValue& data) override { mergeMember(m_player.arena, data, "arena"); }
    void onLogout() override { m_player = {}; }

    // --- Requests
    static void requestArenaInfo(ForView<> done);
    static void requestArenaTeam(int rank, ForView<RivalTeam> done);
    static void requestArenaRank(RankType type, ForView<std::vector<Rival>> done);
    static void requestArenaBoss(ForView<ArenaBoss> done);
    static void requestGetRank(ForView<int> done);
    static void requestArenaShop(ForView<> done);
    static void requestArenaBuy(const ArenaGoods& goods);
    static void requestShopCd(ForView<> paid);  // Rotates the shop.
    static void requestArenaCd(ForView<> paid);
    static void requestBuyAtt(ForView<> paid);

    // --- Pages
    // After a fight the parameters are its "award", "request" and "win".
    static void showArenaMain(const JsonValue& parameters);
    static void showArenaChange();
    static void pushArenaChange();
    static void showArenaRank();
    static void showRule();

private:
    struct Player {
        JsonValue arena, commonShop;
        std::vector<Rival> fighters;
    };

    static const JsonValue& arena() { return instance()->m_player.arena; }

    Table m_awards{"json/arena_ranking.json"};
    Player m_player;
};
