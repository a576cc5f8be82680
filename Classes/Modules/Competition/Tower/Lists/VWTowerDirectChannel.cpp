/*
 * Lists the floors that the tunnel leads to and takes the player to the one they choose. Each
 * answer from the server goes through showFloors into m_floors, from which the table counts and
 * fills its rows. A press runs enterFloor, which first offers any missing tokens, and then travel,
 * which asks the server. Only when that succeeds does the dialog close and tell its opener the
 * floor.
 */
#include "Classes/Modules/Competition/Tower/Lists/VWTowerDirectChannel.h"

#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Competition/Duels/RivalCards.h"
#include "Classes/Modules/Competition/Tower/Lists/FloorRow.h"
#include "Classes/Modules/Competition/Tower/MTower.h"
#include "Classes/Modules/Competition/Tower/Tokens.h"
#include "Classes/ViewBase/Pieces/EmptySign.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "engine/time/Actions.h"

const ViewBindings<VWTowerDirectChannel> VWTowerDirectChannel::bindings = {
    {"m_pNodeTable", &VWTowerDirectChannel::m_pNodeTable},
    {"m_pNodeGuize", &VWTowerDirectChannel::m_pNodeGuize},
    {"m_pSpriteLight", &VWTowerDirectChannel::m_pSpriteLight},
    {"m_pNodeEmpty", &VWTowerDirectChannel::m_pNodeEmpty},
    {"onMenuGuize", &VWTowerDirectChannel::onMenuGuize},
    {"onMenuClose", &VWTowerDirectChannel::exit},
};

Ref<VWTowerDirectChannel> VWTowerDirectChannel::createFromCCB(int currentFloor, ForView<int> entered) {
    const auto dialog = loadView<VWTowerDirectChannel>("tower_DirectChannel");
    // Set after loading but before the dialog is shown, since the rows compare against
    // m_currentFloor.
    if (dialog) dialog->m_currentFloor = currentFloor, dialog->m_entered = entered;
    return dialog;
}

void VWTowerDirectChannel::onEnter() {
    VWidget::onEnter();
    if (!isFirstEntry()) return;
    // The light blinks until the rules have been opened once: onMenuGuize sets this key to true.
    at(m_pSpriteLight).visible(!PlayerSettings::getBoolForKey("isfirstIn")).run(act::blink(1, 100));
    m_table =
        listRows(m_pNodeTable, {.cell = FloorRow::CellSize,
                                .count = [this] { return m_floors.count(); },
                                .make = FloorRow::createForChannel,
                                .fill = [this](At cell, int row) { fill(cell, m_floors.floorOfRow(row)); }});
    awaitList(m_pNodeEmpty);
    keepAsking(*this, [this] {
        MTower::tower_tunnel_list(
            {this, [](VWTowerDirectChannel& dialog, const FloorList& floors) { dialog.showFloors(floors); }});
    });
}

void VWTowerDirectChannel::showFloors(const FloorList& floors) {
    // Stored before the table is revalidated, because its callbacks read m_floors.
    m_floors = floors;
    m_table->revalidate(true);
    showEmpty(m_pNodeEmpty, floors.count() == 0);
}

void VWTowerDirectChannel::fill(At cell, int floor) {
    auto* row = cell.as<FloorRow>();
    if (!row) return;
    // With a best floor of 12 and the player on 5, floor 12 can be entered and 13 is locked. Floor
    // 5 is never locked; its button stays visible but disabled, with a text that says the player
    // is there.
    const bool isHere = floor == m_currentFloor,
               isLocked = !isHere && floor > MTower::get_best_floor_Oftower();
    row->show(floor, m_floors.lordOf(floor), m_currentFloor);
    row->lock().visible(isLocked);
    // The floor is captured by value, so the press leads to the floor that this filling showed.
    row->button().visible(!isLocked).enabled(!isHere).pressed([this, floor] { enterFloor(floor); });
    row->button().child(0).text(MLanguage::getString(isHere ? "当前所在层" : "进入"));
}

void VWTowerDirectChannel::enterFloor(int floor) {
    // At a cost of 7 with 4 tokens held, 3 are missing. With 7 or more held the result is zero or
    // below, and the journey starts without an offer.
    const int missing = MTower::costOfChannel(floor) - MTower::get_num_Oftower();
    if (missing <= 0) return travel(floor);
    // Goes on to travel rather than back here, so the cost is not worked out a second time after
    // the purchase.
    offerTokens(missing, {this, [floor](VWTowerDirectChannel& dialog) { dialog.travel(floor); }});
}

void VWTowerDirectChannel::travel(int floor) {
    // The purchase may be answered while the dialog is already closing; no journey is started
    // then.
    if (isLeaving()) return;
    MTower::tower_enter_floor(floor, MTower::ByChannel, {this, [floor](VWTowerDirectChannel& dialog) {
                                                             dialog.exit();
                                                             dialog.m_entered(floor);
                                                         }});
}

void VWTowerDirectChannel::onMenuGuize() {
    PlayerSettings::setBoolForKey("isfirstIn", true);
    at(m_pSpriteLight).visible(false);
    at(m_pNodeGuize).visible(m_pNodeGuize && !m_pNodeGuize->isVisible());
}
