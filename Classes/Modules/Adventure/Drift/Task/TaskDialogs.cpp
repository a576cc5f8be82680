/*
 * Contents of the dialogs for commissions: the list, the handing in of things or of a currency,
 * the shortfall and the offer. Each fill() turns m_commission, which the base class has read
 * before, into labels and rows. Buttons either leave with a choice, which the flow acts on, or
 * call deliver(), which leaves only on success. The list differs in that it replaces m_commission
 * by the chosen one.
 */
#include "Classes/Modules/Adventure/Drift/Task/TaskDialogs.h"

#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Social/Farm/MFarm.h"
#include "Classes/Modules/Town/City/MCity.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "Classes/Widgets/Heroes/VWCharacter.h"
#include "Classes/Widgets/Prices/VWSubmitItem.h"

const ViewBindings<VWDriftTaskList> VWDriftTaskList::bindings = {
    {"m_pNodeList", &VWDriftTaskList::m_pNodeList},
    {"onMenuClose", &VWDriftTaskList::exit, silent},
};

void VWDriftTaskList::fill() {
    const auto fillRow = [this](At row, int index) {
        // Each row keeps its own copy of the commission, so a press chooses what the row showed,
        // even if the indices have shifted since.
        const Commission commission = Commission::of(MDrift::taskAtIndex(index));
        if (auto* head = row.child(0).as<VWCharacter>()) head->setHero(commission.card());
        row.child(1).text(commission.name());
        row.child(2).text(commission.npc());
        row.child(3).visible(commission.isSatisfied());
        row.child(4).pressed([this, commission] {
            // The listener is told m_commission.id, so the chosen commission must be in place
            // before leaving. The guard matches the one in leaveWith(): a second press while
            // leaving can change neither the commission nor the choice.
            if (!isLeaving()) m_commission = commission;
            leaveWith(Choice::Do);
        });
    };
    // The count is handed over as a function, not as a number fixed now.
    listFitting(
        m_pNodeList,
        {.cell = {0, 112}, .count = MDrift::countOfTask, .file = "drift_task_list_cell", .fill = fillRow});
}

const ViewBindings<VWDriftTaskItem> VWDriftTaskItem::bindings = {
    {"m_pNodeTable", &VWDriftTaskItem::m_pNodeTable},
    {"onMenuDeliver", &VWDriftTaskItem::onMenuDeliver},
    {"onMenuCancel", &VWDriftTaskItem::exit},
};

void VWDriftTaskItem::fill() { VWSubmitItem::listThings(m_pNodeTable, m_commission.request()); }

const ViewBindings<VWDriftTaskCurrency> VWDriftTaskCurrency::bindings = {
    {"m_pSpriteIcon", &VWDriftTaskCurrency::m_pSpriteIcon},
    {"m_pLabelValue", &VWDriftTaskCurrency::m_pLabelValue},
    {"m_pLabelFrom", &VWDriftTaskCurrency::m_pLabelFrom},
    {"m_pLabelTo", &VWDriftTaskCurrency::m_pLabelTo},
    {"onMenuDeliver", &VWDriftTaskCurrency::onMenuDeliver},
    {"onMenuCancel", &VWDriftTaskCurrency::exit},
};

void VWDriftTaskCurrency::fill() {
    // Must come before front(), which needs a request with at least one element.
    if (!m_commission.asksForCurrency()) return;
    const Element wanted = m_commission.request().front();
    showFitted(at(m_pSpriteIcon), Element::pathOfType(wanted.type), 84);
    // With 500 owned and 200 asked for, the labels read 200, 500 and 300. The flow opens this
    // dialog only after finding the commission satisfied.
    at(m_pLabelValue).text(wanted.count);
    at(m_pLabelFrom).text(wanted.owned());
    at(m_pLabelTo).text(wanted.owned() - wanted.count);
}

const ViewBindings<VWDriftTaskUnsatisfied> VWDriftTaskUnsatisfied::bindings = {
    {"m_pNodeRequest", &VWDriftTaskUnsatisfied::m_pNodeRequest},
    {"m_pNodeDefinite", &VWDriftTaskUnsatisfied::m_pNodeDefinite},
    {"m_pNodeRandom", &VWDriftTaskUnsatisfied::m_pNodeRandom},
    {"onMenuLevel", &VWDriftTaskUnsatisfied::onMenuLevel},
    {"onMenuSummon", &VWDriftTaskUnsatisfied::onMenuSummon},
    {"onMenuFarm", &VWDriftTaskUnsatisfied::onMenuFarm},
    {"onMenuClose", &VWDriftTaskUnsatisfied::exit},
};

void VWDriftTaskUnsatisfied::fill() {
    // Only the request shows what the player owns; for the awards that would say nothing about the
    // shortfall.
    listIn(m_pNodeRequest, m_commission.request(), true);
    listIn(m_pNodeDefinite, m_commission.definiteAward());
    listIn(m_pNodeRandom, m_commission.randomAwards());
}

void VWDriftTaskUnsatisfied::onMenuLevel() { MCity::showLevels(); }

void VWDriftTaskUnsatisfied::onMenuSummon() { MEgg::showSummon(); }

void VWDriftTaskUnsatisfied::onMenuFarm() {
    // While the tutorial is at the start of the farm the player is taken home instead of straight
    // into the farm's view.
    MTutorial::isFarmStart() ? goHome() : MFarm::instance()->showView();
}

// Both handler names lead to the same method, so either button leaves with Do.
const ViewBindings<VWDriftTaskAccept> VWDriftTaskAccept::bindings = {
    {"m_pLabelNpc", &VWDriftTaskAccept::m_pLabelNpc},
    {"m_pLabelDesc", &VWDriftTaskAccept::m_pLabelDesc},
    {"onMenuDeliver", &VWDriftTaskAccept::onMenuContinue},
    {"onMenuContinue", &VWDriftTaskAccept::onMenuContinue},
};

void VWDriftTaskAccept::fill() {
    at(m_pLabelNpc).text(m_commission.npc());
    at(m_pLabelDesc).text(m_commission.desc());
}
