/*
 * Offers a paid card, or the daily award of one that already runs. showCard() has to come first:
 * it sets the card and the callback that the buttons use, and chooses what is visible. The award
 * is claimed as a daily task through MTask, while buying leads to the page for charging. CardKinds
 * holds what differs between the cards.
 */
#include "Classes/Modules/Tasks/ExtraTask/Cards/CardOffer.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Player/PlayerData/PlayerVip.h"
#include "Classes/Modules/Shop/PayMentVip/MPayMentVip.h"
#include "Classes/Modules/Tasks/ExtraTask/MExtraTask.h"
#include "Classes/Modules/Tasks/Task/MTask.h"
#include "Classes/ViewBase/VScene.h"
#include "Classes/Widgets/Awards/ClaimRow.h"

namespace {

// Joins the three sides of a card: the daily task that gives its award, the check whether it runs,
// and the product that sells it.
struct CardKind {
    const char *name, *picture, *task;
    bool (*runs)();
    MPayMentVip::ProductType product;
};
// By CardOffer::Card.
constexpr CardKind CardKinds[] = {
    {"超值月卡", "ui/tasks/card_month.png", MTask::MonthCard, PlayerVip::isBuy_month_vip,
     MPayMentVip::MonthlyCard},
    {"尊享季卡", "ui/tasks/card_quarter.png", MTask::QuarterCard, PlayerVip::isBuy_quarter_vip,
     MPayMentVip::QuarterCard},
};

// Uses the first product of the card's type. The product's own words serve while the VIP term is
// not switched off; otherwise the text is made from price and diamonds. Without such a product it
// is empty.
std::string offerOfCard(const CardKind& card) {
    for (const JsonValue& product : MPayMentVip::get_gold_shop_products().items()) {
        if (product["type"].toInt() != card.product) continue;
        if (!GameTerms::isSwitchedOff(GameTerms::vipOfStem())) return product["word1"].asText();
        return MLanguage::getString("花费%1%元，购买%2%钻石",
                                    {product["price"].toText(), product["gold"].toAmount()});
    }
    return {};
}

}  // namespace

const ViewBindings<CardOffer> CardOffer::bindings = {
    {"m_pSpriteCard", &CardOffer::m_pSpriteCard},
    {"m_pNodeDays", &CardOffer::m_pNodeDays},
    {"m_pNodeTaken", &CardOffer::m_pNodeTaken},
    {"m_pLabelName", &CardOffer::m_pLabelName},
    {"m_pLableYuekaNum", &CardOffer::m_pLableYuekaNum},
    {"m_pDayNum", &CardOffer::m_pDayNum},
    {"m_pDesc", &CardOffer::m_pDesc},
    {"m_pMenuItemRecv", &CardOffer::m_pMenuItemRecv},
    {"m_pMenuItemPay", &CardOffer::m_pMenuItemPay},
    {"onMenuRecv", &CardOffer::onMenuRecv},
    {"onMenuPay", &CardOffer::onMenuPay},
};

void CardOffer::showCard(Card card, ForView<> claimed) {
    m_card = card;
    m_claimed = std::move(claimed);
    const CardKind& kind = CardKinds[card];
    // Together these give three states: a card that does not run shows the offer and the pay
    // button, one that runs shows the claim button, and after the claim the taken mark.
    const bool runs = kind.runs(), isTaken = MTask::statusOfDailyTask(kind.task) == Task::Claimed;
    at(m_pSpriteCard).picture(kind.picture);
    at(m_pLabelName).text(MLanguage::getString(kind.name));
    at(m_pLableYuekaNum).text(MTask::getRewardByIdNative(kind.task)["gold"].asAmount());
    // The count of days left is the month card's, so the quarter card does not show it.
    at(m_pNodeDays).visible(runs && card == Month);
    at(m_pDayNum).text(PlayerVip::remainedMonthDay());
    at(m_pDesc).visible(!runs).text(offerOfCard(kind));
    at(m_pMenuItemPay).visible(!runs);
    at(m_pMenuItemRecv).visible(runs && !isTaken);
    at(m_pNodeTaken).visible(runs && isTaken);
}

void CardOffer::onMenuRecv() {
    const char* task = CardKinds[m_card].task;
    // The gain is prepared and the callback copied before the request. The closure holds nothing
    // of this object, so it still works if the offer is gone when the answer comes.
    const auto tell = [gain = gainOf(MTask::getRewardByIdNative(task)), claimed = m_claimed](VScene&) {
        gain();
        claimed();
    };
    // Tied to the running scene instead of this piece, so the gain can be shown even if the piece
    // has been removed meanwhile.
    MTask::completeTask(task, {VScene::running(), tell});
}

void CardOffer::onMenuPay() { MExtraTask::turnToCharge(*this); }
