/*
 * Shows the days of the month in a SignInGrid and signs in without a press of a button. The first
 * entry builds the grid, fills it and then starts asking; each answer refreshes the days and
 * stamps those that were granted.
 */
#include "Classes/Modules/Tasks/CheckIn/VCheckInCumulate.h"

#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Tasks/CheckIn/MCheckIn.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/Widgets/Heroes/HeroPoses.h"
#include "Classes/Widgets/Welfare/SignInGrid.h"

const ViewBindings<VCheckInCumulate> VCheckInCumulate::bindings = {
    {"m_pNodeTable", &VCheckInCumulate::m_pNodeTable},
    {"m_pLabelCheckNum", &VCheckInCumulate::m_pLabelCheckNum},
    {"m_pSpriteLeader", &VCheckInCumulate::m_pSpriteLeader},
    {"onMenuBackCity", &VCheckInCumulate::onMenuBackCity},
};

void VCheckInCumulate::onEnter() {
    VScene::onEnter();
    // Entering again must not build a second grid or register the callbacks twice.
    if (!isFirstEntry()) return;
    HeroPoses::show(m_pSpriteLeader, MPlayerData::leader_card(), HeroPoses::Cheering);
    // showDays() uses the grid, so it has to exist before the first call.
    m_grid = SignInGrid::on(*m_pNodeTable);
    showDays();
    followModel([this] { showDays(); });
    keepAsking(*this, [this] { signIn(); });
}

void VCheckInCumulate::signIn() {
    // Once today's sign-in has been answered, checkAward() sends nothing and the callback does not
    // run, so nothing is stamped twice.
    MCheckIn::checkAward({this, [](VCheckInCumulate& page, const std::vector<int>& days) {
                              // The grid is refreshed first, so that the stamps fall on days that
                              // are up to date.
                              page.showDays();
                              page.m_grid->stamp(days);
                          }});
}

void VCheckInCumulate::showDays() {
    at(m_pLabelCheckNum).text(MPlayerData::accumulate_login());
    m_grid->refresh();
}

void VCheckInCumulate::onMenuBackCity() { goHome(); }
