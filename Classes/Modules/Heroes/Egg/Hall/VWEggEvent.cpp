/*
 * Shows the summon event on a sliding board. On first entry the board starts asking for the event;
 * its replies, like the answer to a claimed step, reach showEvent, which keeps the event in
 * m_event and rebuilds the texts, tabs and list from it. The chosen tab lives in MEgg::eventTab(),
 * outside the board, so a board opened later starts from the same tab until logout resets it.
 */
#include "Classes/Modules/Heroes/Egg/Hall/VWEggEvent.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/ViewBase/Pieces/EmptySign.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/Widgets/Awards/ContestList.h"

namespace {
// The times, the score and the player's own rank don't count here: an event with neither steps,
// ranking nor rank awards is none.
bool isNone(const MEgg::Event& event) {
    return event.steps.empty() && event.ranking.empty() && event.rankAwards.empty();
}
}  // namespace

const ViewBindings<VWEggEvent> VWEggEvent::bindings = {
    {"m_pNodeList", &VWEggEvent::m_pNodeList},     {"m_pNodeEmpty", &VWEggEvent::m_pNodeEmpty},
    {"m_pMenuBase", &VWEggEvent::m_pMenuBase},     {"m_pLabelRank", &VWEggEvent::m_pLabelRank},
    {"m_pLabelScore", &VWEggEvent::m_pLabelScore}, {"m_pLabelEventTime", &VWEggEvent::m_pLabelEventTime},
    {"onMenuClose", &VWEggEvent::onMenuClose},
};

Ref<VWEggEvent> VWEggEvent::createFromCCB(ForView<> closed) {
    const Ref<VWEggEvent> board = loadView<VWEggEvent>("niudan_award");
    if (board) board->m_closed = std::move(closed);
    return board;
}

void VWEggEvent::onEnter() {
    SlidingBoard::onEnter();
    if (!isFirstEntry()) return;
    awaitList(m_pNodeEmpty);
    // The second function reads m_event at each call, so it follows the latest reply: it gives the
    // event's end while the time passed in lies before it, and 0 from then on.
    keepAsking(
        *this, [this] { MEgg::requestEvent(shower()); },
        [this](long asked) { return asked < m_event.end ? m_event.end : 0; });
}

ForView<MEgg::Event> VWEggEvent::shower() {
    return {this, [](VWEggEvent& board, const MEgg::Event& event) { board.showEvent(event); }};
}

void VWEggEvent::showEvent(const MEgg::Event& event) {
    // An empty reply after a full one must not raise the empty sign over a list that stays.
    showEmpty(m_pNodeEmpty, isNone(event) && isNone(m_event));
    if (isNone(event)) return;  // What is listed stays.
    m_event = event;
    at(m_pLabelEventTime)
        .text(MLanguage::getString("%1%～%2%，结束时积分进入排名者，即获额外奖励",
                                   {ServerClock::formatMonthDateHourWord(event.begin),
                                    ServerClock::formatMonthDateHourWord(event.end)}));
    at(m_pLabelRank).text(event.rank);
    at(m_pLabelScore).text(event.score);
    if (!m_pMenuBase || !m_pNodeList) return;
    showTabs();
    showList();
}

void VWEggEvent::showTabs() {
    // Once the event is over the tabs begin at RankTab, 2. A remembered tab 1 is raised to 2 and
    // shown at position 0, and choosing position 1 gives 2 + 1 = 3, the rank awards.
    const int first = m_event.isOpen ? MEgg::ScoreTab : MEgg::RankTab;
    MEgg::eventTab() = std::max(MEgg::eventTab(), first);
    std::vector<std::string> names{"积分奖励", "积分排名", "排名奖励"};
    if (!m_event.isOpen) names.erase(names.begin());
    m_pMenuBase->removeAllChildren();
    m_pMenuBase->addChild(Tabs::create({.names = names,
                                        .current = MEgg::eventTab() - first,
                                        .chosen = [=, this](int tab) { onMenuSel(first + tab); }}));
}

void VWEggEvent::showList() {
    showContestList(*m_pNodeList, m_event,
                    {.tab = ContestList::Steps + MEgg::eventTab() - MEgg::ScoreTab,
                     .unit = "积分",
                     .claim = [this](int step) { onMenuGain(step); }});
}

void VWEggEvent::onMenuSel(int tab) {
    MEgg::eventTab() = tab;
    showList();
}

void VWEggEvent::onMenuGain(int stepIndex) {
    // A board already on its way out sends no claim.
    if (!isSlidingAway()) MEgg::requestGain(stepIndex, shower());
}

void VWEggEvent::onMenuClose() {
    if (isSlidingAway()) return;
    exit();
    m_closed();
}
