/*
 * Fills three small meters for boss fights: the boss's health, the points for attacks, and the
 * bonus for a quick victory. Each class has a table that ties names in its scene file to its
 * members, and the show() methods then only write figures into what was bound.
 */
#include "Classes/Widgets/Adventure/BossMeters.h"

#include "Classes/ModuleBase/MTool.h"
#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/ViewBase/Pieces/Marks.h"

const ViewBindings<BossHealth> BossHealth::bindings = {
    {"m_pSpriteHP", &BossHealth::m_pSpriteHP},
    {"m_pLabelHP", &BossHealth::m_pLabelHP},
};

// With 300 left of 1200 the bar stands at a quarter and the label reads "300/1200".
void BossHealth::show(std::int64_t left, std::int64_t whole) {
    at(m_pSpriteHP).percent(left, whole);
    at(m_pLabelHP).text(std::to_string(left) + '/' + std::to_string(whole));
}

// The base's own table comes first; the names after it bind this scene file's SP parts to members
// inherited from VWPointMeter.
const ViewBindings<VWSPBossSP> VWSPBossSP::bindings = {VWPointMeter::bindings,
                                                       {
                                                           {"m_pSpriteSP", &VWSPBossSP::m_pBar},
                                                           {"m_pLabelSP", &VWSPBossSP::m_pLabelPoints},
                                                           {"m_pSpriteTouchSP", &VWSPBossSP::m_pNodeTouch},
                                                       }};

const ViewBindings<QuickBonus> QuickBonus::bindings = {
    {"m_pSpriteAward", &QuickBonus::m_pSpriteAward},
    {"m_pLabelAwardTime", &QuickBonus::m_pLabelAwardTime},
    {"m_pLabelAward", &QuickBonus::m_pLabelAward},
    {"m_pLabelRemain", &QuickBonus::m_pLabelRemain},
};

void QuickBonus::show(const JsonValue& tier, int currency) {
    const int remain = tier["remain"].asInt();
    showFitted(at(m_pSpriteAward), Element::pathOfType(currency), 40);
    at(m_pLabelAwardTime).text(MTool::toStringMinuteSecond(tier["time"].asInt()));
    at(m_pLabelAward).text(tier["award"].asAmount());
    // At 0 or below the time is up, and dashes replace the clock.
    at(m_pLabelRemain).text(remain > 0 ? MTool::toStringMinuteSecond(remain) : "---");
}
