/*
 * Leads a payment in diamonds through balance check, question and sending. hasDiamonds() opens the
 * top-up itself when it fails, so its callers simply stop on false. `pay` checks the balance and
 * then hands `paid` to `send`; nothing is reported, and `done` doesn't run, until `paid` is
 * called.
 */
#include "Classes/Widgets/Prices/Spending.h"

#include "Classes/Channel/Trackers.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Shop/PayMentVip/MPayMentVip.h"
#include "Classes/ViewBase/Dialogs/VWConfirmExt.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/Director.h"

void spendDiamonds(const Spending& spending, std::function<void(ForView<> paid)> send, ForView<> done) {
    // The overlay outlasts every page.
    const ForView<> paid{Director::instance().overlay(), [spending, done](Node&) {
                             // Without a place only the report is left out; `done` runs all the
                             // same.
                             if (!spending.place.empty())
                                 MVantorix::trackConsumeCoin("鑽石", bounded(spending.price), spending.place,
                                                             spending.reason);
                             done();
                         }};
    // The balance may change while the question stands.
    const auto pay = [price = spending.price, send, paid] {
        if (hasDiamonds(price)) send(paid);
    };
    // No check is needed here, as `pay` makes it.
    if (spending.question.empty()) return pay();
    // With 15 diamonds and a price of 20 the top-up comes at once, in place of the question. With
    // asksFirst the question comes, and a yes leads to the top-up through `pay`.
    if (!spending.asksFirst && !hasDiamonds(spending.price)) return;
    if (spending.showsBalance) return confirmSpending(spending.question, pay);
    ask({.body = spending.question, .soundOK = "money.mp3"}, [pay](bool agreed) {
        if (agreed) pay();
    });
}

bool hasDiamonds(Amount price) {
    // A balance equal to the price is enough.
    if (MPlayerData::gold() >= price) return true;
    MPayMentVip::askPayment();
    return false;
}

void confirmSpending(const std::string& body, std::function<void()> yes) {
    const auto dialog = VWConfirmExt::createFromCCB(
        std::move(yes), {.body = MLanguage::getString(body),
                         .cancel = MLanguage::getString("取消"),
                         .currency = "ui/common/hb_zs.png",
                         .amount = formatPrintf(MLanguage::getString("所持钻石%d"), {MPlayerData::gold()})});
    if (dialog) dialog->show();
}
