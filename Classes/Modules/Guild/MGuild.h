#pragma once

#include <memory>

#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/ModuleBase/WayBack.h"
#include "Classes/Modules/Guild/Model/GuildWarfare.h"

struct GuildState;

struct BattleKind;

// How the guild's hall is opened.
struct GuildHall {
    enum Door { None, Search, Missions, Dungeons };

    Door opens = None;    // What stands open in it.
    bool refresh = true;  // The guild is asked for first.
};

// What is offered to a player with too few battle points.
struct BPOffer {
    bool includesPool = true;
    const char* advice = "当前战力不足，来漂流探索就可以获得大量战力";
    ForView<> gained;  // Hears of new points, which may still be too few.
    ForView<> declined;
};

// Guilds. Everybody asks here: MGuild::name(), MGuild::isInVersus(). The queries and requests stand in
// Model/, by what they are about; here are the ways into the pages. It merges the first reply and its own.
class MGuild : public Module, public MUpdateDependency, public GuildWarfare {
public:
    static MGuild* instance();
    static const BattleKind GuardFight, VersusFight;
    MGuild();
    ~MGuild() override;

    bool isAvailable() override;
    void onUpdateFinished() override;
    void updateData(const JsonValue& data) override;
    void onLogout() override;

    // Asks for the player's guild; for who asks to join it; for who belongs to one.
    static void renew();
    static void renewApplicants();
    static void renewMembers(Id guild);
    // The player's guild has no record yet, as when they have just been accepted.
    static bool isAwaited();
    // When what was asked for at this time is out of date: at once while the guild is awaited, else with the
    // next phase of a war.
    static long nextChange(long asked);

    static bool hasVersusLineup();
    // Each tells the player when it answers no.
    static bool checkGuild();
    static bool checkSeasoned();
    // Offers the guild's pool where that is enough, else an item, else the way to the drift.
    static bool checkBP(int cost, const BPOffer& offer = {});

    // --- Pages. With `refresh` the guild is asked for first.
    static void showGuild(const GuildHall& hall = {});
    static void showLostGuild();       // The hub of who has just lost theirs, and is told so.
    static void visitGuild(Id guild);  // Pushed.
    static void search(Id name, int join, int request);
    static void showMember(Id guild, const WayBack& back = {});  // Empty: the own.
    static void showManager();
    static void showApply();
    static void showLog();
    static void showRule();
    static void showAward();
    static void showRank();
    static void showStore();
    static void showMessage(bool refresh);  // The boards.
    static void getNewThread();             // The same, with the latest messages.
    static void showPost(Id post);

    static void showGuard(bool refresh);
    static void showGuardStart();  // Tells the player that a guard or a war has begun.
    static void showGuardSchedule(int day = 0);
    static void showGuardGuild(Window window);
    static void showGuardRule();
    static void showGuardAward();
    static void showGuardBossAward();
    static void showGuardSeasonAward();
    // Over a battle of that guard, which may outlast it. `ranked` hears the own guild's place, from 1.
    static void showGuardRanking(Window window, ForView<int> ranked);
    static void showGuardMembers(Window window);

    static void showGuardOrVersus();  // Whichever is on show.
    static void showVersus();
    static void showVersusSchedule(const JsonValue& parameters);  // {"day": -1}
    // On that day of the schedule, if it was opened from there.
    static void showVersusStrategy(Id guild, int day = 0, const WayBack& back = {});
    static void showVersusEnemy(Id uid);
    static void showVersusLog(Log log, Id guild, Id uid);
    static void showVersusAward();
    static void showVersusFormation();
    static void showVersusRule();

private:
    friend GuildState;

    std::unique_ptr<GuildState> m_state;
};
