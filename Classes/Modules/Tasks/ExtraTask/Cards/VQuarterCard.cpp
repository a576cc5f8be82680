/*
 * Shows one offer under two tabs and keeps the chosen card in a player setting, not in a member. A
 * tap on a tab and a claim both write that setting first and then call showChosenCard, which reads
 * it back and redraws tabs, offer and dots.
 */
#include "Classes/Modules/Tasks/ExtraTask/Cards/VQuarterCard.h"

#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/Modules/Tasks/Task/MTask.h"
#include "Classes/ViewBase/Pieces/RedDot.h"

namespace {

constexpr const char* CardSetting = "moon_card_quarter";

// Stored as the enum value plus one: Month (0) becomes 1 and Quarter (1) becomes 2. The reader
// compares with 1 and also defaults to 1, so a player without the setting starts on the monthly
// card.
void chooseCard(int card) { PlayerSettings::setIntegerForKey(CardSetting, card + 1); }

}  // namespace

const ViewBindings<VQuarterCard> VQuarterCard::bindings = {
    {"m_pNodeTabs", &VQuarterCard::m_pNodeTabs},
    {"m_pNodeCard", &VQuarterCard::m_pNodeCard},
};

void VQuarterCard::onLoaded() {
    m_tabs = Tabs::create({.names = {"月卡", "季卡"}, .chosen = [this](int card) {
                               chooseCard(card);
                               showChosenCard();
                           }});
    m_pNodeTabs->addChild(m_tabs);
    m_offer = CardOffer::create();
    m_pNodeCard->addChild(m_offer);
    showChosenCard();
    followModel([this] { showChosenCard(); });
}

void VQuarterCard::showChosenCard() {
    const bool isMonth = PlayerSettings::getIntegerForKey(CardSetting, 1) == 1;
    const CardOffer::Card card = isMonth ? CardOffer::Month : CardOffer::Quarter;
    m_tabs->select(card);
    // The callback turns away from the card drawn here: after a claim on Month it stores 2 and
    // redraws with Quarter.
    m_offer->showCard(card, {this, [isMonth](VQuarterCard& page) {
                                 chooseCard(isMonth ? CardOffer::Quarter : CardOffer::Month);
                                 page.showChosenCard();
                             }});
    showDot(m_tabs->buttonAt(CardOffer::Month),
            MTask::statusOfDailyTask(MTask::MonthCard) == Task::Claimable);
    showDot(m_tabs->buttonAt(CardOffer::Quarter),
            MTask::statusOfDailyTask(MTask::QuarterCard) == Task::Claimable);
}
