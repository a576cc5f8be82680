/*
 * Shows who holds the arena's boss seat, with their lineup and the number of challenges taken, and
 * starts the duel against them. The board keeps asking the server for the boss and passes each
 * answer to loadBossUIData, while the challenges left follow the model separately. The holder sees
 * their own daily pay where others see the reward for a challenge.
 */
#include "Classes/Modules/Competition/Arena/VArenaBoss.h"

#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Scene/MBattle.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Competition/Arena/ArenaRules.h"
#include "Classes/Modules/Competition/Arena/MArena.h"
#include "Classes/Modules/Competition/Duels/RivalCards.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Pieces/EmptySign.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/ViewBase/Toolbox.h"

const ViewBindings<VArenaBoss> VArenaBoss::bindings = {
    {"m_pNodeEmpty", &VArenaBoss::m_pNodeEmpty},
    {"m_pNodeContent", &VArenaBoss::m_pNodeContent},
    {"m_pBossTeamBack", &VArenaBoss::m_pBossTeamBack},
    {"m_pContentOther", &VArenaBoss::m_pContentOther},
    {"m_pContentBoss", &VArenaBoss::m_pContentBoss},
    {"m_pMenuItemChallenge", &VArenaBoss::m_pMenuItemChallenge},
    {"m_pBossName", &VArenaBoss::m_pBossName},
    {"m_pBossDesc", &VArenaBoss::m_pBossDesc},
    {"m_pLeftNum", &VArenaBoss::m_pLeftNum},
    {"m_pLabelHitNum", &VArenaBoss::m_pLabelHitNum},
    {"m_pLabelHitTxt", &VArenaBoss::m_pLabelHitTxt},
    {"m_pLabelPurse", &VArenaBoss::m_pLabelPurse},
    {"m_pLabelGold", &VArenaBoss::m_pLabelGold},
    {"m_pLabelFarm", &VArenaBoss::m_pLabelFarm},
    {"m_pLabelScore", &VArenaBoss::m_pLabelScore},
    {"m_pLabelStone", &VArenaBoss::m_pLabelStone},
    {"onMenuChallenge", &VArenaBoss::onMenuChallenge},
    {"onMenuClose", &VArenaBoss::exit},
};

void VArenaBoss::onEnter() {
    SlidingBoard::onEnter();
    at(m_pBossDesc).text(MLanguage::detailOfArenaBoss());
    // These two depend on the player's data alone, so they are right even before a boss has
    // arrived.
    followModel([this] {
        at(m_pLeftNum).text(MArena::bossChallengesLeft());
        at(m_pMenuItemChallenge).ready(MArena::bossChallengesLeft() >= 1);
    });
    if (isFirstEntry()) awaitList(m_pNodeEmpty);
    keepAsking(*this, [this] {
        MArena::requestArenaBoss(
            {this, [](VArenaBoss& board, const ArenaBoss& boss) { board.loadBossUIData(boss); }});
    });
}

void VArenaBoss::loadBossUIData(const ArenaBoss& boss) {
    const bool isOwn = boss.uid == MPlayerData::UID();
    // An empty name means that nobody holds the seat: the sign for an empty list replaces the
    // content.
    showEmpty(m_pNodeEmpty, boss.name.empty());
    at(m_pNodeContent).visible(!boss.name.empty());
    at(m_pContentOther).visible(!isOwn);
    at(m_pContentBoss).visible(isOwn);
    at(m_pBossName).text(boss.name);
    at(m_pLabelHitNum).text(MLanguage::getString("已迎战%1%次", {boss.hits}));
    // The limits belong to the lower remark: 30 hits still give "arena_1", 31 to 100 give
    // "arena_2", and 101 gives "arena_3".
    at(m_pLabelHitTxt)
        .text(MLanguage::remarks1_Of_StringServer(boss.hits > 100  ? "arena_3"
                                                  : boss.hits > 30 ? "arena_2"
                                                                   : "arena_1"));
    showRivalTeam(m_pBossTeamBack, boss.team, boss.uid, 3);

    const int level = MPlayerData::level();
    // The player's own level serves both cases, since the boss's purse is shown only to the boss.
    // At level 50 a challenger is promised 150'000 coins, and a boss with 30 hits (50 + 10) * (30
    // + 50) * 100 = 480'000. Hits above 100 add nothing to the purse, though the label above shows
    // them all.
    const auto purse =
        isOwn ? arenaRules::purseOfBoss(level, boss.hits) : arenaRules::purseOfChallenger(level);
    at(m_pLabelPurse).text(MLanguage::getString(isOwn ? "今日俸禄" : "挑战奖励"));
    at(m_pLabelGold).text(purse.coins);
    at(m_pLabelFarm).text(purse.farmPoints);
    at(m_pLabelScore).text(purse.score);
    at(m_pLabelStone).text(purse.stones);
}

// There is no page before this battle.
void VArenaBoss::onMenuChallenge() {
    // Asked again at the press, so that no battle is requested without a challenge left.
    if (MArena::bossChallengesLeft() < 1) return toast("挑战次数不足");
    // Disabled during the request, so that a second press can't start another battle.
    at(m_pMenuItemChallenge).enabled(false);
    MBattle::instance()->reqBattleInfo({&MArena::BossDuel});
    // If the board is still here afterwards, the button has to work again, or the player could not
    // retry.
    ifStillHere(*this, [this] { at(m_pMenuItemChallenge).enabled(true); });
}
