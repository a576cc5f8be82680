/*
 * Turns the rows of the product table into the offers a buyer sees, with name, price, text and
 * mark. onOffer gathers what is known about the buyer, walks the sorted products and passes each
 * row to of(), which decides from the row and the buyer alone.
 */
#include "Classes/Modules/Shop/PayMentVip/TopUpOffer.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Player/PlayerData/PlayerVip.h"
#include "Classes/Modules/Shop/PayMentVip/MPayMentVip.h"

namespace {
using enum MPayMentVip::ProductType;
}

TopUpOffer TopUpOffer::of(const JsonValue& row, const Buyer& buyer) {
    const int type = row["type"].toInt();
    // Two wordings of the row; the branches below decide which one shows.
    const std::string first = row["word1"].asText(), later = row["word2"].asText();
    TopUpOffer product{.id = row["id"].toText(),
                       .name = type == MonthlyCard ? MLanguage::getString("月卡")
                               : type == QuarterCard
                                   ? MLanguage::getString("季卡")
                                   : MLanguage::getString("%1%钻石", {row["gold"].toAmount()}),
                       .price = "¥ " + row["price"].toText(),
                       .picture = "ui/arena/" + row["icon"].asText()};
    if (type == MonthlyCard) {
        // With the switch on, a card that was bought does not count as owned and shows the first
        // wording. The mark ignores the switch and goes by the purchase alone.
        product.isOwned = buyer.hasMonthlyCard && !buyer.isVipSwitchedOff;
        product.text = product.isOwned ? MLanguage::getString(later, {buyer.daysLeft}) : first;
        product.mark = buyer.hasMonthlyCard ? NoMark : Recommended;
    } else if (buyer.hasBoughtIt) {
        // Quarter cards and diamonds share this branch and the next. After a purchase the row's
        // own "recommend" decides on the mark.
        product.text = later;
        product.mark = row["recommend"].toInt() == 1 ? Recommended : NoMark;
    } else {
        // Before a purchase, "double" equal to 1 brings the first wording and the FirstPurchase
        // mark; otherwise the later wording goes with Recommended.
        const bool hasBonus = row["double"].toInt() == 1;
        product.text = hasBonus ? first : later;
        product.mark = hasBonus ? FirstPurchase : Recommended;
    }
    return product;
}

std::vector<TopUpOffer> TopUpOffer::onOffer() {
    Buyer buyer{.hasMonthlyCard = PlayerVip::isBuy_month_vip(),
                .daysLeft = PlayerVip::remainedMonthDay(),
                .isVipSwitchedOff = GameTerms::isSwitchedOff(GameTerms::vipOfStem())};
    std::vector<TopUpOffer> products;
    for (const JsonValue& row : MPayMentVip::get_gold_shop_products().items()) {
        // A quarter card that is already held is left out of the list, while a monthly card stays
        // and shows the days left.
        if (row["type"].toInt() == QuarterCard && PlayerVip::isBuy_quarter_vip()) continue;
        // The one buyer serves for all rows, so this has to be set anew before of() is called.
        buyer.hasBoughtIt = PlayerVip::isCZOnce(row["id"].toText());
        products.push_back(of(row, buyer));
    }
    return products;
}
