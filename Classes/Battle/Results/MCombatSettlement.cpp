/*
 * Closes a battle with the leader's pose, the stars and a table of the loot. The first entry
 * builds it all, and the loot part is left out unless the battle was won. The offer of friendship
 * waits for onEnterFinished, and the way out goes through Outcome::leaveAfterLoot.
 */
#include "Classes/Battle/Results/MCombatSettlement.h"

#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Results/ResultPage.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Social/Friend/MFriend.h"
#include "Classes/Modules/Town/Notification/MNotification.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Heroes/HeroPoses.h"
#include "engine/time/Actions.h"

void MCombatSettlement::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry()) return;
    ResultPage::showBattlefield(m_pSpriteGround, Outcome(value()));
    if (const std::string leader = MFormation::leader(); !leader.empty())
        HeroPoses::show(m_Luoli, MHero::idOfKey(leader),
                        Outcome(value()).isWon() ? HeroPoses::Cheering : HeroPoses::Wondering);
    if (Outcome(value()).isWon()) showTotalItems();
}

void MCombatSettlement::onEnterFinished() {
    VScene::onEnterFinished();
    BattleManager& battle = theBattle();
    MFriend::offerFriendship(battle.getBattleFriendValue());
    // There is no check for a first entry here, so the value is cleared once it was offered.
    // Otherwise coming back to this page would offer the same again.
    battle.setBattleFriendValueNull();
}

void MCombatSettlement::showTotalItems() {
    const Outcome won(value());
    // One or two stars are cut down to that many children; with three the node stays whole.
    if (const int stars = won.stars(); stars == 1 || stars == 2) at(m_Star).firstChildren(stars);
    m_items = won.loot();
    at(m_pNodeEmpty).visible(m_items.empty());
    // At most four sounds, however many items there are, at 0.3, 0.41, 0.52 and 0.63.
    for (std::size_t i = 0; i < std::min<std::size_t>(m_items.size(), 4); ++i)
        MSound::playSound("pick.mp3", 0.3 + 0.11 * i);
    listItems();
    m_MailMenu->run(
        act::forever(act::sequence({act::scaleTo(1, 1.2f), act::wait(0.4), act::scaleTo(0.75, 1)})));
}

// A few stand in the middle, and need no second row.
void MCombatSettlement::listItems() {
    constexpr float Cell = 130;
    constexpr int Columns = 4;
    const int count = static_cast<int>(m_items.size());
    // At least one column, so that an empty list still gives the table a width. Two items make two
    // columns and a width of 260, nine make four columns and 520.
    const int columns = std::clamp(count, 1, Columns);
    const float width = Cell * static_cast<float>(columns);
    // Comes before the table is made, which takes its height from m_Item_Table.
    if (count > 0 && count <= Columns) fitDialog(m_Item_Table, Cell);
    const Ref<UITable> table = UITable::create(
        {.size = {width, m_Item_Table->size().height},
         .cell = {Cell, Cell},
         .columns = columns,
         .count = [count] { return count; },
         .file = "count_back_cell",
         .fill = [this](At cell, int i) { cell.child(0).as<VWElement>()->setElement(m_items[i]); },
         .bar = "ui/common/gundongtiao.png"});
    table->addTo(m_Item_Table);
    // Centres the narrower table: 260 in a node of 600 starts at 170.
    table->setPosition((m_Item_Table->size().width - width) / 2, 0);
}

void MCombatSettlement::onNext() { Outcome(value()).leaveAfterLoot(); }

void MCombatSettlement::enterMail() {
    MNotification::instance()->showView(JsonValue::object({{"box", false}}), this);
    // Hides the parent, a moment after the mail was opened; the pulse runs on m_MailMenu itself.
    m_MailMenu->parent()->run(act::sequence({act::wait(0.15), act::hide()}));
}

const ViewBindings<MCombatSettlement> MCombatSettlement::bindings = {
    {"m_pSpriteGround", &MCombatSettlement::m_pSpriteGround},
    {"m_Luoli", &MCombatSettlement::m_Luoli},
    {"m_Star", &MCombatSettlement::m_Star},
    {"m_pNodeEmpty", &MCombatSettlement::m_pNodeEmpty},
    {"m_Item_Table", &MCombatSettlement::m_Item_Table},
    {"m_MailMenu", &MCombatSettlement::m_MailMenu},
    {"onNext", &MCombatSettlement::onNext},
    {"enterMail", &MCombatSettlement::enterMail},
};
