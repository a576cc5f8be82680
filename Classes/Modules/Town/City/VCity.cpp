/*
 * Runs the city's scene: it joins town, buttons and guide, and decides what opens and when. A tap
 * on a building or a round button must first pass the guide, then ends the lesson, and only then
 * leads on. At the first entry the notices are queued before a lesson is sought, because
 * m_newsEndAt tells the lesson how long to wait. If no lesson is due, arrive shows the inbox, the
 * dialog that was asked for and the announcements.
 */
#include "Classes/Modules/Town/City/VCity.h"

#include "Classes/Channel/Trackers.h"
#include "Classes/ModuleBase/MDevice.h"
#include "Classes/ModuleBase/PlayerRecord.h"
#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Activities/Activity/MAnnounce.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Competition/Tower/MTower.h"
#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/Modules/Items/Equip/EquipPages.h"
#include "Classes/Modules/Player/PlayerData/FirstScene.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Social/Bathhouse/MBathhouse.h"
#include "Classes/Modules/Tasks/ExtraTask/MExtraTask.h"
#include "Classes/Modules/Tasks/Task/MTask.h"
#include "Classes/Modules/Town/City/CityButtons.h"
#include "Classes/Modules/Town/City/CityTown.h"
#include "Classes/Modules/Town/City/Features.h"
#include "Classes/Modules/Town/City/VWCityBag.h"
#include "Classes/Modules/Town/City/VWCityHead.h"
#include "Classes/Modules/Town/City/VWHouse.h"
#include "Classes/Modules/Town/Notification/MNotification.h"
#include "Classes/ViewBase/Busy.h"
#include "Classes/ViewBase/Dialogs/VWPopup.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/Director.h"
#include "engine/Notifications.h"
#include "engine/time/Actions.h"
#include "libs/UI/UITutorial.h"

namespace {

// Whoever opens a feature sets its setting; the city tells of it once.
struct Opening {
    const char* setting;
    const char* text;
    int number = 0;
    bool (*mustWait)() = nullptr;
};
// Notices appear in this order. The number fills the %1% of the text, and a row whose mustWait
// holds keeps its setting for a later entry.
constexpr Opening Openings[] = {
    {"DriftOpen", "漂流系统已开放!"},
    {"FarmOpen", "农场已开放!"},
    {"FarmKitchenOpen", "猫料理已开放!"},
    {"BathhouseOpen", "温泉聊天已开放!", 0, MTutorial::isForcingFarm},
    {"GuildOpen", "公会已开放!"},
    {"ArenaOpen", "竞技场已开放!"},
    {"Field1Open", "第%1%块农田已开放!", 1},
    {"Field2Open", "第%1%块农田已开放!", 2},
    {"Field3Open", "第%1%块农田已开放!", 3},
    {"DUANZAOOpen", "锻造功能已开启"},
};

}  // namespace

const ViewBindings<VCity> VCity::bindings = {
    {"m_pNodeBuildings", &VCity::m_pNodeBuildings}, {"m_pButtons", &VCity::m_pButtons},
    {"m_pVWCityHead", &VCity::m_pVWCityHead},       {"m_pMenuItemShowBag", &VCity::m_pMenuItemShowBag},
    {"m_pSpriteNew", &VCity::m_pSpriteNew},         {"onMenuShowBag", &VCity::onMenuShowBag},
};

VCity::VCity() : VScene("VCity") {}

VCity::~VCity() = default;

void VCity::onLoaded() {
    // Made here and not in the constructor, because it needs the town and the buttons that the
    // layout brings. It must exist before a tap arrives, since enter and leaveBy ask it.
    m_guide.emplace(*this, *m_pNodeBuildings, *m_pButtons);
    m_pNodeBuildings->setOnTap([this](Building building) { enter(building); });
    m_pButtons->build([this](const Feature& button) { leaveBy(button); });
    every(1, "refresh", [this] { refresh(); });
    // Shows a change in the tasks at once instead of at the next second.
    Notifications::observe(this, "task_mark", [this](const std::string&) { refresh(); });
}

void VCity::onEnter() {
    VScene::onEnter();
    refresh();
    // Coming back to a city that was entered before only refreshes it.
    if (!isFirstEntry()) return;
    MCity::reportRole();
    // Must come before the lesson: it moves m_newsEndAt, from which startLessonOrArrive reckons
    // the delay.
    announceOpenings();
    startLessonOrArrive();
}

void VCity::onEnterFinished() {
    VScene::onEnterFinished();
    Director::instance().removeScenesBelow();
}

void VCity::refresh() {
    // The timer and the notification may call while the scene is off the stage.
    if (!isOnStage()) return;
    MTask::keepUpToDate(m_patience, PlayerRecord::instance()->lag());
    m_pNodeBuildings->refresh();
    m_pButtons->refresh();
    m_pVWCityHead->revalidate();
    m_pSpriteNew->setVisible(MAnnounce::hasNewAnnounce());
}

void VCity::announceOpenings() {
    for (const Opening& opening : Openings) {
        if (!PlayerSettings::getBoolForKey(opening.setting) || (opening.mustWait && opening.mustWait()))
            continue;
        // Cleared as soon as the notice is queued, so that the next entry doesn't repeat it.
        PlayerSettings::setBoolForKey(opening.setting, false);
        announce(MLanguage::getString(opening.text, {opening.number}));
    }
}

double VCity::announce(const std::string& news) {
    constexpr double Pause = 0.2, Shown = 1.4, Turn = 2;
    // Notices queue up, 2 seconds to each. Two calls at time 10 with none waiting: the first shows
    // at 10.2, returns 2 and sets the end to 12; the second has a delay of 2, shows at 12.2,
    // returns 4 and sets the end to 14. Pause and Shown make 1.6, less than a turn, so they don't
    // overlap.
    const double delay = std::max(0.0, m_newsEndAt - ownTime());
    VWPopup::showPopup(news, {}, Shown, delay + Pause);
    m_newsEndAt = ownTime() + delay + Turn;
    return delay + Turn;
}

void VCity::startLessonOrArrive() {
    // A lesson still running is ended first, which also frees the town for the next one.
    m_guide->stop();
    if (!m_guide->startDueLesson(std::max(0.0, m_newsEndAt - ownTime()))) arrive();
}

void VCity::arrive() {
    UITutorial::instance()->destroy(0.2);
    showInbox();
    const std::string sub = value()["sub"].asText();
    // The wish is taken out of the parameters once read. arrive can run again in the same scene,
    // as after setTitleTutorial, and would open the dialog a second time.
    updateData(JsonValue::object({{"sub", nullptr}}));
    openSubView(sub);
    if (MAnnounce::isDueToday() || MAnnounce::hasNewAnnounce()) {
        MAnnounce::markShownToday();
        // After the dialog that the way here asked for: coming behind the board it would take its touches.
        every(0.1, "announcements", [this] {
            // Tries again every tenth of a second for as long as Connecting is shown.
            if (Connecting::instance()->isVisible()) return;
            stopTimer("announcements");
            Features::Announcements.show();
        });
    }
    // The first week's greeting waits until the board, or whatever else has opened, is closed.
    ifStillHere(*this, [this] { MExtraTask::show7DaysAwards(this); });
}

void VCity::showInbox() {
    // The inbox opens by itself once for each city scene, whether arrive or endLesson comes first.
    if (!std::exchange(m_hasInbox, true))
        MNotification::instance()->showView(JsonValue::object({{"box", true}}), this);
}

// What the lesson led to may be a dialog, or refused: then the player stays here, and looks for the mail.
void VCity::endLesson() {
    m_guide->stop();
    showInbox();
}

// A name that matches none opens nothing. Those that go through enter pass the guide as a tap
// does; arrive comes after the guide was stopped, so it lets them through.
void VCity::openSubView(std::string_view sub) {
    if (sub == "house") enter(Building::House);
    if (sub == "drift") enter(Building::Ship);
    if (sub == "arena") enter(Building::Arena);
    if (sub == "bag") onMenuShowBag();
    if (sub == "egg") showEgg();
    if (sub == "equip") showEquip();
    if (sub == "playerDataWidget") showVPlayerData();
}

void VCity::enter(Building building) {
    static constexpr std::pair<Building, void (VCity::*)()> Doors[] = {
        {Building::Arena, &VCity::onMenuArena}, {Building::Smithy, &VCity::onMenuEquip},
        {Building::Gate, &VCity::onMenuLevel},  {Building::Ship, &VCity::onMenuDrift},
        {Building::Guild, &VCity::onMenuGuild}, {Building::Spring, &VCity::onMenuBathhouse},
        {Building::House, &VCity::onMenuHouse}, {Building::Board, &VCity::onMenuDriftTask},
        {Building::Shop, &VCity::onMenuStore},  {Building::Altar, &VCity::onMenuEgg},
        {Building::Farm, &VCity::onMenuFarm},
    };
    // While a lesson runs, only the building or button it ends with gets past this line; other
    // taps leave the lesson as it is.
    if (!m_guide->lets(m_pNodeBuildings->buttonOf(building))) return;
    endLesson();
    for (const auto& [owner, open] : Doors)
        if (owner == building) (this->*open)();
}

void VCity::onMenuArena() {
    // That version of the app knows no tower, and so no hall of all competitions.
    if (MDevice::getAppVersion() == "1.0.6" || !Features::Arena.isOpen()) return Features::Arena.enter();
    MTower::tower_isopen();
}

void VCity::onMenuEquip() { Gates::EquipMerge.isOpen() ? showEquip() : toast(Gates::EquipMerge.prompt()); }

void VCity::onMenuLevel() {
    // From FreeStep on the campaign opens as a feature like any other. Before that the tutorial's
    // step decides between the world and the first scene.
    if (MTutorial::step() >= MTutorial::FreeStep) return Features::Campaign.enter();
    // A new player is shown the world first.
    if (MTutorial::step() == MTutorial::CombinationStep) return MLevel::showWorld();
    openFirstScene(chooseFirstScene());
    // enter has ended the lesson by now. If the first scene didn't take the player away, the city
    // must look anew for what is due, or the player would be left without a guide.
    ifStillHere(*this, [this] { startLessonOrArrive(); });
}

void VCity::onMenuDrift() {
    Features::Drift.isOpen() ? showDialog(MDrift::makeEntry()) : MDrift::showLevelLimit();
}

void VCity::onMenuGuild() { Features::Guild.enter(); }

void VCity::onMenuBathhouse() {
    // A player who may enter the bathhouse but hasn't reached its part of the tutorial is sent to
    // the kitchen first. If the bathhouse is locked or closed, its own enter deals with that.
    const bool needsMeal =
        Features::Bathhouse.isOpen() && MBathhouse::isOpen() && !MTutorial::isBathhouseStart();
    (needsMeal ? Features::Kitchen : Features::Bathhouse).enter();
}

void VCity::onMenuHouse() { showDialog(VWHouse::createFromCCB(), value()); }

void VCity::onMenuDriftTask() {
    // With no commission to list, a remark takes the place of the dialog.
    if (MDrift::countOfTask() == 0) return toast(MLanguage::remarks1_Of_StringServer("drift_entrust"));
    showDialog(MDrift::makeTaskList(), JsonValue::object({{"from", "city"}}));
}

void VCity::onMenuStore() { Features::Store.enter(); }

void VCity::onMenuFarm() {
    // The farm opens by itself once the server knows that the player has found it.
    MTutorial::isForcingFarm() ? MTutorial::finishTutorial("enter_farm") : Features::Farm.enter();
}

void VCity::leaveBy(const Feature& button) {
    if (!m_guide->lets(m_pButtons->buttonOf(button))) return;
    // Features are told apart by address, so callers must pass the object from Features itself and
    // never a copy. The tutorial step is finished before endLesson and the way out.
    if (&button == &Features::SevenDays && MTask::is888Start()) {
        MTutorial::finishTutorial("guide888");
        MTalkingData::trackEvent("888");
    }
    endLesson();
    button.enter();
}

void VCity::showDialog(const Ref<VWidget>& dialog, const JsonValue& parameters) {
    // A dialog that couldn't be made is null and is passed over, so callers hand on what they get
    // without a check.
    if (dialog) dialog->addTo(this, parameters, {.zOrder = 101});
}

void VCity::onMenuShowBag() { showDialog(VWCityBag::createFromCCB()); }

void VCity::showEgg() { showDialog(MEgg::makePreview()); }

void VCity::showEggHeroDetail(int index) { showDialog(MEgg::makeHeroPreview(index)); }

void VCity::showEquip() { showDialog(EquipPages::makeMainBoard()); }

void VCity::showVPlayerData() { MPlayerData::showCard(); }
