/*
 * Adds the arena's rank line to the page of a won duel, or gives its room to the heroes.
 * ResultPage::onEnter places the heroes before it calls showResult, and bringHeroesForward builds
 * on that position.
 */
#include "Classes/Battle/Results/BattlePvpPrize.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"

void BattlePvpPrize::showResult() {
    const std::optional<Outcome::Ranks> ranks = outcome().arenaRanks();
    at(m_pLabelRank).parent().visible(ranks.has_value());
    if (!ranks) return bringHeroesForward();
    // The smaller number is the better rank: from 120 to 95 is a rise.
    const char* text = ranks->after < ranks->before ? "排名上升" : "排名保持";
    m_pLabelRank->setText(formatPrintf(MLanguage::getString(text), {ranks->before, ranks->after}));
}

// Into the place that the rank leaves free.
void BattlePvpPrize::bringHeroesForward() {
    constexpr float Closer = 1.14f;
    const Vec2 middle{SCREEN_CENTER().x, 350};
    m_pNodeHeroes->setScale(Closer);
    // Grows the row about `middle`, then lowers it by 60: y 0 becomes 350 - 350 * 1.14 - 60 =
    // -109.
    m_pNodeHeroes->setPosition(middle + (m_pNodeHeroes->position() - middle) * Closer - Vec2{0, 60});
}

const ViewBindings<BattlePvpPrize> BattlePvpPrize::bindings = {
    {"m_pSpriteGround", &BattlePvpPrize::m_pSpriteGround}, {"m_pNodeHeroes", &BattlePvpPrize::m_pNodeHeroes},
    {"m_pNodeLight", &BattlePvpPrize::m_pNodeLight},       {"m_pLabelTap", &BattlePvpPrize::m_pLabelTap},
    {"m_pLabelRank", &BattlePvpPrize::m_pLabelRank},
};
