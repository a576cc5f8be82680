/*
 * Shows what a won guild fight scored and weighs the two guilds against each other.
 * ResultPage::onEnter calls showResult on the first entry alone, so the figures stay as they were
 * then.
 */
#include "Classes/Battle/Results/BattleVersusPrize.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Guild/MGuild.h"

void BattleVersusPrize::showResult() {
    // What the guild has so far comes without this fight.
    const int score = outcome().guildScore(), ours = MGuild::scoreOfUs() + score,
              theirs = MGuild::scoreOfEnemy();
    at(m_pScoreLabel).text(score);
    at(m_pLabelGuildName).text(MGuild::name());
    at(m_pLabelGuildNameEnemy).text(MGuild::nameOfGuild(MGuild::guildOfVersus()));
    at(m_pLabelWin).text(MLanguage::getString("%1%分", {ours}));
    at(m_pLabelWinEnemy).text(MLanguage::getString("%1%分", {theirs}));
    // The float factor comes first, which keeps the division from cutting to whole numbers. With
    // 30 before, 3 from this fight and 27 for the others it is 33 of 60, or 55. Without points on
    // either side the bar stands halfway.
    m_pSpriteProgress->setPercent(ours + theirs > 0 ? 100.f * ours / (ours + theirs) : 50);
}

const ViewBindings<BattleVersusPrize> BattleVersusPrize::bindings = {
    {"m_pSpriteGround", &BattleVersusPrize::m_pSpriteGround},
    {"m_pNodeHeroes", &BattleVersusPrize::m_pNodeHeroes},
    {"m_pNodeLight", &BattleVersusPrize::m_pNodeLight},
    {"m_pLabelTap", &BattleVersusPrize::m_pLabelTap},
    {"m_pScoreLabel", &BattleVersusPrize::m_pScoreLabel},
    {"m_pLabelGuildName", &BattleVersusPrize::m_pLabelGuildName},
    {"m_pLabelGuildNameEnemy", &BattleVersusPrize::m_pLabelGuildNameEnemy},
    {"m_pLabelWin", &BattleVersusPrize::m_pLabelWin},
    {"m_pLabelWinEnemy", &BattleVersusPrize::m_pLabelWinEnemy},
    {"m_pSpriteProgress", &BattleVersusPrize::m_pSpriteProgress},
};
