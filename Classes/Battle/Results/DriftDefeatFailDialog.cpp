/*
 * Shows the boss that survived and the player's stock of traps, and offers two ways on. Spending a
 * trap only posts an event, leaving goes through Outcome, and a player without traps is asked
 * about the store instead.
 */
#include "Classes/Battle/Results/DriftDefeatFailDialog.h"

#include "Classes/Battle/Results/Outcome.h"
#include "Classes/Battle/Scene/BattleEvent.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Shop/Store/MStore.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "engine/core/Text.h"
#include "engine/time/Actions.h"

namespace {

const char* const trapItem = "item_1013";

}  // namespace

void DriftDefeatFailDialog::onEnter() {
    VWidget::onEnter();
    // Row and pulse are set up once, or a later entry would add a second of each.
    if (isFirstEntry()) {
        m_pNodeTrap->addChild(SceneFile::load("prize_row.ccbi"), 0, 0);
        m_HitTimes->run(act::forever(act::sequence({act::scaleTo(1.5, 1.1f), act::scaleTo(1.2, 0.9f)})));
    }
    const Outcome lost(value());
    if (m_pBoss) m_pBoss->setBoss(lost.bossId());
    const auto [left, whole] = lost.bossHealth();
    at(m_pLabelHealth).text(formatText("%1%/%2%", {left, whole}));
    // Without a known maximum the health is measured against itself: 500 of 0 becomes 500 of 500.
    at(m_pBarHealth).percent(left, whole > 0 ? whole : left);
    const At trap = at(m_pNodeTrap, 0);
    // Counted on each entry, so that traps bought meanwhile show up on the way back.
    showAward(trap, {.type = Element::Item, .id = trapItem, .count = MBag::countOfId(trapItem)});
    trap.child(0).as<VWElement>()->setOneShow();  // The last one counts, and so does that there is none.
}

void DriftDefeatFailDialog::onCostTooll() {
    if (MBag::countOfId(trapItem) < 1) return confirm("陷阱数量不足", MStore::pushStore);
    // Nothing is deducted here, and the dialog stays open after the post.
    BattleEvent::RetryWithItem.post();
}

void DriftDefeatFailDialog::onMenuGoOn() { Outcome(value()).leave(); }

const ViewBindings<DriftDefeatFailDialog> DriftDefeatFailDialog::bindings = {
    {"m_pBoss", &DriftDefeatFailDialog::m_pBoss},
    {"m_pNodeTrap", &DriftDefeatFailDialog::m_pNodeTrap},
    {"m_HitTimes", &DriftDefeatFailDialog::m_HitTimes},
    {"m_pBarHealth", &DriftDefeatFailDialog::m_pBarHealth},
    {"m_pLabelHealth", &DriftDefeatFailDialog::m_pLabelHealth},
    {"onCostTooll", &DriftDefeatFailDialog::onCostTooll},
    {"onMenuGoOn", &DriftDefeatFailDialog::onMenuGoOn},
};
