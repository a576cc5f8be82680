/*
 * Shows friends as rows with buttons for taking and giving water, together with the day's two
 * counters. The buttons send requests through FarmWater, and nothing is redrawn by hand
 * afterwards: followModel calls list() and revalidates the table when the model changes. On entry
 * the rules may open first, and their closing starts the guide of the Watering lesson.
 */
#include "Classes/Modules/Social/Farm/Help/VFarmHelp.h"

#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Social/Farm/FarmLessons.h"
#include "Classes/Modules/Social/Farm/FarmWater.h"
#include "Classes/Modules/Social/Farm/Help/VWFarmHelpLog.h"
#include "Classes/Modules/Social/Farm/MFarm.h"
#include "Classes/Modules/Social/Friend/MFriend.h"
#include "Classes/ViewBase/Dialogs/VWRule.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Players/FriendRow.h"

namespace {

constexpr int WateringRules = 6;
constexpr const char* SawWateringRules = "watering_rule";

// Starts from a row without actions, whose right side merely says that the friend has been
// watered. Each side gets a button if MFriend allows it, so a friend can have both, one or none.
// The button lambdas copy the uid because they outlive this call.
FriendLine waterLineOf(const std::string& uid) {
    const std::string time = MFriend::waterTimeOfFriend(uid);
    FriendLine line{.player = PlayerLine::withLastVisit(uid),
                    .friendship = MFriend::levelOfFriendship(uid),
                    .fact = time.empty() ? MLanguage::getString("从未送礼")
                                         : MLanguage::getString("上次浇水：%1%", {time}),
                    .right = {"已浇水"},
                    .clicks = false};
    if (MFriend::canGetWater(uid)) line.left = {"收取", [uid] { FarmWater::getWater(uid); }};
    if (MFriend::canSendWater(uid)) line.right = {"浇水", [uid] { FarmWater::sendWater(uid); }};
    return line;
}

}  // namespace

const ViewBindings<VFarmHelp> VFarmHelp::bindings = {
    {"m_pNodeTable", &VFarmHelp::m_pNodeTable},
    {"m_pNodeEmpty", &VFarmHelp::m_pNodeEmpty},
    {"m_pNodeTutorial", &VFarmHelp::m_pNodeTutorial},
    {"m_pMenuItemOne", &VFarmHelp::m_pMenuItemOne},
    {"m_pLabelSendCount", &VFarmHelp::m_pLabelSendCount},
    {"m_pLabelGetCount", &VFarmHelp::m_pLabelGetCount},
    {"onMenuOne", &VFarmHelp::onMenuOne, silent},
    {"onMenuRule", &VFarmHelp::onMenuRule, silent},
    {"onMenuLog", &VFarmHelp::onMenuLog, silent},
    {"onMenuBack", &VFarmHelp::onMenuBack, PressSound{"higher.mp3"}},
};

void VFarmHelp::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry()) return;
    // The uids are read before the table is made, since its count and rows come from m_uids.
    list();
    m_table = addFriendTable(
        m_pNodeTable, [this] { return std::ssize(m_uids); },
        [this](int row) { return waterLineOf(m_uids[row]); });
    m_table->setStyle(0);
    // The table must be revalidated after list(), or its rows would still stand for the former
    // m_uids.
    followModel([this] { list(), m_table->revalidate(true); });
    askAgain(*this, FarmWater::askForNews);
    // The rules open on the first visit, and again whenever the lesson is due even if they were
    // seen before, because the guide waits for them to close. Seen and not due: nothing opens.
    if (PlayerSettings::getBoolForKey(SawWateringRules) && !Lessons::Watering.isDue()) return;
    PlayerSettings::setBoolForKey(SawWateringRules, true);
    onMenuRule();
}

// The guide speaks once the rules have been read.
void VFarmHelp::onChildExit(View* child, const JsonValue&) {
    if (dynamic_cast<VWRule*>(child) && !isGone()) Lesson::teach("friends' water", this, m_guide);
}

void VFarmHelp::list() {
    m_uids = MFriend::friends(MFriend::ByWater);
    at(m_pNodeEmpty).visible(m_uids.empty());
    at(m_pLabelSendCount)
        .text(formatText("%1%/%2%", {FarmWater::waterOfSending(), FarmWater::maxOfWaterOfSending()}));
    at(m_pLabelGetCount)
        .text(formatText("%1%/%2%", {FarmWater::waterOfGetting(), FarmWater::maxOfWaterOfGetting()}));
    at(m_pMenuItemOne).enabled(MFriend::isOneWaterAavailable());
}

void VFarmHelp::onMenuOne() { FarmWater::oneWater(); }

// The page is handed over here because onChildExit waits for a VWRule to leave it.
void VFarmHelp::onMenuRule() { VWRule::showRule(WateringRules, this); }

void VFarmHelp::onMenuLog() {
    // An empty log gives a short notice in place of an empty dialog.
    FarmWater::waterLog({this, [](VFarmHelp& page, const std::vector<FarmWater::Entry>& log) {
                             log.empty() ? toast("当前没有浇水记录")
                                         : VWFarmHelpLog::createFromCCB(log)->addTo(&page);
                         }});
}

void VFarmHelp::onMenuBack() { MFarm::instance()->showView(); }
