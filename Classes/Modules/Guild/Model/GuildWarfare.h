#pragma once

#include "Classes/Modules/Guild/Model/GuildGuarding.h"

// The part of MGuild that knows the war against another guild: enrolment, in which the chairman sets five
// defenders; the fight, in which every member attacks the enemy's; and the show of the result. Scores and
// records are those of the war that was last listed.
class GuildWarfare : public GuildGuarding {
public:
    static constexpr int DefenderCount = 5;
    struct War {
        std::string id;  // Empty: there is none.
        int day = 0;     // From today.
    };
    enum Winner { Draw = -1, Undecided, Us, Enemy };
    enum Log { Attacks, Defences };
    enum Mark { NotFought, Won, Lost };  // As the log's owner sees it.
    struct Bout {
        long time = 0;
        std::string attacker, defender;
        bool isWon = false;
    };

    // --- The calendar
    static War versusOfYesterday();
    static War versusOfToday();
    static War versusOfTomorrow();
    static War versusOfDay(int day);  // By its sign; for a today without war, tomorrow's.
    static War versusOfNextFight();   // For which a defence can be set.
    static bool isVersusEnroll();
    static bool isInVersus();
    static bool isVersusShown();
    static bool isVersusStart();  // The fight, and the show after it.
    static long nextPhaseOfVersus(long after);
    static JsonValue timeStatusOfVersus();
    static std::string timeOfVersus();

    // --- Terms and awards
    static int maxTimesOfVersus() { return 5; }
    static int maxTimesOfEnemey() { return 10; }
    static int costOfVersus() { return 50; }
    static int rankOfScore(int score);
    static std::string descOfVersusBuff();
    static Ref<Sprite> iconOfVersusBuff();
    static std::vector<Prize> awardsOfVersusPersonal();
    static std::vector<Prize> awardsOfVersusGuild();
    static std::vector<Element> awardsOfVersusWin() { return awardsOfResult("_win"); }
    static std::vector<Element> awardsOfVersusLose() { return awardsOfResult("_lose"); }

    // --- The two guilds
    static std::string guildOfVersus();  // The enemy.
    static int scoreOfUs() { return side(guildId())["score"].asInt(); }
    static int scoreOfEnemy() { return side(guildOfVersus())["score"].asInt(); }
    static int rankOfVersus() { return rankOfScore(side(guildId())["battle_score"].asInt()); }
    static int rankOfEnemy();
    static Winner winerOfVersus(int day);
    static int remainTimesOfVersus();
    static int comboOfVersus() { return remainOfCombo() > 0 ? side(guildId())["combo"].asInt() : 0; }
    static long remainOfCombo();

    // --- Their members
    static Ids lineupOfVersus(Id guild);  // The defenders.
    static Ids membersOfVersus(Id guild, int order);
    static Ids membersOfVersusLineup(Id guild, int order) {
        return inWarOrder(lineupOfVersus(guild), guild, order);
    }
    static int strengthOfVersus(Id guild, Id uid) { return side(guild)["user"][uid]["strength_6"].asInt(); }
    static int challengeTimesOfEnemey(Id uid) {
        return side(guildOfVersus())["user"][uid]["under_fire_num"].asInt();
    }
    static Mark markOfMember(Log log, Id guild, Id uid, int index);
    static std::vector<Bout> logOfMember(Log log, Id guild, Id uid);  // The latest first.
    // Null when nothing speaks against it.
    static const char* whyNoDefender(Id uid);
    static const char* whyNoChallenge(Id uid);
    static Ids automaticDefence(const Ids& members);

    // --- The defender who was last looked at
    static std::string UIDOfEnemy();
    static std::string nameOfEnemy();
    static std::string heroOfEnemy(int slot) { return defendingHero(slot)["sid"].asText(); }
    static int levelOfEnemy(int slot) { return defendingHero(slot)["level"].asInt(); }

    // A war without an enemy is told to the player instead, and the records stay as they were.
    static void getVersusList(Id war, std::function<void()> listed);
    static void setVersusLineup(const Ids& defenders, ForView<> done = {});

private:
    static const JsonValue& side(Id guild);
    static const JsonValue& defendingHero(int slot);
    static std::vector<Element> awardsOfResult(const char* ending);
    static Ids inWarOrder(const Ids& uids, Id guild, int order);
};
