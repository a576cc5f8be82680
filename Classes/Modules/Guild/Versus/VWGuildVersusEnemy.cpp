/*
 * Shows the lineup of the enemy defender the model has selected and starts the fight against him.
 * Both the button's state and the press itself ask whyNoChallenge, and a press that passes goes on
 * to the attack page with the defender's guild and uid.
 */
#include "Classes/Modules/Guild/Versus/VWGuildVersusEnemy.h"

#include "Classes/Battle/BattleKind.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Heroes/VWHero.h"

const ViewBindings<VWGuildVersusEnemy> VWGuildVersusEnemy::bindings = {
    {"m_pLabelName", &VWGuildVersusEnemy::m_pLabelName},
    {"m_pNodeFormation", &VWGuildVersusEnemy::m_pNodeFormation},
    {"m_pLabelCost", &VWGuildVersusEnemy::m_pLabelCost},
    {"m_pMenuItemChallenge", &VWGuildVersusEnemy::m_pMenuItemChallenge},
    {"onMenuClose", &VWGuildVersusEnemy::exit},
    {"onMenuChallenge", &VWGuildVersusEnemy::onMenuChallenge},
};

void VWGuildVersusEnemy::build() {
    enum { Icon, Vacant };
    at(m_pLabelName).text(MGuild::nameOfEnemy());
    at(m_pLabelCost).text(MLanguage::getString("每次挑战消耗战力 %1%", {MGuild::costOfVersus()}));
    for (int slot = 0; slot < MFormation::SlotCount; ++slot) {
        const std::string hero = MGuild::heroOfEnemy(slot);
        const At place = at(m_pNodeFormation, slot);
        place.child(Vacant).visible(hero.empty());
        auto* icon = place.child(Icon).visible(!hero.empty()).as<VWHero>();
        // A vacant slot has no hero to set, and a node that is no VWHero cannot take one.
        if (!icon || hero.empty()) continue;
        icon->setHero(hero, MGuild::levelOfEnemy(slot), 0);
        icon->nameAfter(MGuild::UIDOfEnemy());
    }
    // Reasons against a challenge can come and go while the dialog is open, so the button is
    // updated every second; null means there is none.
    everySecond(*this,
                [this] { at(m_pMenuItemChallenge).ready(!MGuild::whyNoChallenge(MGuild::UIDOfEnemy())); });
}

void VWGuildVersusEnemy::onMenuChallenge() {
    // The reason is asked for again at the press, since the button may be up to a second behind,
    // and the battle points for one challenge are checked after it.
    if (const char* refusal = MGuild::whyNoChallenge(MGuild::UIDOfEnemy())) return toast(refusal);
    if (!MGuild::checkBP(MGuild::costOfVersus())) return;
    MLevel::showAttack({&MGuild::VersusFight, JsonValue::object({{"guild_id", MGuild::guildOfVersus()},
                                                                 {"uid", MGuild::UIDOfEnemy()}})});
}
