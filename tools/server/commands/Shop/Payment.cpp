// A purchase's road: the channel's page takes the order, the store marks it as paid and signs for that, and
// the game credits it once. Orders lie under "orders" in `kept`, by ids that begin with the buyer's uid. One
// that is sold and not yet paid waits for the client to bring the store's word.
#include "Classes/ModuleBase/ClientSettings.h"
#include "engine/core/Text.h"
#include "libs/support/Base64.h"
#include "tools/server/Commands.h"
#include "tools/server/Secrets.h"
#include "tools/server/WebPages.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/world/Deeds.h"
#include "tools/server/world/Mail.h"

namespace standin {

namespace {

constexpr const char* Products = "json/gold_shop_android.json";

// The member is the key in the player's record under which the last day stands as "expired"; days
// is what one purchase adds.
struct Card {
    const char* member;
    int days;
};
constexpr Card MonthlyCard{"month_vip", 30}, QuarterCard{"forever_vip", 90};

// Null for a product that is no card. The pointers lead to the two constants above, so callers may
// compare them by address.
const Card* cardOf(const JsonValue& product) {
    const int type = product["type"].toInt();
    return type == 1 ? &MonthlyCard : type == 3 ? &QuarterCard : nullptr;
}

// "20270131" of the game's day, so many days from now.
std::string dayIn(int days) {
    const calendar::Date date = calendar::dateOf(calendar::Daily.at().begin + days * calendar::day);
    // The fixed width lets daysLeft compare days as plain text.
    return formatPrintf("%04d%02d%02d", {date.year, date.month, date.day});
}

// Today included.
int daysLeft(const Turn& turn, const Card& card) {
    // Counts forward from today until a day lies past the last one. If today is 20270131 and the
    // last day 20270202, the result is 3; a last day in the past gives 0. Longest ends the search
    // for a day far in the future.
    constexpr int Longest = 3650;
    const std::string last = turn.state["player"][card.member]["expired"].asText();
    int days = 0;
    while (days < Longest && dayIn(days) <= last) ++days;
    return days;
}

void credit(Turn& turn, const std::string& id) {
    // Copies, so the checks for a first payment see the record as it was before this order changed
    // it.
    const JsonValue product = turn.table(Products)[id], paid = turn.state["player"]["pay"];
    const Amount gold = product["gold"].toAmount();
    const int price = product["price"].toInt();
    // Doubled the first time this product is bought; the mark set under "pay" below ends that. A
    // doubled product of 300 gold gives 600, yet guild_gp, which decides the VIP row, grows by
    // 300.
    const bool isDoubled = product["double"].toInt() == 1 && paid[id].asInt() != 1;
    turn.give("gold", isDoubled ? 2 * gold : gold);
    if (paid["money"].asInt() == 0)
        sendMail(turn, {.text = "mail_first_pay", .award = configOf(turn, "first_pay")});
    if (const Card* card = cardOf(product)) {
        // Today counts as a day, hence the 1 taken off. With no days left, 30 new ones end 29 days
        // from now; with 3 left they end 32 days from now, which makes 33 in all.
        const std::string last = dayIn(daysLeft(turn, *card) + card->days - 1);
        turn.edit({"player", card->member, "expired"}) = last;
    }
    turn.edit({"player", "pay", id}) = 1;
    turn.add({"player", "pay", "money"}, price);
    turn.add({"player", "guild_gp"}, gold);
    deeds::raise(turn, "topped_up", gold, id);
    deeds::raise(turn, "money_paid", price);
}

void creditPaidOrders(Turn& turn) {
    for (const auto& [id, order] : turn.kept["orders"].members()) {
        // The mark is set by acceptProof. Orders without it stay for a later call.
        if (!order["paid"].asBool()) continue;
        credit(turn, order["product"].asText());
        turn.kept.edit("orders").remove(id);
    }
}

void forgetAbandonedOrders(Turn& turn) {
    constexpr calendar::Time Patience = 7 * calendar::day;
    // A copy, because the loop removes entries from the orders themselves.
    const JsonValue orders = turn.kept["orders"];
    // An order goes if it is neither paid nor sold and was placed more than 7 days ago. A sold one
    // stays however old it is, since its proof may still arrive.
    for (const auto& [id, order] : orders.members())
        if (!order["paid"].asBool() && !order["sold"].asBool() &&
            Turn::timeOf(order["placed"]) + Patience < Turn::now())
            turn.kept.edit("orders").remove(id);
}

// --- The store's word

std::string buyerOf(const std::string& orderId) { return orderId.substr(0, orderId.find('-')); }

// The signature covers the order and the product together, under a key of this player's own, so a
// proof for one product does not fit another.
JsonValue proofOf(const Turn& turn, const std::string& orderId, const std::string& productId) {
    const std::string sign = secrets::signatureOf(turn.kept["store_key"].asText(), orderId + '/' + productId);
    return JsonValue::object({{"orderId", orderId}, {"productId", productId}, {"sign", sign}});
}

// False for a proof that the store has not given to this player. A true one of an order that is gone has been
// credited before.
bool acceptProof(Turn& turn, const JsonValue& proof) {
    const std::string id = proof["orderId"].asText();
    // The proof is worked out anew from the ids that it names, and the signatures are compared.
    // Before the player's first order there is no store_key, and no proof is accepted.
    const JsonValue genuine = proofOf(turn, id, proof["productId"].asText());
    if (!turn.kept.has("store_key") || !secrets::areSame(proof["sign"].asText(), genuine["sign"].asText()))
        return false;
    // This just marks the order. The gold comes when creditPaidOrders runs.
    if (turn.kept["orders"].has(id)) turn.kept.edit("orders").edit(id).set("paid", true);
    return true;
}

// --- Pages

bool mayOrder(const Turn& turn, const std::string& productId) {
    const JsonValue& product = turn.table(Products)[productId];
    // Anything but the monthly card may be ordered if the table has it. The monthly card is
    // refused while it still runs, and also while a paid order for it waits to be credited; an
    // unpaid order does not stand in the way.
    if (cardOf(product) != &MonthlyCard) return product.isObject();
    for (const auto& [id, order] : turn.kept["orders"].members())
        if (order["paid"].asBool() && order["product"].textView() == productId) return false;
    return daysLeft(turn, MonthlyCard) == 0;
}

void takeOrder(Visit& visit) {
    const std::string productId = visit.fields["prodid"].asText();
    // Stays the answer unless the order is placed below, so the early return needs no reply of its
    // own.
    JsonValue reply = JsonValue::object({{"error", 1}});
    visit.play(visit.fields["uid"].asText(), [&](Turn& turn) {
        if (!mayOrder(turn, productId) || visit.fields["prodnum"].textView() != "1") return;
        // buyerOf cuts the id at its first dash to find the player again, so a uid must not
        // contain one.
        const std::string id = turn.uid() + '-' + secrets::fresh();
        // Made once and then kept, because proofs already given out would fail under another key.
        if (!turn.kept.has("store_key")) turn.kept.set("store_key", secrets::fresh());
        turn.kept.edit("orders").set(id,
                                     JsonValue::object({{"product", productId}, {"placed", Turn::now()}}));
        reply = JsonValue::object({{"error", 0}, {"data", id}});
        // With this flag in kept, the reply also names the page where takeNotification waits for
        // the store's proof.
        if (!turn.kept["notify_self"].asBool()) return;
        reply.set("notifySelf", "TRUE");
        reply.set("notifyUrl", visit.fields["orderurl"].asText() + "channel/notify.html");
    });
    visit.answer(reply);
}

void takePayment(Visit& visit) {
    const std::string id = visit.fields["orderId"].asText();
    visit.play(buyerOf(id), [&](Turn& turn) {
        turn.require(turn.kept["orders"].has(id), "订单不存在");
        // The product is taken from the stored order, not from the fields of the visit.
        const JsonValue proof = proofOf(turn, id, turn.kept["orders"][id]["product"].asText());
        turn.kept.edit("orders").edit(id).set("sold", true);
        // With the field "quiet" the order stays sold but unpaid until its proof comes back
        // through takeReceipt or takeNotification. The visitor gets the proof in either case.
        if (!visit.fields.has("quiet")) acceptProof(turn, proof);
        visit.answer(proof);
    });
}

void takeNotification(Visit& visit) {
    const JsonValue proof = JsonValue::parse(visit.fields["data"].asText());
    visit.play(buyerOf(proof["orderId"].asText()),
               [&](Turn& turn) { turn.require(acceptProof(turn, proof), "签名错误"); });
}

// --- Commands

void takeReceipt(Turn& turn) {
    // Tells whether the proof holds and credits nothing itself; that is left to creditPaidOrders.
    turn.tell("pay_status", acceptProof(turn, JsonValue::parse(base64_decode(turn.text(1)))));
}

void giveVipGift(Turn& turn) {
    const int level = turn.argument(1).toInt();
    // A player at VIP level 3 may take the gifts of levels 1 to 3, each once. The level is marked
    // as taken before its gift is given.
    turn.require(level >= 1 && level <= vipOf(turn)["vip_lv"].toInt(), "您的vip等级不足");
    turn.require(!turn.state["player"]["vip"].has(std::to_string(level)), "奖励已经领取过了");
    turn.edit({"player", "vip", std::to_string(level)}) = 1;
    turn.give(turn.table("json/vip.json")[level]["gift"]);
}

const Commands commands = {
    {"pay.get_user_order", creditPaidOrders},
    {"Pay.apple_pay", takeReceipt},
    {"player.get_vip_award", giveVipGift},
};

const Routine routines[] = {
    {Routine::BeforeCommand,
     [](Turn& turn) {
         // Runs before the command itself, so the whole state that it tells already includes what
         // was credited.
         if (turn.text(0) == "Player.user_init") creditPaidOrders(turn);
     }},
    {Routine::NewDay, forgetAbandonedOrders},
};

const WebPages pages = {
    {"channel/payment.html", takeOrder},
    {"channel/store/pay", takePayment},
    {"channel/notify.html", takeNotification},
};

const WebAddress address{
    [](ClientSettings& settings, const std::string& url) { settings.channelUrl = url + "channel/"; }};

}  // namespace

}  // namespace standin
