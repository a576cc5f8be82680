/*
 * Holds the state of the one current battle and answers the screens' questions from it.
 * initBattleParam() starts a battle by first ending the one before, then beginWave() takes in the
 * server's reply for a wave, and endWave() stores its outcome. Many getters read straight from
 * that stored reply, and switchHero() and keepHero() edit the same reply, so later readers see the
 * change. Counters and the player's switches live in m_now, which is thrown away as a whole when a
 * battle ends.
 */
#include "Classes/Battle/Field/BattleManager.h"

#include <algorithm>

#include "Classes/Battle/Field/BattleEffects.h"
#include "Classes/Battle/Field/BattleGuideScript.h"
#include "Classes/Battle/Field/BattleLog.h"
#include "Classes/Battle/Field/BattleSettings.h"
#include "Classes/Battle/Rules/Skills/Formula.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "engine/Director.h"

namespace {

// Factors for the scheduler, where 1 is the pace outside a battle; the fast pace is 1.8 times the
// normal one.
constexpr double NormalPace = 2, FastPace = 3.6;

void setPace(double factor) { Director::instance().scheduler().setSpeed(factor); }

}  // namespace

BattleManager* BattleManager::sharedManager() { return Session::manager<BattleManager>(); }

BattleManager::BattleManager()
    : m_launch{&MLevel::StageFight},
      m_kind(m_launch.kind),
      m_guide(std::make_unique<BattleGuideScript>()),
      m_log(std::make_unique<BattleLog>()) {}

// Has to stand here, where the types behind the unique_ptr members are complete; the header only
// declares them.
BattleManager::~BattleManager() = default;

void BattleManager::initBattleParam(const BattleLaunch& launch) {
    cleanAllOfBattleEnd();
    ++m_number;
    // Must come after cleanAllOfBattleEnd(), which sets the flag to true.
    m_hasEnded = false;
    m_launch = launch;
    m_kind = launch.kind;
    m_reply = m_friend = nullptr;
}

// m_launch keeps the kind it was launched with, so isFirstBattle() and the key of the recorded
// speed do not change.
void BattleManager::becomeTutorial() { m_kind = &MLevel::GuidedFight; }

void BattleManager::notePlayer() {
    m_playerExp = MPlayerData::expInTotal();
    m_playerLevel = MPlayerData::level();
}

void BattleManager::beginWave(const JsonValue& reply) {
    m_reply = reply;
    const JsonValue& data = m_reply["data"];
    const BattleKind::Ending ending = kind().ending;
    // Other kinds stay at wave 0 of 0, for which isLastWave() is true.
    if (ending == BattleKind::Ending::Waves) {
        m_now.wave = data["this_time"].asInt();
        m_now.waves = data["fight_times"].asInt();
    }
    if (ending == BattleKind::Ending::Waves || ending == BattleKind::Ending::Guard ||
        ending == BattleKind::Ending::TowerBoss)
        // News of the player's friends come under the same name.
        m_friend = data["friend"].has("samurai") ? data["friend"] : JsonValue();
    m_now.round = 0;
    m_now.ultimates = JsonValue::object();
    m_now.isTeamSkillOrdered = false;
}

void BattleManager::endWave(Battle_Result result, const JsonValue& ultimates) {
    m_result = result;
    m_now.ultimates = ultimates;
}

bool BattleManager::isBackTeamExist() const {
    return !getHeroByOnlyId(getHeroOnlyIdByPos(4)).isNull() ||
           !getHeroByOnlyId(getHeroOnlyIdByPos(5)).isNull();
}

void BattleManager::switchHero(int a, int b) {
    // Both keys are read before anything is written. With a hero "k" at 2 and nobody at 5,
    // switchHero(2, 5) gives {5, "k"} and {2, ""}: k is put at 5, and place 2 is removed from the
    // lineup.
    const std::pair<int, std::string> moves[] = {{b, getHeroOnlyIdByPos(a)}, {a, getHeroOnlyIdByPos(b)}};
    JsonValue& team = m_reply.edit("data").edit("corps");
    for (const auto& [pos, key] : moves) {
        if (key.empty()) {
            team.edit("lineup").remove(std::to_string(pos));
            continue;
        }
        team.edit("lineup").set(std::to_string(pos), key);
        for (const char* name : {"pos", "hero_pos"}) team.edit("samurai").edit(key).set(name, pos);
    }
}

void BattleManager::keepHero(const std::string& key, int hp, int energy) {
    if (!getHeroByOnlyId(key).isObject()) return;
    JsonValue& hero = m_reply.edit("data").edit("corps").edit("samurai").edit(key);
    hero.set("hp", hp);
    hero.set("energy", energy);
}

// An own place leads by the lineup's key to a hero's record; an enemy's lineup holds the record
// itself.
std::string BattleManager::sidAt(int team, int pos) const {
    if (team == 1) return getHeroByOnlyId(getHeroOnlyIdByPos(pos))["sid"].asText();
    return m_reply["data"]["enemy"]["lineup"][std::to_string(pos)]["sid"].asText();
}

std::string BattleManager::getCardId(int team, int pos) const {
    if (team == 1) return sidAt(team, pos);
    return team == 2 ? MMonster::modelOfId(sidAt(team, pos)) : "card_4001";
}

std::string BattleManager::getCardName(int team, int pos) const {
    if (team == 1) return HeroTypes::nameOfId(sidAt(team, pos));
    return team == 2 ? MMonster::nameOfId(sidAt(team, pos)) : "飞翔的猪";
}

std::string BattleManager::getFriendName() const {
    const JsonValue& name = m_reply["data"]["friend"]["friend_info"]["name"];
    return name.isText() ? name.asText() : "牛逼哄哄的队友";
}

int BattleManager::getHurtTime() const {
    return getBattlePattern() == Battle_Pattern::DriftBoss ? m_reply["data"]["enemy"]["double_hurt"].asInt()
                                                           : 0;
}

GuardScore BattleManager::getGuardScore() const {
    const JsonValue& log = m_reply["data"]["clan_guard_log"];
    GuardScore score{.combo = bounded(log["combo"].asInt64() / MGuild::divisorOfGuard()),
                     .guildPoints = log["gp_total"].asAmount(),
                     .bossesBeaten = log["fight_num"].asInt()};
    const JsonValue& ranked = m_reply["data"]["clan_guard_list"][log["clan_id"].textView()];
    // The list's rank counts from 0, while 0 in GuardScore means none: a listed 0 becomes 1.
    // Without points, or off the list, there is no rank.
    if (score.guildPoints != 0 && !ranked.isNull()) score.rank = ranked["rank"].asInt() + 1;
    return score;
}

std::string BattleManager::getLevelsName() const {
    const std::string level = kind().log.level;
    return level.empty() ? getBattleStage() + "_" + std::to_string(m_now.wave) : level;
}

int BattleManager::getBeRound() const {
    // With max_round 30 and round 12 it gives 18; past the limit, or with a negative limit, 0.
    return std::max(0, std::max(0, m_reply["data"]["max_round"].asInt()) - m_now.round);
}

void BattleManager::setBattleSpeedUp(bool isFast) {
    m_now.isSpedUp = isFast;
    BattleSettings::recordSpeed(*m_launch.kind, isFast);
    resumeBattleSpeed();
}

void BattleManager::resumeBattleSpeed() const { setPace(m_now.isSpedUp ? FastPace : NormalPace); }
void BattleManager::setBattleSpeed() { setPace(NormalPace); }
void BattleManager::cleanBattleSpeed() { setPace(1); }

void BattleManager::cleanAllOfBattleEnd() {
    m_hasEnded = true;
    m_now = {};
    m_log->close();
    effects::forgetAll();
    cleanBattleSpeed();
}

void BattleManager::onLogout() {
    cleanAllOfBattleEnd();
    m_launch = {&MLevel::StageFight};
    m_friend = m_reply = nullptr;
    m_playerExp = m_playerLevel = 0;
    m_result = Battle_Result::Win;
    *m_guide = {};
}

// Built at first use and kept between battles until forgetFormula(), after which a reference
// obtained earlier is dangling.
rules::Formula& BattleManager::formula() {
    if (!m_formula) m_formula = std::make_unique<rules::Formula>();
    return *m_formula;
}

void BattleManager::forgetFormula() { m_formula = nullptr; }
