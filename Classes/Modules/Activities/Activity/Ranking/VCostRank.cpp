/*
 * Shows a ranking by what players have spent, with the player's own rank and score and three tabs
 * of lists. A refresh asks the server for the event only when the activity's progress has changed;
 * the answer fills the heading and tabs, and these draw the list. The chosen tab is kept in
 * MCostRank and not in the panel, so it outlasts a rebuild of the tabs.
 */
#include "Classes/Modules/Activities/Activity/Ranking/VCostRank.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Activities/Activity/Ranking/MCostRank.h"
#include "Classes/ViewBase/Pieces/EmptySign.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/Widgets/Awards/ContestList.h"

namespace {

// `type` is matched with the server's cost type; `period` takes the beginning and the end of the
// contest in its two places.
struct CostType {
    std::string_view type;
    const char *unit, *tab, *period;
};
constexpr CostType CostTypes[] = {
    {"gold", "钻石", "消费奖励", "%1%～%2%，结束时钻石消费进入排名者，即获额外奖励"},
    {"pl", "精力", "消耗奖励", "%1%～%2%，结束时精力消耗进入排名者，即获额外奖励"},
    {"energy", "体力", "消耗奖励", "%1%～%2%，结束时体力消耗进入排名者，即获额外奖励"},
};

// An unknown type leaves the unit and the period blank but still names the first tab, so the panel
// can be drawn.
CostType costType() {
    const auto found = std::ranges::find(CostTypes, MCostRank::getCostType(), &CostType::type);
    return found == std::end(CostTypes) ? CostType{"", "", "消耗奖励", ""} : *found;
}

}  // namespace

const ViewBindings<VCostRank> VCostRank::bindings = {
    {"m_pNodeList", &VCostRank::m_pNodeList},           {"m_pNodeEmpty", &VCostRank::m_pNodeEmpty},
    {"m_pMenuBase", &VCostRank::m_pMenuBase},           {"m_pScoreTap", &VCostRank::m_pScoreTap},
    {"m_pLabelRank", &VCostRank::m_pLabelRank},         {"m_pLabelScore", &VCostRank::m_pLabelScore},
    {"m_pLabelScoreTxt", &VCostRank::m_pLabelScoreTxt}, {"m_pLabelEventTime", &VCostRank::m_pLabelEventTime},
};

void VCostRank::refresh() {
    // The exchange stores the present progress and returns the one last asked at; when both are
    // equal nothing is requested. Going from 100 to 150 asks once, and further refreshes at 150
    // end here.
    if (std::exchange(m_askedAt, activity().progress()) == activity().progress()) return;
    // Noted before asking: a list already on screen stays there during the request, without the
    // waiting sign, and isn't replaced by the empty sign if the event has ended.
    const bool isListed = m_pNodeList && m_pNodeList->childCount() > 0;
    if (!isListed) awaitList(m_pNodeEmpty);
    const auto show = [isListed](VCostRank& panel, bool isRunning) {
        showEmpty(panel.m_pNodeEmpty, !isRunning && !isListed);
        if (isRunning) panel.showEvent();
    };
    askUntilAnswered(*this, [=, this] { MCostRank::requestEvent(activity().key(), {this, show}); });
}

// Works from the event that requestEvent has just stored, so it runs only when the answer says the
// event is running.
void VCostRank::showEvent() {
    const Contest contest = MCostRank::contest();
    const CostType type = costType();
    at(m_pLabelEventTime)
        .text(MLanguage::getString(type.period, {ServerClock::formatMonthDateHourWord(contest.begin),
                                                 ServerClock::formatMonthDateHourWord(contest.end)}));
    at(m_pScoreTap).visible(true);
    at(m_pLabelScoreTxt).text(MLanguage::getString(type.unit));
    at(m_pLabelScore).text(contest.score);
    at(m_pLabelRank).text(contest.rank);
    if (!m_pMenuBase || !m_pNodeList) return;
    // The tabs are built anew for each answer; without removing the old ones they would pile up.
    m_pMenuBase->removeAllChildren();
    // Tabs counts from 0 while selectedTab holds ContestList's numbers, which start at Steps for
    // the first tab. The third tab is stored as Steps + 2 and read back here as 2.
    m_pMenuBase->addChild(Tabs::create({.names = {type.tab, "当前排名", "排名奖励"},
                                        .current = MCostRank::selectedTab() - ContestList::Steps,
                                        .chosen = [this](int tab) {
                                            // Stored before drawing, because showList reads the
                                            // tab from there.
                                            MCostRank::selectedTab() = ContestList::Steps + tab;
                                            showList();
                                        }}));
    showList();
}

// Needs m_pNodeList, which showEvent has checked before the first call; the tabs and claims that
// call it again exist only after that.
void VCostRank::showList() {
    showContestList(*m_pNodeList, MCostRank::contest(),
                    {.tab = MCostRank::selectedTab(), .unit = costType().unit, .claim = [this](int step) {
                         // After a claim the list is drawn from a new Contest, so its steps follow
                         // MActivity's claims without the event being requested again.
                         MCostRank::requestGain(step, {this, [](VCostRank& panel) { panel.showList(); }});
                     }});
}
