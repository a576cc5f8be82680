/*
 * Fills a page with combination skills under three tabs and marks the rows that a lineup has
 * earned. The first entry builds m_lists from the team in the scene's parameter; the opening tab,
 * the tables and the lesson read that one member, so it has to be set before them. A tab press
 * goes to showTab, which makes that tab's table on demand, and the table calls back for its row
 * count and for the contents of its cells. Whether the page was pushed onto another scene decides
 * both its dressing and its way out.
 */
#include "Classes/Modules/Heroes/Formation/VFormationCombination.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Competition/TrialArena/MTrialArena.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "Classes/Widgets/Heroes/VWCharacter.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"

namespace {

// These select the parts of a formation_combination_cell, so their order has to agree with that
// layout.
enum CombinationTag { RowCareers, RowHeads, RowName, RowDescription, RowGround };

// The skills are the same whatever the team; only the two lists taken from the lineup change their
// source. NoTeam goes the second way too.
CombinationLists listsOf(int team) {
    if (team == MFormation::TrialTeam)
        return {MSkill::combinations(), MTrialArena::combinationHeroOfFormation(),
                MTrialArena::combinationCareerOfFormation()};
    return {MSkill::combinations(), MFormation::combinationHeroOfFormation(team),
            MFormation::combinationCareerOfFormation(team)};
}

// Careers may be fewer than the places: with two of them, index 2 is past the end and shows the
// icon and the word for "any" instead of reading outside the vector.
void showCareer(At place, const std::vector<int>& careers, std::size_t index) {
    constexpr float IconWidth = 80;
    const bool isAnyOne = index >= careers.size();
    showFitted(place.child(0), isAnyOne ? "ui/common/wzhy.png" : HeroTypes::iconOfCareer(careers[index]),
               IconWidth);
    place.child(1).text(isAnyOne ? MLanguage::getString("任意") : HeroTypes::nameOfCareer(careers[index]));
}

}  // namespace

const ViewBindings<VFormationCombination> VFormationCombination::bindings = {
    {"m_pSpriteBg", &VFormationCombination::m_pSpriteBg},
    {"m_pLabelTitle", &VFormationCombination::m_pLabelTitle},
    {"m_pNodeTab", &VFormationCombination::m_pNodeTab},
    {"m_pNodeTable", &VFormationCombination::m_pNodeTable},
    {"m_pWMenu", &VFormationCombination::m_pWMenu},
    {"onMenuBack", &VFormationCombination::onMenuBack, PressSound{"higher.mp3"}},
};

// Later entries return early and so keep the open tab and the tables already made.
void VFormationCombination::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry()) return;
    if (!isPushed()) {
        at(m_pSpriteBg).picture("ui/bg/bg_zhj.png");
        at(m_pLabelTitle).text(MLanguage::getString("组合技图鉴"));
    }
    m_lists = listsOf(value().isInt() ? value().asInt() : MFormation::NoTeam);
    // earnedTab can be NoTab. The maximum never lies below OfCareers, which matters because it
    // serves as an index into m_tables.
    const int first = std::max(m_lists.earnedTab, CombinationLists::OfCareers);
    m_pNodeTab->addChild(Tabs::create({.names = {"职业组合", "双人组合", "三人组合"},
                                       .step = {0, -84},
                                       .current = first,
                                       .chosen = [this](int tab) { showTab(tab); }}));
    showTab(first);
    // This has to follow showTab: the lesson reaches into the table of earnedTab, which has only
    // just been made.
    if (MTutorial::step() == MTutorial::CombinationStep) teach();
}

void VFormationCombination::showTab(int tab) {
    if (!m_tables[tab]) m_tables[tab] = makeTable(tab);
    // Tables of tabs not yet opened are still null and are skipped. The others are stopped, so
    // that none goes on scrolling while hidden.
    for (const Ref<UITable>& table : m_tables) {
        if (!table) continue;
        table->stopScrolling();
        table->setVisible(table == m_tables[tab]);
    }
}

Ref<UITable> VFormationCombination::makeTable(int tab) {
    // The callbacks hold the tab's number and read m_lists at each call, so the table keeps no
    // rows of its own. At 150 to a cell, a height of 600 shows four rows.
    const Ref<UITable> table =
        UITable::create({.size = {1030, 600},
                         .cell = {1030, 150},
                         .count = [this, tab] { return m_lists.tabs[tab].size(); },
                         .file = "formation_combination_cell",
                         .fill = [this, tab](At cell, int row) { fill(cell, tab, row); },
                         .style = 1,
                         .bar = "ui/common/tdt.png"});
    table->addTo(m_pNodeTable);
    return table;
}

// Colours and visibility are set for either outcome, so a cell that held an earned row before
// keeps nothing of it.
void VFormationCombination::fill(At cell, int tab, int row) const {
    const auto& [skill, careers, heroes] = m_lists.tabs[tab][row];
    const bool isEarned = m_lists.isEarned(tab, row), isOfCareers = tab == CombinationLists::OfCareers;
    cell.child(RowGround).onlyChild(isEarned);
    cell.child(RowName).text(MSkill::nameOfId(skill)).color(isEarned ? Color{255, 214, 120} : Color{});
    fitText(cell.child(RowDescription), MSkill::skillDescOfvalue({}, skill, 1, true, false), 22);
    cell.child(RowDescription).color(isEarned ? Color{} : Color{168, 192, 232});
    cell.child(RowCareers).visible(isOfCareers);
    cell.child(RowHeads).visible(!isOfCareers);
    // Rows of the other two tabs show heads and are done here; the careers' children stay hidden
    // and needn't be filled.
    if (!isOfCareers) return showCombinationHeads(cell.child(RowHeads), heroes, true);
    for (std::size_t place = 0; place < Combinations::Places; ++place)
        showCareer(cell.child(RowCareers, place), careers, place);
}

void VFormationCombination::teach() {
    // With something earned, the first row of that tab is lit along with the city button;
    // otherwise there is no table to ask and the button is lit alone.
    const bool hasEarned = m_lists.earnedTab != CombinationLists::NoTab;
    m_guide.start({{.lit = m_pWMenu->cityButton(),
                    .clickable = true,
                    .light = GuideStep::Round,
                    .pointer = GuideStep::Right,
                    .seat = 1,
                    .delay = 0.5,  // The rows have come to rest.
                    .speech = guideSays("yd_sz_10", {.text = VWTutorialNPC::POS_TEXT_RIGHT}),
                    .alsoLit = hasEarned ? m_tables[m_lists.earnedTab]->contentAt(0).child(RowGround).node()
                                         : nullptr}});
}

// A pushed page has a scene beneath it to return to; one opened by itself has none and goes home.
void VFormationCombination::onMenuBack() { isPushed() ? fadeAndPop() : goHome("house"); }
