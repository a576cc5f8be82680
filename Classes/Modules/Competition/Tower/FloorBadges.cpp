/*
 * Shows two badges beside a floor's lord, one for a guild mate's bonus and one for fatigue, each
 * with its own tip. createOn loads them and hangs them on a holder once. After that, show can be
 * called again for another floor, because it sets visibility, picture and tip text anew from the
 * floor and its lord. The two free functions below word a floor's name and its award for the rows.
 */
#include "Classes/Modules/Competition/Tower/FloorBadges.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Competition/Tower/MTower.h"
#include "Classes/Modules/Competition/Tower/TowerRules.h"
#include "libs/UI/UIHold.h"

const ViewBindings<FloorBadges> FloorBadges::bindings = {
    {"m_pSpriteGuild", &FloorBadges::m_pSpriteGuild},
    {"m_pSpriteFatigue", &FloorBadges::m_pSpriteFatigue},
    {"m_pLabelGuildTip", &FloorBadges::m_pLabelGuildTip},
    {"m_pLabelFatigueTip", &FloorBadges::m_pLabelFatigueTip},
};

Ref<FloorBadges> FloorBadges::createOn(Node* holder, bool isInList) {
    const auto badges = loadView<FloorBadges>("tower_badges");
    // Without a holder the badges come back loaded but attached to nothing, and their tips are not
    // hooked up.
    if (!badges || !holder) return badges;
    const auto explain = [isInList](Node* badge, Node* tip) {
        isInList ? showWhileHeldInList(badge, tip) : showWhileHeld(badge, tip);
    };
    explain(badges->m_pSpriteGuild, badges->m_pLabelGuildTip);
    explain(badges->m_pSpriteFatigue, badges->m_pLabelFatigueTip);
    holder->addChild(badges);
    return badges;
}

void FloorBadges::show(int floor, const FloorLord& lord) {
    const Amount bonus = towerRules::guildBonus(floor, MTower::get_stay_award_by_floor(floor).prestige);
    at(m_pSpriteGuild).visible(MTower::hasGuildBonus(floor, lord.uid));
    at(m_pLabelGuildTip)
        .text(formatPrintf(MLanguage::getString("公会成员占领该层，额外增加停留奖励%d威望/10分钟"), {bonus}));

    const int fatigue = MTower::fatigueOf(floor, lord.defences);
    // Ten defences make a degree: 1 to 10 give 1, 11 to 20 give 2, 21 to 30 give 3, and more give
    // 4. Zero also falls to 4, but the badge is hidden then.
    const int degree = lord.defences >= 1 && lord.defences <= 30 ? (lord.defences + 9) / 10 : 4;
    at(m_pSpriteFatigue)
        .visible(!lord.uid.empty() && lord.defences != 0)
        .picture(formatText("ui/battle/debuff%1%.png", {degree}));
    at(m_pLabelFatigueTip)
        .text(formatPrintf(MLanguage::getString("疲于防守：阵容武将减少%d%%攻击力与%d%%防御力"),
                           {fatigue, fatigue}));
}

std::string nameOfFloor(int floor) { return std::to_string(floor) + " F"; }

void showTowerAward(At line, Amount prestige, Amount gold) {
    line.child(1).text(std::to_string(prestige) + MLanguage::getString("威望"));
    line.child(2).text(std::to_string(gold) + MLanguage::getString("钻石"));
}
