/*
 * Lists what a beaten boss left and, if a hero is among it, offers the reveal first. The dialog
 * has two states: with the hero's panel, or with that hidden and the list moved to the origin. The
 * reveal is pushed as a scene on top, and coming back from it enters this dialog again, which
 * brings the second state.
 */
#include "Classes/Battle/Results/DriftDefeatWinDialog.h"

#include "Classes/Battle/Results/Outcome.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Reveal/HeroShow.h"

namespace {

void showDriftPrize(At row, const Element& prize) {
    // Goes first, so that the texts below have the last word on child 2.
    showAward(row, prize);
    // The icon shortens large figures.
    if (prize.type == Element::Coin || prize.type == Element::Exp)
        row.child(2).text(formatText("%1% : %2%", {prize.name(), prize.count}));
    if (prize.type != Element::Card) return;
    row.child(2).text(MLanguage::getString("武将职业：") + HeroTypes::careerNameOfId(prize.id) + '\n' +
                      MLanguage::getString("武将类型：") + HeroTypes::natureNameOfId(prize.id));
}

}  // namespace

void DriftDefeatWinDialog::onEnter() {
    VWidget::onEnter();
    // m_prizes is only ever appended to, so a second call would list each prize twice.
    if (isFirstEntry()) listPrizes();
    // The hero is revealed once.
    if (isFirstEntry() && !Outcome(value()).award()["card"].empty()) return;
    m_HeroInfoNode->setVisible(false);
    m_DriftNode->setPosition(0, 0);
}

void DriftDefeatWinDialog::listPrizes() {
    const std::vector<Element> all = Element::elementsOfData(Outcome(value()).award());
    // One pass for each type sorts the list and drops types not named here. An award of coins, an
    // item and a hero is listed as item, hero, coins.
    for (const int type : {Element::Item, Element::Card, Element::Coin, Element::Money, Element::Exp})
        std::ranges::copy_if(all, std::back_inserter(m_prizes),
                             [=](const Element& prize) { return prize.type == type; });
    UITable::create({.size = m_pNodeList->size(),
                     .cell = {600, 142},
                     .count = [this] { return m_prizes.size(); },
                     .file = "prize_row",
                     .fill = [this](At row, int i) { showDriftPrize(row, m_prizes[i]); },
                     .bar = "ui/common/gundongtiao.png"})
        ->addTo(m_pNodeList);
}

void DriftDefeatWinDialog::showHeroCard() {
    HeroShow::createCard(Outcome(value()).award()["card"], HeroShow::Source::Drift)->pushScene();
}

void DriftDefeatWinDialog::onMenuGoOn() { Outcome(value()).leave(); }

const ViewBindings<DriftDefeatWinDialog> DriftDefeatWinDialog::bindings = {
    {"m_HeroInfoNode", &DriftDefeatWinDialog::m_HeroInfoNode},
    {"m_DriftNode", &DriftDefeatWinDialog::m_DriftNode},
    {"m_pNodeList", &DriftDefeatWinDialog::m_pNodeList},
    {"showHeroCard", &DriftDefeatWinDialog::showHeroCard},
    {"onMenuGoOn", &DriftDefeatWinDialog::onMenuGoOn},
};
