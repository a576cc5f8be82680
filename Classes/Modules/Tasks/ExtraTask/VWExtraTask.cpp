/*
 * Runs the hub: a column of tabs on one side and one page at a time on the other. m_listed holds
 * the pages behind the tabs and m_shown the open page, which need not be among them. updateAll
 * compares the old list with the new one, replaces a page that has dropped out, rebuilds the tabs
 * if the list changed and refreshes the dots. Model changes reach it one frame later.
 */
#include "Classes/Modules/Tasks/ExtraTask/VWExtraTask.h"

#include <algorithm>

#include "Classes/Modules/Shop/PayMentVip/MPayMentVip.h"
#include "Classes/Modules/Tasks/ExtraTask/Cards/VMoonCard.h"
#include "Classes/Modules/Tasks/ExtraTask/Cards/VQuarterCard.h"
#include "Classes/Modules/Tasks/ExtraTask/FirstWeek/LNewBee.h"
#include "Classes/Modules/Tasks/ExtraTask/FirstWeek/VTodaysGoal.h"
#include "Classes/Modules/Tasks/ExtraTask/LCheckIn.h"
#include "Classes/Modules/Tasks/ExtraTask/LFirstPurchase.h"
#include "Classes/Modules/Tasks/Task/MTask.h"
#include "Classes/ViewBase/Pieces/RedDot.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Welfare/VNormalReward.h"

const ViewBindings<VWExtraTask> VWExtraTask::bindings = {
    {"m_pButtonBack", &VWExtraTask::m_pButtonBack},
    {"m_pContentBack", &VWExtraTask::m_pContentBack},
    {"onMenuClose", &VWExtraTask::exit},
};

VWExtraTask::VWExtraTask() : VWidget(modalDialog()) {}

VWExtraTask::~VWExtraTask() = default;

void VWExtraTask::onEnter() {
    VWidget::onEnter();
    if (!isFirstEntry()) return;
    // Out-of-range numbers end at the nearest type: -1 becomes Newbie and 42 becomes Cards. The
    // result is used just when a page was asked for.
    const int wanted = std::clamp<int>(value()["page"].asInt(), MExtraTask::Newbie, MExtraTask::Cards);
    showPage(value().has("page") ? MExtraTask::Type(wanted) : MExtraTask::listedPages().front());
    // Comes after showPage, since it needs m_shown. m_listed is still empty here, so this first
    // call builds the tabs.
    updateAll();
    if (MTask::remained_7rrw_Day() > 0) MExtraTask::requestArenaRank(this);
    // Not inside the reply: the page that has asked may be the one to go.
    followModel([this] { nextFrame("tabs", [this] { updateAll(); }); });
    // The lambda is mutable because it carries its Patience from one second to the next.
    everySecond(*this, [patience = Patience()]() mutable { MTask::keepUpToDate(patience); });
}

void VWExtraTask::updateAll() {
    const std::vector<MExtraTask::Type> before = std::exchange(m_listed, MExtraTask::listedPages());
    // True just when the open page was listed and no longer is. A page opened by request without a
    // tab, such as LevelGifts, counts 0 both times and stays.
    if (std::ranges::count(before, m_shown) > std::ranges::count(m_listed, m_shown))
        showPage(m_listed.front());
    // After the page switch, so that the new tabs mark the page now open. An unchanged list keeps
    // its tabs, which also means m_tabs is set before the dots are drawn.
    if (m_listed != before) listTabs();
    for (int tab = 0; tab < std::ssize(m_listed); ++tab)
        showDot(m_tabs->buttonAt(tab), MExtraTask::countOfType(m_listed[tab]) > 0);
}

void VWExtraTask::listTabs() {
    std::vector<std::string> names;
    for (const MExtraTask::Type type : m_listed) names.push_back(MExtraTask::taskNameOfType(type));
    // For an open page that is not listed, the search gives the end: with three tabs, current is
    // 3, which matches none of them.
    m_tabs =
        Tabs::create({.names = names,
                      .step = {0, -84},
                      .current = static_cast<int>(std::ranges::find(m_listed, m_shown) - m_listed.begin()),
                      .sound = "stage_bot.MP3",
                      .chosen = [this](int tab) { showPage(m_listed[tab]); }});
    m_pButtonBack->removeAllChildren();
    m_pButtonBack->addChild(m_tabs);
}

void VWExtraTask::showPage(MExtraTask::Type type) {
    // Set before makePage, which chooses by m_shown.
    m_shown = type;
    m_pContentBack->removeAllChildren();
    // A page that could not be made leaves the content empty.
    if (const Ref<Node> page = makePage()) m_pContentBack->addChild(page);
}

Ref<Node> VWExtraTask::makePage() const {
    switch (m_shown) {
        case MExtraTask::Newbie:
            return LNewBee::createFromCCB();
        case MExtraTask::MoonCard:
            return VMoonCard::createFromCCB();
        case MExtraTask::FirstSeven:
            return VNormalReward::createFromCCB(VNormalReward::LoginDays);
        case MExtraTask::FirstCharge:
            return LFirstPurchase::createFromCCB();
        case MExtraTask::CheckIn:
            return LCheckIn::createFromCCB();
        case MExtraTask::Fund:
            return VNormalReward::createFromCCB(VNormalReward::Fund);
        case MExtraTask::LevelGifts:
            return VNormalReward::createFromCCB(VNormalReward::LevelGifts);
        case MExtraTask::TodaysGoal:
            // A day in the parameters wins over today, so a caller can open the page on another
            // day's goal.
            return VTodaysGoal::createFromCCB(value().has("day") ? value()["day"].asInt()
                                                                 : MTask::dayOfFirstWeek());
        case MExtraTask::Cards:
            return VQuarterCard::createFromCCB();
    }
    return nullptr;
}

void VWExtraTask::leaveForTopUp() {
    // Keeps a second tap from registering the top-up twice.
    if (isLeaving()) return;
    // Hung on the parent, as the hub itself is leaving when the top-up opens.
    tellWhenLeft(ForView<>(parent(), [](Node&) { MPayMentVip::instance()->showView(); }));
    exit();
}
