/*
 * Runs the dialogs about one floor of the tower: its guardian, its lord, and the yield that has
 * gathered there. Each is opened with a floor number that is set before the dialog is shown, so
 * onEnter can read what MTower knows of that floor. The start buttons then hand the floor on to a
 * fight, either through the choice of assistants, through the attack view, or directly. Where
 * attempts are needed and none are left, tokens are offered instead.
 */
#include "Classes/Modules/Competition/Tower/Floor/FloorDialogs.h"

#include "Classes/Battle/BattleKind.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Competition/Tower/FloorBadges.h"
#include "Classes/Modules/Competition/Tower/MTower.h"
#include "Classes/Modules/Competition/Tower/Tokens.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Social/Friend/MFriend.h"
#include "Classes/ViewBase/Pieces/VWButton.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Heroes/HeroPoses.h"
#include "Classes/Widgets/Heroes/TowerRulePanel.h"
#include "Classes/Widgets/Players/PlayerRow.h"

// Passes only the team, without floor or rule, so the formation opens for the tower in general.
void FloorDialog::showTowerLineup() {
    MFormation::instance()->showView(JsonValue::object({{"team", MFormation::TowerTeam}}), nullptr);
}

const ViewBindings<VWTowerChallengeBoss> VWTowerChallengeBoss::bindings = {
    {"m_pNodeProperties", &VWTowerChallengeBoss::m_pNodeProperties},
    {"m_pNodeAwards", &VWTowerChallengeBoss::m_pNodeAwards},
    {"m_pMenuItemStart", &VWTowerChallengeBoss::m_pMenuItemStart},
    {"m_pSpriteBoss", &VWTowerChallengeBoss::m_pSpriteBoss},
    {"m_pLabelFloor", &VWTowerChallengeBoss::m_pLabelFloor},
    {"m_pLabelName", &VWTowerChallengeBoss::m_pLabelName},
    {"onMenuFormation", &VWTowerChallengeBoss::onMenuFormation, optional},
    {"onMenuStart", &VWTowerChallengeBoss::onMenuStart},
    {"onMenuClose", &VWTowerChallengeBoss::exit},
};

void VWTowerChallengeBoss::onEnter() {
    FloorDialog::onEnter();
    // The award cells and the button's effect are added as children, so filling the dialog again
    // would pile them up.
    if (!isFirstEntry()) return;
    const std::string guardian = MTower::get_bossId_by_floor(m_floor);
    at(m_pLabelFloor).text(nameOfFloor(m_floor));
    at(m_pLabelName).text(HeroTypes::orignalNameOfId(guardian));
    // A floor without a guardian keeps the sprite as the scene file has it.
    if (!guardian.empty()) HeroPoses::show(m_pSpriteBoss, guardian);
    // Properties are revealed in order. With one known, the first shows its text in orange and the
    // second and third read as not activated, in grey.
    for (int property = 1; property <= 3; ++property) {
        const bool isKnown = property <= MTower::knownProperties();
        at(m_pNodeProperties, property)
            .text(isKnown ? MTower::get_boss_property_by_floor(m_floor, property)
                          : MLanguage::getString("未激活"))
            .color(isKnown ? Color{255, 187, 126} : Color{207, 200, 190});
    }
    addCells(m_pNodeAwards, Element::elementsOfData(MTower::get_boss_award_by_floor(m_floor)),
             {.step = 112, .scale = 0.8f});
    VWButton::layOn(m_pMenuItemStart, "kszd");
}

// The fight does not start here: the friends' module gets the kind of battle and the floor, and
// goes on from the choice of assistants.
void VWTowerChallengeBoss::onMenuStart() {
    if (MTower::get_num_Oftower() <= 0) return offerTokens(1);
    MFriend::getAssistants({&MTower::GuardianFight, JsonValue::object({{"floor", m_floor}})});
}

// Despite its name it asks for a robbery at once, so our scene file has no such button.
void VWTowerChallengeBoss::onMenuFormation() {
    MTower::tower_rob(m_floor);
    exit();
}

const ViewBindings<VWTowerChallengebox> VWTowerChallengebox::bindings = {
    {"m_pNodeRule", &VWTowerChallengebox::m_pNodeRule},
    {"m_pNodeLord", &VWTowerChallengebox::m_pNodeLord},
    {"onMenuChallenge", &VWTowerChallengebox::onMenuChallenge},
    {"onMenuFormation", &VWTowerChallengebox::showTowerLineup},
    {"onMenuClose", &VWTowerChallengebox::exit},
};

// Filled at each entry, with the lord and rule that MTower holds at that moment. The name of the
// floor stands as the second argument of the player's line.
void VWTowerChallengebox::onEnter() {
    FloorDialog::onEnter();
    const FloorLord lord = MTower::lordOf(m_floor);
    showPlayer(at(m_pNodeLord), PlayerLine::of(lord.uid, nameOfFloor(m_floor)));
    describeTowerRule(at(m_pNodeRule), lord.rule);
}

// The time of robbery and the lord's rule are read at the press, not taken from onEnter, so a
// dialog left open sends the state of now.
void VWTowerChallengebox::onMenuChallenge() {
    if (MTower::get_num_Oftower() <= 0) return offerTokens(1);
    MLevel::showAttack({&MTower::LordFight, JsonValue::object({{"rob", MTower::isTowerRobbedTime()},
                                                               {"floor", m_floor},
                                                               {"rule", MTower::lordOf(m_floor).rule}})});
}

const ViewBindings<VWTowerLayerReward> VWTowerLayerReward::bindings = {
    {"m_pNodeAward", &VWTowerLayerReward::m_pNodeAward},
    {"onMenuChallenge", &VWTowerLayerReward::onMenuChallenge},
    {"onMenuFormation", &VWTowerLayerReward::showTowerLineup},
    {"onMenuClose", &VWTowerLayerReward::exit},
};

// The children have tags 1 to 3, in the order of the enum. The third shows only when this floor is
// the one the player occupies.
void VWTowerLayerReward::onEnter() {
    enum { Prestige = 1, Diamonds, OwnFloor };
    FloorDialog::onEnter();
    at(m_pNodeAward, Prestige).text(MTower::get_can_rob_award_prestige_by_floor(m_floor));
    at(m_pNodeAward, Diamonds).text(MTower::get_can_rob_award_gold_by_floor(m_floor));
    at(m_pNodeAward, OwnFloor).visible(MTower::get_occupy_floor() == m_floor);
}

void VWTowerLayerReward::onMenuChallenge() {
    // A second press while the dialog is closing would otherwise send another fight.
    if (isLeaving()) return;
    MTower::tower_owner_fight(m_floor, {});
    exit();
}
