/*
 * Checks small helpers that many views share: cleaning foreign text for rich text, shortening
 * numbers, asking before something is spent or wasted, timers and the shop's goods. The two text
 * tests need no fixture. The others run on a page with a clock taken over, and their callbacks add
 * words to the log, so what happened and in which order can be compared as one string.
 */
#include "Classes/ModuleBase/Texts/Figures.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Shop/Store/MStore.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/Widgets/Awards/Overflow.h"
#include "Classes/Widgets/Prices/Spending.h"
#include "engine/Layer.h"
#include "engine/core/Clock.h"
#include "engine/text/Label.h"
#include "libs/richtext/AsWritten.h"
#include "libs/richtext/RichText.h"
#include "tests/support/Game.h"
#include "tests/support/Requests.h"

namespace {

struct SharedPieces : GameTest {
    SharedPieces() {
        Clock::takeOver(1'700'000'000.5);
        director.run(page);
    }
    // Gives the clock back even when an ASSERT has ended the test early.
    ~SharedPieces() override { Clock::giveBack(); }

    // Takes the player's fields as JSON text and wraps them in the outer object that updateData()
    // expects.
    void have(const std::string& player) {
        MPlayerData::instance()->updateData(JsonValue::parse(R"({"player": )" + player + "}"));
    }
    // Waits for the question, presses the button and waits for the dialog to go. A failed ASSERT
    // leaves just this helper, and the test goes on after it.
    void answer(const char* button) {
        pass(0.4);
        ASSERT_TRUE(seen(button));
        tap(seen(button));
        pass(0.5);
    }
    // A callback tied to the page that notes that it ran by adding its word to the log.
    ForView<> noting(const char* word) {
        return {page.get(), [this, word](Node&) { log += word; }};
    }

    Ref<Node> page = make<Layer>();
};

// Words as they read, with the tag of each piece that has one.
std::string reading(const std::string& markup) {
    // "</Redb>c" reads "[Red b]c", so a tag that was taken as markup can be told from one left as
    // plain text.
    std::string read;
    for (const RichText::Segment& piece : RichText::textAnalysis(markup))
        read += piece.tag.empty() ? piece.text : '[' + piece.tag + ' ' + piece.text + ']';
    return read;
}

// After asWritten() a name reads back letter for letter without a tag of its own. It must neither
// disturb markup that follows it nor break out of a colour put round it.
TEST(AStrangersText, isNeverMarkup) {
    for (const std::string name : {"</Imgui/kit/star.png>", "a>b", "</", "http://a/b.png", "<</Red/Imgx>"}) {
        EXPECT_EQ(reading(asWritten(name) + "</Gre胜>"), name + "[Gre 胜]");
        EXPECT_EQ(reading(RichText::colored("Yel", asWritten(name)) + '!'), "[Yel " + name + "]!");
    }
}

// Colour tags still work, while pictures and other tags stay visible as text. Line breaks and
// control characters each become a space, so \r\n gives two. Colour tags without numbers or
// without an end stay as written.
TEST(AStrangersText, mayKeepItsColours) {
    const std::pair<const char*, const char*> cases[] = {
        {"a</Redb>c</Chr>", "a[Red b]c</Chr>"},
        {"a\nb\r\n</Redc\x01>", "a b  [Red c ]"},
        {"</Rgb255  0  0x>", "[Col x]"},
        {"</Sca999Imgui/a.png></Gre好>", "</Sca999Imgui/a.png>[Gre 好]"},
        {"</Red</Imga.png>", "[Red </Imga.png]"},
        {"</Rgb>", "</Rgb>"},
        {"</Redcut", "</Redcut"},
        {"</", "</"},
    };
    // The added mark shows that a line with an open tag does not swallow what follows it.
    for (const auto& [line, read] : cases)
        EXPECT_EQ(reading(withColorsOnly(line) + '!'), std::string(read) + '!');
}

TEST_F(SharedPieces, aShortenedCountNeverPromisesMore) {
    // Digits are cut off, not rounded: 129999 is 12.9999万 and reads 12.9万. Below 10000 the number
    // stands in full.
    const std::pair<long long, const char*> cases[] = {
        {9'999, "9999"},      {80'000, "8万"},        {10'500, "1.05万"},      {129'999, "12.9万"},
        {1'234'567, "123万"}, {99'999'999, "9999万"}, {199'999'999, "1.99亿"}, {1'500'000'000, "15亿"}};
    for (const auto& [count, text] : cases) EXPECT_EQ(shortCount(count), text);
    // A price is shortened only if nothing is lost, so 12500 becomes 1.25万 but 12345 stays. 123400
    // stays in full too, though 12.34万 would be exact.
    const std::pair<long long, const char*> prices[] = {
        {80'000, "8万"}, {12'500, "1.25万"}, {12'345, "12345"}, {1'000'000, "100万"}, {123'400, "123400"}};
    for (const auto& [price, text] : prices) EXPECT_EQ(exactCount(price), text);
}

TEST_F(SharedPieces, diamondsAreCountedAgainAfterTheQuestion) {
    const auto spend = [this] {
        spendDiamonds(
            {.price = 20, .question = "买吗"}, [this](ForView<> paid) { log += "sent ", paid(); },
            noting("done"));
    };
    have(R"({"gold": 20})");
    spend();
    answer("确定");
    EXPECT_EQ(take(), "sent done");
    spend();
    answer("取消");
    spend();
    // The diamonds drop below the price of 20 while the question is still open. The count after
    // the answer decides, so nothing is sent and the offer to buy more appears.
    have(R"({"gold": 19})");
    answer("确定");
    EXPECT_EQ(take(), "");
    EXPECT_TRUE(seen("钻石不足，是否去充值?"));
}

// With 450 points the 50 make 500 and are taken without a word; with 451 they make 501 and a
// question comes first. The coins in the gift never cause one.
TEST_F(SharedPieces, onlyWhatWouldBeWastedIsAskedAbout) {
    const Element stamina{.type = Element::Energy, .count = 50}, coins{.type = Element::Coin, .count = 999};
    for (const int points : {450, 451}) {
        have(R"({"energy": {"max": 100, "num": )" + std::to_string(points) + "}}");
        for (const bool isGift : {true, false}) {
            isGift ? claimUnlessWasted({coins, stamina}, noting("taken"))
                   : harvestUnlessWasted(stamina, noting("taken"));
            if (points > 450) {
                EXPECT_EQ(take(), "");
                answer("确定");
            }
            EXPECT_EQ(take(), "taken") << points;
        }
    }
}

// The countdown starts while its label is on no page. After 40 of 100 seconds it must show about a
// minute left, not a full hundred seconds. Both texts are allowed, as the check may fall on either
// side of a whole second.
TEST_F(SharedPieces, aCountdownKeepsTimeWhileAwayAndEndsOnce) {
    const Ref<Label> label = make<Label>("", 20);
    countDown(label, {.until = ServerClock::nowTime() + 100, .ended = noting("ended")});
    pass(40);
    page->addChild(label);
    pass(0.2);
    EXPECT_TRUE(label->shownText() == "00:01:00" || label->shownText() == "00:00:59") << label->shownText();
    pass(70);
    EXPECT_EQ(label->shownText() + ' ' + take(), "00:00:00 ended");
}

TEST_F(SharedPieces, aTimeThatStaysPastIsAskedAboutEverMoreSeldom) {
    const long start = ServerClock::nowTime();
    long due = start + 5;
    std::vector<long> asked;
    askAgain(
        *page, [&] { asked.push_back(ServerClock::nowTime() - start); }, [&](long) { return due; });
    pass(80);
    ASSERT_GE(asked.size(), 4u);
    EXPECT_EQ(asked[0], 5);
    // The second to fourth requests come after gaps of 5 to 10, 10 to 20 and 20 to 40 seconds. At
    // the longest the fourth falls at 5 + 70 = 75, so the 80 seconds above are enough for it.
    for (int i = 1, most = 10; i < 4; ++i, most *= 2) {
        EXPECT_GE(asked[i] - asked[i - 1], most / 2) << i;
        EXPECT_LE(asked[i] - asked[i - 1], most) << i;
    }
    // A new time in the future ends the growing gaps: the next request comes exactly when it is
    // due, at 90.
    due = start + 90;
    pass(12);
    EXPECT_EQ(asked.back(), 90);
}

TEST_F(SharedPieces, theShopSellsFromTheTabThatHasTheGoods) {
    std::string traffic;
    Requests server(traffic);
    MStore::requestStoreInfo(noting("listed "));
    server.answer(R"({"err_id": 0, "data": {"shop_log": {"b": {"num": 2}}, "shop": {
        "1": {"a": {"id": "a", "order": 2, "cost_type": "coin", "cost_num": "5"}, "gone": null,
              "b": {"id": "b", "order": 1, "type": "card"}},
        "3": {"a": {"id": "a", "cost_type": "gold", "cost_num": "7"}}}}})");
    const std::vector<MStore::Goods> goods = MStore::goods();
    // The null entry is left out, and the rest follow their order field, so b stands before a. The
    // cost "5" is text in the answer and a number here.
    ASSERT_EQ(goods.size(), 2u);
    EXPECT_EQ(goods[0].what.type, Element::Card);
    EXPECT_EQ(goods[1].price.count, 5);
    EXPECT_FALSE(MStore::selectTab(2));
    // After selectTab(2) the price of a is the gold of tab 3, not the coins of tab 1, and the
    // purchase below names tab 3 as well.
    EXPECT_EQ(MStore::costOfGood("a").type, Element::Gold);
    EXPECT_EQ(MStore::costOfGood("gone").type, Element::None);

    // Nothing is sent for goods that are not there, so the single request found below is the one
    // for a.
    MStore::buy("gone", 1, noting("never"));
    MStore::buy("a", 4, noting("bought"));
    ASSERT_EQ(server.sent.size(), 1u);
    EXPECT_EQ(server.dataOf(0)[1].write(), R"(["Shop.buy",3,"a",4])");
    server.answer(R"({"err_id": 0, "data": {"shop_log": {"a": {"num": 4}}}})");
    EXPECT_EQ(take(), "listed bought");
    // 4 times 10 plus 2: a has its new count, and b keeps the 2 from the first answer although the
    // second does not mention it.
    EXPECT_EQ(MStore::changeNumOfItemId("a") * 10 + MStore::changeNumOfItemId("b"), 42);
}

}  // namespace
