#include "Classes/Modules/Heroes/Egg/Hall/VWEggEvent.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "Classes/Widgets/Awards/VWElement.h"

namespace {

constexpr float EventRowHeight = 130;
enum EventCellTag { EventBody, EventAwards, EventCaption = 3 };

void showEventAward(At cell, const JsonValue& award, float step) {
    Node* holder = cell.child(EventAwards).node();
    if (!holder) return;
    holder->removeAllChildren();
    addCells(holder, Element::elementsOfData(award), {.step = step, .scale = 0.8f});
}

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
        const char* file;
        std::size_t rows;
        void (VWEggEvent::*fill)(At, int);
    } lists[] = {{"niudan_award_score_cell", m_event.steps.size(), &VWEggEvent::fillScoreCell},
                 {"niudan_award_rank_cell", m_event.ranking.size(), &VWEggEvent::fillRankCell},
                 {"niudan_award_award_cell", m_event.rankAwards.size(), &VWEggEvent::fillAwardCell}};
    const auto list = lists[MEgg::eventTab() - MEgg::ScoreTab];
    m_pNodeList->removeAllChildren();
    UITable::create({.size = m_pNodeList->size(),
                     .cell = {m_pNodeList->size().width, EventRowHeight},
                     .count = [list] { return static_cast<int>(list.rows); },
                     .file = list.file,
                     .fill = [list, this](At cell, int row) { (this->*list.fill)(cell, row); },
                     .style = 1,
                     .bar = "ui/common/gundongtiao.png"})
        ->addTo(m_pNodeList);
}

void VWEggEvent::fillScoreCell(At cell, int row) {
    const MEgg::ScoreStep& step = m_event.steps[row];
    cell.child(EventCaption).text(MLanguage::getString("积分 %1%", {step.score}));
    cell.child(EventBody).onlyChild(step.state);
    cell.child(EventBody, MEgg::ScoreStep::Open, 0).pressed([index = step.index, this] {
        onMenuGain(index);
    });
    showEventAward(cell, step.award, 120);
}

void VWEggEvent::fillRankCell(At cell, int row) {
    enum { Head, Name, Level, Score };
    const MEgg::Ranked& ranked = m_event.ranking[row];
    const int look = row == 0 ? 0 : 1;
    cell.child(EventCaption).onlyChild(look).child(look, 0).text(ranked.rank);
    const At player = cell.child(EventBody);
    player.child(Head).picture(MHero::pathHeadOfId(OtherPlayers::leaderOfUID(ranked.uid)));
    player.child(Name).text(OtherPlayers::nameOfUID(ranked.uid));
    player.child(Level).text(OtherPlayers::levelOfUID(ranked.uid));
    player.child(Score).text(ranked.score);
}

void VWEggEvent::fillAwardCell(At cell, int row) {
    const auto& [first, last, award] = m_event.rankAwards[row];
    cell.child(EventCaption).text(first == last ? first : MLanguage::getString("%1%～%2%", {first, last}));
    showEventAward(cell, award, 150);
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
