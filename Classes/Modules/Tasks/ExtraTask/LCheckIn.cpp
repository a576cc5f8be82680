/*
 * Shows the login count and the sign-in grid, redraws both on model changes and keeps asking for
 * the award. All of it is set up on the first entry, so coming back adds no second set.
 */
#include "Classes/Modules/Tasks/ExtraTask/LCheckIn.h"

#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/Widgets/Welfare/SignInGrid.h"

const ViewBindings<LCheckIn> LCheckIn::bindings = {
    {"m_pNodeTable", &LCheckIn::m_pNodeTable},
    {"m_pLabelCheckNum", &LCheckIn::m_pLabelCheckNum},
};

void LCheckIn::onEnter() {
    View::onEnter();
    if (!isFirstEntry()) return;
    const auto showDays = [this, grid = SignInGrid::on(*m_pNodeTable)] {
        at(m_pLabelCheckNum).text(MPlayerData::accumulate_login());
        grid->refresh();
    };
    showDays();
    followModel(showDays);
    keepAsking(*this, [] { MCheckIn::checkAward(); });
}
