/*
 * Covers what a top-up product shows its buyer, and the way of a store receipt to the server.
 * Receipts are stored under the player's uid, which the fixture sets to 7, and are sent one at a
 * time. An answer settles the receipt that is out and lets the next go. The later tests disturb
 * this with refusals, a blocked folder and damaged files.
 */
#include "Classes/Modules/Shop/PayMentVip/MPayMentVip.h"
#include "Classes/Modules/Shop/PayMentVip/Receipts.h"
#include "Classes/Modules/Shop/PayMentVip/TopUpOffer.h"
#include "Classes/Wiring/ManagerLists.h"
#include "tests/support/Game.h"
#include "tests/support/Requests.h"

namespace {

struct TopUp : GameTest {
    TopUp() { ManagerLists::merge(JsonValue::parse(R"({"player": {"uid": "7"}})")); }
    std::string noticed;
    Requests server{noticed};
};

// word1 is shown while the first-purchase offer stands, word2 after it or where "double" is 0.
// Products of type 1 go by the card instead of earlier purchases: a running card is owned and
// fills in the days, "later 9", while one that is switched off reads like none but gets no mark.
TEST_F(TopUp, aProductsTextAndMarkFollowWhatWasBought) {
    using enum TopUpOffer::Mark;
    const struct {
        const char* row;
        TopUpOffer::Buyer buyer;
        const char* text;
        TopUpOffer::Mark mark;
        bool isOwned = false;
    } cases[] = {
        {R"({"double": "1"})", {}, "first", FirstPurchase},
        {R"({"double": "0"})", {}, "later %1%", Recommended},
        {R"({"double": "1"})", {.hasBoughtIt = true}, "later %1%", NoMark},
        {R"({"double": "1", "recommend": "1"})",
         {.hasBoughtIt = true, .hasMonthlyCard = true},
         "later %1%",
         Recommended},
        {R"({"type": "1", "double": "1"})", {.hasBoughtIt = true}, "first", Recommended},
        {R"({"type": "1"})", {.hasMonthlyCard = true, .daysLeft = 9}, "later 9", NoMark, true},
        {R"({"type": "1"})", {.hasMonthlyCard = true, .isVipSwitchedOff = true}, "first", NoMark},
    };
    for (const auto& c : cases) {
        JsonValue row = JsonValue::parse(c.row);
        row.set("word1", "first");
        row.set("word2", "later %1%");
        const TopUpOffer offer = TopUpOffer::of(row, c.buyer);
        EXPECT_EQ(std::tuple(offer.text, offer.mark, offer.isOwned), std::tuple(c.text, c.mark, c.isOwned))
            << c.row;
    }
    // A large amount has to appear in full digits, without an exponent.
    EXPECT_EQ(TopUpOffer::of(JsonValue::parse(R"({"gold": 1500000000})"), {}).name, "1500000000钻石");
}

// onApplePay() encodes what the store gives it, so "two" is kept and sent as "dHdv". Handed over
// again, "one" is already settled and "two" already waits, so the count stays at 1.
TEST_F(TopUp, aReceiptThatComesWhileAnotherIsAwaitedIsKeptAndSentNext) {
    MPayMentVip::onApplePay("one");
    MPayMentVip::onApplePay("two");
    ASSERT_EQ(server.sent.size(), 1u);
    server.answer(R"({"err_id": 0, "data": {"pay_status": true}})");
    EXPECT_EQ(Receipts::of("7"), std::vector<std::string>{"dHdv"});
    EXPECT_EQ(server.dataOf(0)[1].write(), R"(["Pay.apple_pay","dHdv"])");
    for (const char* again : {"one", "two"}) MPayMentVip::onApplePay(again);
    EXPECT_EQ(Receipts::of("7").size(), 1u) << "a store may hand one over again";
    // Only the owner of the files may read and write them.
    for (const auto& file : std::filesystem::directory_iterator(writable / "receipts"))
        EXPECT_EQ(file.status().permissions(), std::filesystem::perms(0600));
}

// Here the error outweighs the pay_status beside it: "bad" stays stored and "good" goes out at
// once. A pay_status of 1 settles a receipt just as true does.
TEST_F(TopUp, aReceiptThatTheServerRefusesIsKeptAndHoldsUpNoOther) {
    for (const char* receipt : {"bad", "good"}) Receipts::add("7", receipt);
    MPayMentVip::checkReceipts();
    server.answer(R"({"err_id": 100179, "data": {"pay_status": true}})");
    ASSERT_EQ(server.sent.size(), 1u);
    server.answer(R"({"err_id": 0, "data": {"pay_status": 1}})");
    EXPECT_EQ(Receipts::of("7"), std::vector<std::string>{"bad"});
}

TEST_F(TopUp, receiptsThatTheDiskRefusesAreSentAndStoredOnceItCan) {
    // A file under the folder's name keeps the folder from being made. Both receipts still have to
    // be sent, the second after the first is answered. Once the file is gone, asking for the
    // receipts writes the remaining one to disk.
    writable.write("receipts", "where the folder should be");
    for (const char* receipt : {"one", "two"}) MPayMentVip::onApplePay(receipt);
    server.answer(R"({"err_id": 0, "data": {"pay_status": true}})");
    EXPECT_EQ(server.dataOf(0)[1].write(), R"(["Pay.apple_pay","dHdv"])");
    std::filesystem::remove(writable / "receipts");
    EXPECT_EQ(Receipts::of("7"), std::vector<std::string>{"dHdv"});
    EXPECT_EQ(writable.count("receipts"), 1);
    log.clear();
}

TEST_F(TopUp, aDamagedReceiptCostsNoOther) {
    writable.write("receipts.json", R"([{"uid": "7", "receipt": "of an earlier client"}])");
    for (const char* receipt : {"first", "second"}) EXPECT_TRUE(Receipts::add("7", receipt));
    EXPECT_EQ(Receipts::of("7").size(), 3u);
    // The list of the earlier client is overwritten only after its receipt was counted. The number
    // stays at three, so that receipt no longer depends on the list.
    writable.write("receipts.json", "[first");
    writable.write("receipts/damaged.json", "{");
    writable.writeUnreadable("receipts/unreadable.json");
    // The first look sets the damaged files aside as .broken. The second shows that this neither
    // loses a receipt nor adds one.
    for (int look = 0; look < 2; ++look) EXPECT_EQ(Receipts::of("7").size(), 3u);
    EXPECT_EQ(writable.read("receipts.json.broken"), "[first");
    EXPECT_EQ(writable.read("receipts/damaged.json.broken"), "{") << "kept for whoever looks into it";
    EXPECT_TRUE(writable.has("receipts/unreadable.json")) << "perhaps it can be read the next time";
    log.clear();
}

}  // namespace
