/*
 * Shows the award of one login day at a time, with the day chosen on a DayStrip. The strip, the
 * arrows and changes of the model lead to showDay(), which reads the chosen day from the strip and
 * its state from MCheckIn. Claiming sends that day to the server, and the stamp falls when the
 * answer comes.
 */
#include "Classes/Modules/Tasks/CheckIn/VCheckInContinuous.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Tasks/CheckIn/MCheckIn.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Welfare/DayStrip.h"
#include "Classes/Widgets/Welfare/NamedAwards.h"

const ViewBindings<VCheckInContinuous> VCheckInContinuous::bindings = {
    {"m_pNodeDays", &VCheckInContinuous::m_pNodeDays},
    {"m_pNodeAwards", &VCheckInContinuous::m_pNodeAwards},
    {"m_pNodeTaken", &VCheckInContinuous::m_pNodeTaken},
    {"m_pUIMenuItemGet", &VCheckInContinuous::m_pUIMenuItemGet},
    {"m_pUIMenuItemNotYet", &VCheckInContinuous::m_pUIMenuItemNotYet},
    {"onMenuLeft", &VCheckInContinuous::onMenuLeft},
    {"onMenuRight", &VCheckInContinuous::onMenuRight},
    {"onMenuGet", &VCheckInContinuous::onMenuGet},
    {"onMenuGetH", &VCheckInContinuous::onMenuGetH},
    {"onMenuClose", &VCheckInContinuous::exit},
};

void VCheckInContinuous::onLoaded() {
    // showDay() reads m_days, so the strip has to be stored before a day is selected or the model
    // is followed.
    m_days = DayStrip::on(*m_pNodeDays, [this] { showDay(); });
    m_days->select(MPlayerData::continue_login());
    followModel([this] { showDay(); });
}

void VCheckInContinuous::showDay() {
    constexpr int Slots = 4;
    const int day = m_days->day();
    // The two exclude each other, and a day that is neither is still to come. After three days in
    // a row with day 1 taken, day 1 shows as taken, 2 and 3 can be claimed, and 4 shows the button
    // for not yet.
    const bool isDue = MCheckIn::isLoginDayDue(day), isTaken = MCheckIn::isLoginDayTaken(day);
    showNamedAwards(m_pNodeAwards, Element::elementsOfData(MCheckIn::awardOfLoginDay(day)), Slots);
    at(m_pUIMenuItemGet).visible(isDue);
    at(m_pUIMenuItemNotYet).visible(!isDue && !isTaken).ready(false);
    at(m_pNodeTaken).visible(isTaken);
    // The dots cover all days of the strip, so a claim on one day has to refresh them too.
    m_days->showDots(MCheckIn::isLoginDayDue);
}

// The step is not limited here: from day 1 this asks the strip for day 0.
void VCheckInContinuous::onMenuLeft() { m_days->select(m_days->day() - 1); }

void VCheckInContinuous::onMenuRight() { m_days->select(m_days->day() + 1); }

void VCheckInContinuous::onMenuGet() {
    // The page is handed in by the callback and not captured, as the answer comes later.
    MCheckIn::loginAward(m_days->day(), {this, [](VCheckInContinuous& page) {
                                             dropStamp(at(page.m_pNodeTaken));
                                             MSound::playSound("sign.mp3", StampWait);
                                         }});
}

void VCheckInContinuous::onMenuGetH() {
    // Names the length of the row that is needed: for day 5 it reads "连续登录5天领取".
    toast(formatPrintf(MLanguage::getString("连续登录%d天领取"), {m_days->day()}));
}
