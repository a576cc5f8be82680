/*
 * Follows up what a store reports and lists the products for sale. onApplePay stores a receipt,
 * checkReceipts picks the next one not yet sent, and finishApplyPayment sends it and, once
 * answered, calls checkReceipts again. The chain has one request under way at a time;
 * awaitedReceipt marks it, and sentReceipts remembers what has been tried. Both belong to
 * m_player, which a logout resets. A payment that counts ends in updateUserData, which fetches the
 * player's orders.
 */
#include "Classes/Modules/Shop/PayMentVip/MPayMentVip.h"

#include <algorithm>

#include "Classes/Channel/Trackers.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Shop/PayMentVip/Receipts.h"
#include "Classes/ViewBase/Busy.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/Director.h"
#include "engine/core/Text.h"
#include "libs/support/Base64.h"

MPayMentVip* MPayMentVip::instance() { return Session::manager<MPayMentVip>(); }

JsonValue MPayMentVip::get_gold_shop_products() {
    std::vector<JsonValue> products;
    for (const auto& [id, product] : get_gold_shop_value().members()) products.push_back(product);
    // Products with an equal "sort" stay in the order in which the table lists them.
    std::ranges::stable_sort(products, {}, [](const JsonValue& product) { return product["sort"].toInt(); });
    return JsonValue::listOf(products);
}

void MPayMentVip::updateUserData(ForView<> done) {
    // A store may report between two sessions; the next login credits that payment.
    if (!MPlayerData::UID().empty()) MNetwork::requestFor(done, {"pay.get_user_order"});
}

void MPayMentVip::getVipReward(int level, ForView<> done) {
    MNetwork::requestFor(done, {"player.get_vip_award", std::to_string(level)});
}

void MPayMentVip::askPayment() {
    confirm("钻石不足，是否去充值?", [] { instance()->showView(); });
}

// --- After the store

void MPayMentVip::pushOrdInfo(const std::string& orderId, const std::string& productId) {
    // The table gives the price as text, while both trackers are handed a number.
    const int gold = goldOfId(productId), price = leadingInt(getPriceByItemId(productId));
    MVantorix::trackPayMent(orderId, productId, price, gold, "Google Play", "JPY");
    MAdjust::trackPayMentEvent(gold, price);
}

void MPayMentVip::back_to_resumeGame() {
    Director::instance().restartLoop();
    Loading::show(false, true);
}

void MPayMentVip::onPaymentFinished(const JsonValue& result) {
    // NoSuchProduct counts on from PaidQuietly and is 3. Other numbers, such as 1, show no
    // message.
    enum { Paid = 0, PaidQuietly = 2, NoSuchProduct };
    back_to_resumeGame();
    // A missing or non-integer result becomes -1, so that it cannot be taken for Paid, which is 0.
    const int outcome = result["result"].isInt() ? result["result"].asInt() : -1;
    if (outcome == Paid || outcome == PaidQuietly) updateUserData();
    if (outcome == Paid) toast("充值已完成");
    if (outcome == NoSuchProduct) toast("商品不存在");
}

void MPayMentVip::onApplePay(const std::string& receipt) {
    const std::string encoded = base64_encode(receipt);
    if (instance()->m_player.sentReceipts.contains(encoded)) return;  // A store may hand one over again.
    // Stored before it is sent, so that a receipt whose answer does not arrive can still be found
    // for another try.
    Receipts::add(MPlayerData::UID(), encoded);
    checkReceipts();
}

void MPayMentVip::checkReceipts() {
    const Player& player = instance()->m_player;
    // The answer to the request under way calls this method again, so the remaining receipts get
    // their turn then.
    if (!player.awaitedReceipt.empty()) return;
    // Skipping those already sent keeps the chain finite. With A and B stored and A refused, A
    // stays stored but is passed over, and B goes next.
    for (const std::string& receipt : Receipts::of(MPlayerData::UID()))
        if (!player.sentReceipts.contains(receipt)) return finishApplyPayment(receipt);
}

void MPayMentVip::finishApplyPayment(const std::string& receipt) {
    Player& player = instance()->m_player;
    // Marks the receipt as both awaited and sent before the request starts, so that a call of
    // checkReceipts in the meantime does not send it twice.
    player.sentReceipts.insert(player.awaitedReceipt = receipt);
    // Also after a refusal: one that the server never takes must not hold up the others for good.
    const auto answered = [&player, receipt](const JsonValue& reply) {
        // Some say 1 for true. Any other number may be an error, and a receipt that was removed is lost.
        const JsonValue& status = reply["data"]["pay_status"];
        const bool isConfirmed = reply["err_id"].asInt() == 0 && (status.asBool() || status == JsonValue(1));
        if (isConfirmed) Receipts::remove(MPlayerData::UID(), receipt);
        // Must come before checkReceipts, which returns at once while a receipt is awaited.
        player.awaitedReceipt.clear();
        checkReceipts();
        if (!isConfirmed) return;
        toast("充值已完成");
        updateUserData();
    };
    const auto ended = [&player, receipt] {
        // The answer may already have started the next receipt, and that mark must stay. So the
        // mark is cleared only if it is still this receipt's.
        if (player.awaitedReceipt == receipt) player.awaitedReceipt.clear();
    };
    MNetwork::request({"Pay.apple_pay", receipt}, {.answered = answered, .failed = answered, .ended = ended});
}
