#include "Classes/Modules/Heroes/Egg/Hall/VWEggEvent.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "Classes/Widgets/Awards/ClaimRow.h"
#include "Classes/Widgets/Players/PlayerRow.h"
#include "Classes/Widgets/Players/RankMedal.h"

namespace {

constexpr float EventRowHeight = 130;

}  // namespace

const ViewBindings<VWEggEvent> VWEggEvent::bindings = {
    {"m_pNodeList", &VWEggEvent::m_pNodeList},
    {"m_pMenuBase", &VWEggEvent::m_pMenuBase},
    {"m_pLabelRank", &VWEggEvent::m_pLabelRank},
    {"m_pLabelScore", &VWEggEvent::m_pLabelScore},
    {"m_pLabelEventTime", &VWEggEvent::m_pLabelEventTime},
    {"onMenuClose", &VWEggEvent::onMenuClose},
};

Ref<VWEggEvent> VWEggEvent::createFromCCB(ForView<> closed) {
    const Ref<VWEggEvent> board = loadView<VWEggEvent>("niudan_award");
    if (board) board->m_closed = std::move(closed);
    return board;
}

void VWEggEvent::onEnter() {
    SlidingBoard::onEnter();
    if (isFirstEntry()) MEgg::requestEvent(shower());
}

ForView<MEgg::Event> VWEggEvent::shower() {
    return {this, [](VWEggEvent& board, const MEgg::Event& event) { board.showEvent(event); }};
}

void VWEggEvent::showEvent(const MEgg::Event& event) {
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
    const struct {
        std::string file;  // Without one the rows are a ClaimRow.
        std::size_t rows;
        void (VWEggEvent::*fill)(At, int);
    } lists[] = {{"", m_event.steps.size(), &VWEggEvent::fillScoreCell},
                 {"niudan_award_rank_cell", m_event.ranking.size(), &VWEggEvent::fillRankCell},
                 {"", m_event.rankAwards.size(), &VWEggEvent::fillAwardCell}};
    const auto list = lists[MEgg::eventTab() - MEgg::ScoreTab];
    const std::function<Ref<Node>()> claimRow = [this] {
        return ClaimRow::create(m_pNodeList->size().width);
    };
    m_pNodeList->removeAllChildren();
    UITable::create({.size = m_pNodeList->size(),
                     .cell = {m_pNodeList->size().width, EventRowHeight},
                     .count = [list] { return static_cast<int>(list.rows); },
                     .file = list.file,
                     .make = list.file.empty() ? claimRow : nullptr,
                     .fill = [list, this](At cell, int row) { (this->*list.fill)(cell, row); },
                     .style = 1,
                     .bar = "ui/common/gundongtiao.png"})
        ->addTo(m_pNodeList);
}

void VWEggEvent::fillScoreCell(At cell, int row) {
    const MEgg::ScoreStep& step = m_event.steps[row];
    constexpr Claim::State States[] = {Claim::NotYet, Claim::Due, Claim::Claimed};
    showClaim(cell, {.caption = MLanguage::getString("积分 %1%", {step.score}),
                     .award = step.award,
                     .state = States[step.state],
                     .claim = [index = step.index, this](ForView<>) { onMenuGain(index); }});
}

void VWEggEvent::fillRankCell(At cell, int row) {
    enum { Player, Medal, Score };
    const MEgg::Ranked& ranked = m_event.ranking[row];
    showRank(cell.child(Medal), ranked.rank);
    showPlayer(cell.child(Player), PlayerLine::of(ranked.uid));
    cell.child(Score).text(ranked.score);
}

void VWEggEvent::fillAwardCell(At cell, int row) {
    const auto& [first, last, award] = m_event.rankAwards[row];
    showClaim(cell, {.caption = first == last ? first : MLanguage::getString("%1%～%2%", {first, last}),
                     .note = "名次",
                     .award = award,
                     .state = Claim::None});
}

void VWEggEvent::onMenuSel(int tab) {
    MEgg::eventTab() = tab;
    showList();
}

void VWEggEvent::onMenuGain(int stepIndex) {
    if (!isSlidingAway()) MEgg::requestGain(stepIndex, shower());
}

void VWEggEvent::onMenuClose() {
    if (isSlidingAway()) return;
    exit();
    m_closed();
}
