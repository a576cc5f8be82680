#pragma once

#include <memory>
#include <string>

#include "Classes/Battle/BattleKind.h"
#include "Classes/ModuleBase/Module.h"

class BattleGuideScript;
class BattleLog;
namespace rules {
class Formula;
}

enum class FightStatus {
    Starting,  // The fighters come in, or the next wave is asked for.
    Fighting,
    Waiting,  // A wave is over; the player may change heroes.
    Idle,
};

// What the server says of a guard so far.
struct GuardScore {
    int combo = 0;
    Amount guildPoints = 0;
    int bossesBeaten = 0;
    int rank = 0;  // 0: none.
};

// All of a battle that outlasts one wave: its kind, how it was launched, the server's data, the counters
// that panels show, the player's choices. There is one battle at a time, from the opening of its scene to
// that of the next.
class BattleManager : public Module {
public:
    // Seconds of the march from one wave to the next.
    static constexpr double DurTime = 2;

    static BattleManager* sharedManager();
    BattleManager();
    ~BattleManager() override;

    // --- The present battle
    // In place of the one before, whose news nobody hears any more.
    void initBattleParam(const BattleLaunch& launch);
    // Tells each battle of this process from all others.
    int getBattleNumber() const { return m_number; }
    bool hasEnded() const { return m_hasEnded; }
    // One of the two with which a new player begins: the guide leads every touch.
    bool isFirstBattle() const { return m_launch.kind->pattern == Battle_Pattern::Tutorial; }
    // Any other stage with a script that leads the player's hand is fought by the tutorial's rules too.
    void becomeTutorial();
    Battle_Pattern getBattlePattern() const { return m_kind->pattern; }
    const BattleKind& kind() const { return *m_kind; }
    bool isAutoTeamSkill() const { return rules::rulesOf(getBattlePattern()).isDuel; }
    const BattleLaunch& launch() const { return m_launch; }
    std::string getBattleStage() const { return m_launch.text("stage"); }

    // The player as the battle found them, for the result screens.
    void notePlayer();
    Amount getPlayerExp() const { return m_playerExp; }
    int getBattleBeginLv() const { return m_playerLevel; }

    // --- The server's data: the whole reply that brought the wave
    void beginWave(const JsonValue& reply);
    const JsonValue& getBattleValue() const { return m_reply; }
    const JsonValue& getLineup() const { return corps()["lineup"]; }
    std::string getHeroOnlyIdByPos(int pos) const { return getLineup()[std::to_string(pos)].asText(); }
    const JsonValue& getHeroByOnlyId(const std::string& key) const { return corps()["samurai"][key]; }
    bool isBackTeamExist() const;
    bool isBackTeamExist(int pos) const { return !getHeroOnlyIdByPos(pos).empty(); }
    void switchHero(int a, int b);
    // What a hero has left when a wave is over.
    void keepHero(const std::string& key, int hp, int energy);
    // For dialogues: the card that stands at a place, and its name.
    std::string getCardId(int team, int pos) const;
    std::string getCardName(int team, int pos) const;

    const JsonValue& getBattleFriendValue() const { return m_friend; }
    void setBattleFriendValueNull() { m_friend = nullptr; }
    std::string getFriendName() const;
    // How many times over a drift boss is said to be hurt; only shown.
    int getHurtTime() const;
    GuardScore getGuardScore() const;
    int getVersusCombo() const { return m_reply["data"]["combo"].asInt(); }

    // --- The running battle
    FightStatus getStatus() const { return m_now.status; }
    void setStatus(FightStatus status) { m_now.status = status; }
    int getNowFightTimes() const { return m_now.wave; }
    int getAllFightTimes() const { return m_now.waves; }
    bool isLastWave() const { return m_now.wave == m_now.waves; }
    // "dungeon_1_1_1_2" for the second wave of that stage.
    std::string getLevelsName() const;
    int getRound() const { return m_now.round; }
    void setRound(int round) { m_now.round = round; }
    int getBeRound() const;  // Rounds left.

    void endWave(Battle_Result result, const JsonValue& ultimates);
    Battle_Result getBattleResult() const { return m_result; }
    int resultNumber() const { return static_cast<int>(m_result); }
    const JsonValue& getRecordBeSkill() const { return m_now.ultimates; }

    bool getAutoBattle() const { return m_now.isAuto; }
    void setAutoBattle(bool isOn) { m_now.isAuto = isOn; }
    // The player has ordered the team skill, and it is still to be cast.
    bool getCastOwnTeamSkill() const { return m_now.isTeamSkillOrdered; }
    void setCastOwnTeamSkill(bool ordered) { m_now.isTeamSkillOrdered = ordered; }

    // --- Speed: a battle runs the whole stage faster
    // A choice of the player: kept for the next battle of this kind.
    void setBattleSpeedUp(bool isFast);
    void resumeBattleSpeed() const;  // As last chosen.
    static void setBattleSpeed();    // The slower one, whatever was chosen.
    static void cleanBattleSpeed();  // As outside a battle.

    // Keeps kind, launch and data for the screens that follow.
    void cleanAllOfBattleEnd();
    void onLogout() override;

    BattleGuideScript& guide() const { return *m_guide; }
    BattleLog& log() const { return *m_log; }
    rules::Formula& formula();
    // After an update the script is read anew.
    void forgetFormula();

private:
    struct Running {
        FightStatus status = FightStatus::Idle;
        int wave = 0, waves = 0, round = 0;
        JsonValue ultimates = JsonValue::object();
        bool isAuto = false;
        bool isTeamSkillOrdered = false;
        bool isSpedUp = false;
    };

    const JsonValue& corps() const { return m_reply["data"]["corps"]; }
    std::string sidAt(int team, int pos) const;

    int m_number = 0;
    bool m_hasEnded = false;
    BattleLaunch m_launch;
    const BattleKind* m_kind;
    JsonValue m_friend;
    JsonValue m_reply;
    Battle_Result m_result = Battle_Result::Win;
    Amount m_playerExp = 0;
    int m_playerLevel = 0;
    Running m_now;
    std::unique_ptr<BattleGuideScript> m_guide;
    std::unique_ptr<BattleLog> m_log;
    std::unique_ptr<rules::Formula> m_formula;
};

inline BattleManager& theBattle() { return *BattleManager::sharedManager(); }
