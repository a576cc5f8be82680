/*
 * Shows the boss of one board, with its health, the cost of a fight and the extra award still to
 * be had, and leads into that fight. The board comes from the page's "chess_id" through board(),
 * and what is shown of it is read from MChess. Title, portrait and health are set on the first
 * entry, while cost and extra award are renewed every second.
 */
#include "Classes/Modules/Adventure/Chess/VChessBoss.h"

#include "Classes/Battle/BattleKind.h"
#include "Classes/Modules/Adventure/Chess/MChess.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"
#include "Classes/Modules/Social/Friend/MFriend.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Pieces/VWButton.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Adventure/BossMeters.h"
#include "Classes/Widgets/Adventure/VWAwardList.h"
#include "Classes/Widgets/Monsters/BossPortrait.h"

const ViewBindings<VChessBoss> VChessBoss::bindings = {
    {"m_pBoss", &VChessBoss::m_pBoss},
    {"m_pWChessBossHP", &VChessBoss::m_pWChessBossHP},
    {"m_pNodeExtraAward", &VChessBoss::m_pNodeExtraAward},
    {"m_pLabelTitle", &VChessBoss::m_pLabelTitle},
    {"m_pLabelCost", &VChessBoss::m_pLabelCost},
    {"m_pMenuItemStart", &VChessBoss::m_pMenuItemStart},
    {"onMenuStart", &VChessBoss::onMenuStart, PressSound{"enter.mp3"}},
    {"onMenuAward", &VChessBoss::onMenuAward},
    {"onMenuBack", &VChessBoss::onMenuBack, PressSound{"higher.mp3"}},
};

VChessBoss::VChessBoss() = default;
VChessBoss::~VChessBoss() = default;

void VChessBoss::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry()) return;
    at(m_pLabelTitle).text(MChess::nameOfChess(board()));
    m_pBoss->setBoss(MChess::bossOfChess(board()));
    m_pWChessBossHP->show(MChess::hpOfBoss(board()), MChess::hpMaxOfBoss(board()));
    VWButton::layOn(m_pMenuItemStart, "kszd");
    // The player's SP and the time that has passed both change while the page is open, so the
    // shortage mark and the extra award can't be set just once.
    everySecond(*this, [this] {
        const int cost = MChess::SPCostOfBoss(board());
        showShortage(at(m_pLabelCost).text(cost), PlayerPoints::SP() < cost);
        m_pNodeExtraAward->show(MChess::awardOfExtra(board()), Element::Light);
    });
}

void VChessBoss::onMenuStart() {
    // With a cost of 30, 29 SP leads to the offer of more and 30 goes on to the choice of an
    // assistant, which is given the kind of battle and the board.
    if (PlayerPoints::SP() < MChess::SPCostOfBoss(board())) return MBag::offerMore(Pool::SP);
    MFriend::getAssistants({&MChess::BossFight, JsonValue::object({{"chess_id", board()}})});
}

void VChessBoss::onMenuAward() {
    VWAwardList::showOver(this, "通关奖励", {{"", Element::elementsOfData(MChess::awardsOfBoss(board()))}});
}

void VChessBoss::onMenuBack() {
    // The board's id changes its key here: this page got it as "chess_id", but the list of boards
    // looks for "chess".
    leaveBy([this] { MChess::instance()->showView(JsonValue::object({{"chess", board()}}), nullptr); });
}
