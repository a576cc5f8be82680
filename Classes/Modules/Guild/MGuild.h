#pragma once

#include <string>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"

class Sprite;

// The player's guild and those it meets, the weekly guard against a boss, and the war against another guild.
// It merges the first reply and its own. Its pages aren't built yet.
class MGuild : public Module, public MUpdateDependency {
public:
    static MGuild* instance();

    using Id = const std::string&;

    bool isAvailable() override;
    static std::string guildId();
    static bool hasGuild() { return !guildId().empty(); }
    static std::string name() { return own()["name"].asText(); }
    static int level() { return own()["level"].asInt(); }
    static int expInTotal() { return own()["exp"].asInt(); }
    static int GP() { return own()["gp_total"].asInt(); }
    static int BPPool() { return own()["bp_pool"].asInt(); }
    static int BPPoolMax() { return 3000; }
    static int role();  // 1 is the chairman.
    static long timeOfJoin(Id uid) { return own()["user"][uid]["add_time"].asTime(); }
    static std::string nameOfGuild(Id guild);
    static std::string serverIdOfGuild(Id guild) {
        return instance()->m_player.guilds[guild]["server_id"].toText();
    }

    // --- The guard
    static JsonValue timeStatusOfGuard();  // See ServerClock::getTimeStatus().
    static long nextGuard();               // -1: there is none.
    static std::string bossOfGuard();
    static int divisorOfGuard();  // Of the combo; at least 1.
    // Not after the player has attacked, while this guard lasts.
    static bool canChangeFormation();
    // When the player was last told that a guard runs, or went there.
    static long guardNoticedAt();
    static void markGuardNoticed();

    // --- The war
    static bool isInVersus();
    static bool isVersusShown();
    static JsonValue timeStatusOfVersus();
    static std::string guildOfVersus();  // The enemy.
    static int scoreOfUs() { return instance()->m_player.war[guildId()]["score"].asInt(); }
    static int scoreOfEnemy() { return instance()->m_player.war[guildOfVersus()]["score"].asInt(); }
    static std::string descOfVersusBuff() { return instance()->m_warScores["skill_on"]["des"].asText(); }
    static Ref<Sprite> iconOfVersusBuff();

    void onUpdateFinished() override;
    void updateData(const JsonValue& data) override;
    void onLogout() override { m_player = {}; }
    // Takes battle points from the guild's pool.
    static void getBPPool(ForView<> taken = {});

    static void showGuild(bool refresh, const JsonValue& parameters);
    static void showGuard(bool refresh);
    static void showGuardStart();  // Tells the player that one has begun.
    static void showVersus();
    static void showVersusSchedule(const JsonValue& parameters);
    static void showMessage(bool refresh);
    static void showStore();

private:
    struct Player {
        JsonValue guild;
        JsonValue guilds, war;  // By guild id.
    };
    // Of the guard that runs or comes next.
    struct GuardTime {
        int weekday, window;
    };

    static const JsonValue& own() { return hasGuild() ? instance()->m_player.guild : JSON_NULL; }
    static const JsonValue& guardCalendar() { return instance()->m_player.guild["clan_guard_time"]; }
    static GuardTime guardTime();

    Table m_guards{"json/guard.json"};
    Table m_warScores{"json/guildpk_score.json"};
    Player m_player;
};
