/*
 * Shows two rankings in one table, switched by tabs. A single request brings both lists, so
 * changing tabs needs no new one. The table's callbacks read the list of m_tab each time they run,
 * which is why m_tab and m_lists must be up to date before the table is revalidated.
 */
#include "Classes/Modules/Competition/Tower/Lists/VWTowerDevillist.h"

#include <utility>

#include "Classes/Modules/Competition/Duels/RivalCards.h"
#include "Classes/Modules/Competition/Tower/Lists/FloorRow.h"
#include "Classes/Modules/Competition/Tower/MTower.h"
#include "Classes/ViewBase/Pieces/EmptySign.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "Classes/ViewBase/Pieces/Timers.h"

const ViewBindings<VWTowerDevillist> VWTowerDevillist::bindings = {
    {"m_pNodeTabs", &VWTowerDevillist::m_pNodeTabs},
    {"m_pNodeTable", &VWTowerDevillist::m_pNodeTable},
    {"m_pNodeEmpty", &VWTowerDevillist::m_pNodeEmpty},
    {"onMenuClose", &VWTowerDevillist::exit},
};

void VWTowerDevillist::onEnter() {
    VWidget::onEnter();
    if (!isFirstEntry() || !m_pNodeTabs) return;
    m_pNodeTabs->addChild(
        Tabs::create({.names = {"无尽榜", "个人排名"}, .chosen = [this](int tab) { showTab(tab); }}));
    const auto fill = [this](At cell, int index) {
        const int floor = m_lists[m_tab].floorOfRow(index);
        if (auto* row = cell.as<FloorRow>()) row->show(floor, m_lists[m_tab].lordOf(floor));
    };
    m_table = listRows(m_pNodeTable, {.cell = FloorRow::CellSize,
                                      .count = [this] { return m_lists[m_tab].count(); },
                                      .make = FloorRow::create,
                                      .fill = fill});
    awaitList(m_pNodeEmpty);
    const auto show = [](VWTowerDevillist& dialog, const FloorList& top, const FloorList& around) {
        dialog.m_lists = {top, around};
        // Set before showTab, which shows the sign for an empty list only once an answer has come.
        // Until then an empty list means merely that nothing is known yet.
        dialog.m_isListed = true;
        dialog.showTab(dialog.m_tab);
    };
    keepAsking(*this, [=, this] { MTower::tower_tower_list({this, show}); });
}

void VWTowerDevillist::showTab(int tab) {
    // The exchange stores the new tab before revalidate runs, so the table already counts the new
    // list. The argument is true only if the tab stays the same: a fresh answer passes true, a
    // move from tab 0 to 1 passes false.
    m_table->revalidate(tab == std::exchange(m_tab, tab));
    if (m_isListed) showEmpty(m_pNodeEmpty, m_lists[tab].count() == 0);
}
