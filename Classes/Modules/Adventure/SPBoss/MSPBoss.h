#pragma once

#include <set>
#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/ModuleBase/WayBack.h"
#include "Classes/Modules/Adventure/SPBoss/SuperBoss.h"
#include "Classes/Modules/Items/Item/Element.h"

struct BattleKind;

// The event of the super bosses. They are met in the special drift areas and stay for a while; whoever found
// one may call the guild and the world for help. Damage earns points for a ranking, and a kill the coins of a
// store.
class MSPBoss : public Module, public MUpdateDependency {
public:
    using Id = const std::string&;
    enum ReportTab { OwnReports, GuildReports, WorldReports };
    enum RankTab { TopRanks, NearRanks, GuildRanks };

    static MSPBoss* instance();
    static const BattleKind BossFight;
    void onUpdateFinished() override;

    // --- The event
    bool isAvailable() override;
    static const JsonValue& timeOfSPBoss() { return player().hours["sp_time"]; }
    static const JsonValue& timeOfExchange() { return player().hours["spshop_time"]; }
    static bool isDoubleSPCoin(long time = -1);  // Below 0: now.
    static bool shouldShowRule();                // Once in each event.
    static Amount SPCoin() { return player().record["money"].asAmount(); }
    static Amount specialPoint() { return player().record["point"].asAmount(); }
    static int SP();
    static int SPMax();

    // --- Bosses; see SuperBoss.h
    static const JsonValue& bossTypes() { return instance()->m_types.rows(); }
    static int levelOfBossType(Id type);  // Of the player's next one.
    static std::vector<int> awardLevels();
    static const JsonValue& awardOfLevel(int level, Id type) {
        return instance()->m_levelAwards[level][type];
    }
    static std::string idOfBoss() { return player().record["my_boss_id"].toText(); }
    static const JsonValue& recordOfBoss(Id boss) { return player().pool[boss]; }
    static bool isReported(Id boss);  // The player has found or fought it.
    static std::vector<std::string> reports(int tab, bool killedOnly = false);
    static int countOfRequest() { return player().callsForHelp; }
    static bool hasRequest();  // Of somebody else.

    // --- The ranking. Ranks count from 0; -1 is none.
    struct Ranked {
        std::string uid;
        Amount points = 0;
        int rank = -1;
    };
    struct RankAward {
        std::string ranks;  // In words.
        JsonValue award;
        bool isOwn = false;
    };
    static int rank() { return player().record["my_rank"].isInt() ? player().record["my_rank"].asInt() : -1; }
    static std::string textOfRank() { return rank() < 0 ? "---" : std::to_string(rank() + 1); }
    static std::vector<Ranked> ranking(int tab);
    static std::vector<RankAward> rankAwards();

    // --- The store, whose levels count from 1
    struct Good {
        std::string id;
        Element element;
        Amount cost = 0;
        int remain = 0;
    };
    static std::vector<Good> goods(int level);  // Those on offer now.
    static Amount costOfSPCoin();               // Spent there so far.
    static Amount conditionOfStoreLevel(int level);

    void updateData(const JsonValue& data) override;
    void onLogout() override { m_player = {}; }

    // --- Requests
    static void getStatus(ForView<> known);
    static void getBoss(Id boss, ForView<> known);
    static void getReports(int tab, ForView<> known);
    static void getRank(int tab, ForView<> known);
    static void getBossInfo(Id boss, ForView<bool> ready);  // When it can't be fought the player is told why.
    static void shareBoss(ForView<> done);
    static void takeAward(Id boss, ForView<> done);
    // The player has seen that it has escaped: it leaves the reports, whatever earlier requests still
    // brings.
    static void letGo(Id boss);
    static void buy(int level, Id good, int count);

    // --- Pages. "area" and "subArea" of their parameters are where they lead back to.
    static void showBoss(Id boss, const JsonValue& parameters);
    static void showMyBoss(const JsonValue& parameters);
    static void showReport(const JsonValue& parameters);  // "tab"
    // "tab"; "from": "drift", or in "boss" what that page was given.
    static void showRank(const JsonValue& parameters);
    static void getStore(const WayBack& back = {});
    static void showSituation(Id boss, std::function<void()> closed = nullptr);
    static void showAward(Id boss, ForView<> taken);
    static void showLevelAward();
    static void showRule();

private:
    struct Player {
        JsonValue record, hours, pool, store, points, guildRanks;
        JsonValue lists;  // Of bosses and of players, under the names by which they came.
        std::set<std::string> letGo;
        int callsForHelp = 0;
    };

    static Player& player() { return instance()->m_player; }
    static void ask(JsonValue command, std::function<void()> answered);
    static void noteRuleShown();
    static void askForBoss(Id boss, std::function<void()> known);

    Table m_types{"json/spboss.json"};
    Table m_levelAwards{"json/spboss_lv_award.json"};
    Table m_rankAwards{"json/spboss_rank_award.json"};
    Player m_player;
};
