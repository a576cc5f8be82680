/*
 * Runs the hall's window: two tabs, the list of entries on the left and a panel for the picked
 * one. Model changes, changes of status with time, tabs and presses on an entry all end in
 * refresh, which updates the list, picks anew where needed and hands the activity to the heading
 * and the panel. The window holds keys, not activities, and looks an activity up by its key when
 * it needs one. The keys, tabs and list must exist before the first refresh, which uses them
 * unchecked.
 */
#include "Classes/Modules/Activities/Activity/Hall/VWActivity.h"

#include <algorithm>

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/Period.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Activities/Activity/Forecast/VWActivity_show.h"
#include "Classes/ViewBase/Pieces/LongText.h"
#include "Classes/ViewBase/Pieces/RedDot.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/Director.h"
#include "engine/core/Text.h"

const ViewBindings<VWActivity> VWActivity::bindings = {
    {"m_pNodeTabs", &VWActivity::m_pNodeTabs},
    {"m_pNodeShort", &VWActivity::m_pNodeShort},
    {"m_pNodeLong", &VWActivity::m_pNodeLong},
    {"m_pNodeTableLeft", &VWActivity::m_pNodeTableLeft},
    {"m_pNodePanel", &VWActivity::m_pNodePanel},
    {"m_pNodeDescription", &VWActivity::m_pNodeDescription},
    {"m_pSpriteEmblem", &VWActivity::m_pSpriteEmblem},
    {"m_pLabelName", &VWActivity::m_pLabelName},
    {"m_pLabelSum", &VWActivity::m_pLabelSum},
    {"m_pLabelTime", &VWActivity::m_pLabelTime},
    {"m_pLabelPeriod", &VWActivity::m_pLabelPeriod},
    {"onMenuClose", &VWActivity::exit},
};

// Gives null without a running scene, or when the child with this tag is missing or of another
// class.
VWActivity* VWActivity::onRunningPage() {
    Node* page = Director::instance().runningScene();
    return page ? dynamic_cast<VWActivity*>(page->child(Tag)) : nullptr;
}

void VWActivity::onEnter() {
    VWidget::onEnter();
    // Without these nodes the window stays bare, as the steps below use them unchecked.
    if (!isFirstEntry() || !m_pNodeTabs || !m_pNodeTableLeft || !m_pNodePanel || !m_pNodeLong) return;
    m_keys = MActivity::listedKeys();
    makeTabs();
    m_pTableLeft = listEntries(
        *m_pNodeTableLeft, [this] { return static_cast<int>(m_keys.size()); },
        [this](int row) { return entryOf(m_keys[row]); });
    // Opens on the forecast when that was asked for or nothing is listed. showTab calls refresh,
    // so it has to come after the tabs and the list are made.
    showTab(value()["forecast"].toBool() || m_keys.empty() ? Long : Short);
    followModel([this] { refresh(); });
    // Time alone can open or end a step without a change of the model. Comparing the statuses
    // spares a redraw in the seconds when nothing changed.
    everySecond(*this, [this] {
        if (statuses() != m_shownStatuses) refresh();
    });
    askAgain(*this, [] { MActivity::renew(); });
}

void VWActivity::makeTabs() {
    const auto allows = [this](int tab) {
        // The forecast can be opened at any time, the other tab just while something is listed.
        if (tab == Long || !m_keys.empty()) return true;
        toast("尚未开启!");
        return false;
    };
    m_tabs = Tabs::create(
        {.names = {"限时活动", "活动预告"}, .allows = allows, .chosen = [this](int tab) { showTab(tab); }});
    m_pNodeTabs->addChild(m_tabs);
}

ActivityEntry VWActivity::entryOf(const std::string& key) {
    const Activity activity = MActivity::activityOf(key);
    return {.name = activity.name(),
            .emblem = ActivityPanel::emblemOf(activity),
            .isPicked = key == m_picked,
            .hasBadge = MActivity::hasBadge(activity),
            .isNew = activity.isNew(),
            .pressed = [=, this] { onMenuGoto(key); }};
}

void VWActivity::showTab(int tab) {
    m_tabs->select(tab);
    at(m_pNodeShort).visible(tab == Short);
    at(m_pNodeLong).visible(tab == Long);
    // The forecast is made when its tab is first opened and then kept, so going back and forth
    // does not request it again.
    if (tab == Long && !m_forecast && (m_forecast = VWActivity_show::createFromCCB()))
        m_pNodeLong->addChild(m_forecast);
    refresh();
}

// The entry that the hall opened on has been looked at by then.
void VWActivity::onMenuGoto(const std::string& key) {
    MActivity::activityOf(m_picked).markSeen();
    MActivity::activityOf(key).markSeen();
    // Pressing the picked entry again keeps its panel, which refresh then updates.
    if (key != m_picked) pick(key);
    refresh();
}

// Makes the panel anew and notes the steps and season it was made for, so that refresh can tell
// when it no longer fits. The activity itself is handed over later, by show.
void VWActivity::pick(const std::string& key) {
    const Activity activity = MActivity::activityOf(key);
    const ActivityPanel::Form form = ActivityPanel::formOf(activity);
    m_picked = key;
    m_pickedSteps = activity.steps();
    m_pickedSeason = activity.season();
    m_pNodePanel->removeAllChildren();
    if ((m_panel = ActivityPanel::create(form))) m_pNodePanel->addChild(m_panel);
    // A panel of one step has the description, and leaves the heading to the dates.
    const bool isSingle = form == ActivityPanel::Single;
    at(m_pLabelPeriod).visible(isSingle).text(Period::textOf(activity.window()));
    showLongText(m_pNodeDescription, isSingle ? "" : activity.description(),
                 {.size = 22, .color = {255, 244, 224}});
}

void VWActivity::relist() {
    const std::vector<std::string> keys = MActivity::listedKeys();
    // A mere change of order leaves the list alone, so entries do not move under the player's
    // finger: a, b, c stays when the model says c, a, b. Once an entry comes or goes, the new
    // order is taken whole.
    if (std::ranges::is_permutation(keys, m_keys)) return;
    m_keys = keys;
    m_pTableLeft->revalidate(false);
}

void VWActivity::refresh() {
    relist();
    // Comes after relist, as it walks the keys. It is also what the check each second compares
    // with.
    m_shownStatuses = statuses();
    // The dot stands on the tab itself, so it is updated before the return for the forecast tab.
    showDotCount(m_tabs->buttonAt(Short), MActivity::numOfShortActiviy());
    if (m_tabs->current() != Short) return;
    // showTab calls refresh once more; that call ends at the test above, since the forecast is
    // then the current tab.
    if (m_keys.empty()) return showTab(Long);

    // Falls back to the first entry when the picked one is no longer listed.
    if (std::ranges::count(m_keys, m_picked) == 0) pick(m_keys.front());
    const Activity activity = MActivity::activityOf(m_picked);
    // The number of steps can change the form of the panel, and a new season needs a fresh one
    // too.
    if (activity.steps() != m_pickedSteps || activity.season() != m_pickedSeason) pick(m_picked);
    m_pTableLeft->refresh();
    showHeading(activity);
    if (m_panel) m_panel->show(activity);
}

void VWActivity::showHeading(const Activity& activity) {
    const char* sum = activity.kind() == Activity::TotalCost  ? "累积消费: %d钻石"
                      : activity.kind() == Activity::TotalPay ? "累积充值: %d钻石"
                                                              : "";
    at(m_pSpriteEmblem).picture(ActivityPanel::emblemOf(activity));
    at(m_pLabelName).text(activity.name());
    at(m_pLabelSum).text(formatPrintf(MLanguage::getString(sum), {activity.progress()}));
    const Period period = Period::of(activity.window()).value_or(Period{});
    const auto timeLeft = [period](long left) {
        // More time left than the whole period lasts means that it has not begun. For a period
        // from 100 to 150, at 80 there are 70 left, more than 50, so the start is shown; at 120
        // the 30 left are shown.
        if (left > period.end - period.begin)
            return MLanguage::getString("%1%开启", {ServerClock::formatMonthDateHourWord(period.begin)});
        return left == 0 ? MLanguage::getString("已过期")
                         : MLanguage::getString("剩余") + " " + MTool::toStringTime(left);
    };
    countDown(m_pLabelTime, {.until = period.end, .text = timeLeft});
}

// One flat list in the order of the keys, with an element for each step, so a changed number of
// steps also makes it differ from the one shown.
std::vector<Activity::Status> VWActivity::statuses() const {
    std::vector<Activity::Status> all;
    for (const std::string& key : m_keys) {
        const Activity activity = MActivity::activityOf(key);
        for (int step = 0; step < activity.steps(); ++step) all.push_back(activity.statusOf(step));
    }
    return all;
}
