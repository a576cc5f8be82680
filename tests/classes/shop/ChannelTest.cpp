// The channel's plugin between a user center and a shell that the test plays.
#include "Classes/Channel/MCTovel.h"
#include "Classes/Channel/MChannel.h"
#include "Classes/Channel/MPlugin.h"
#include "Classes/ModuleBase/NoteFolder.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Entry/LoginServer/MLoginServer.h"
#include "Classes/Modules/Entry/LoginServer/SavedAccounts.h"
#include "engine/Notifications.h"
#include "engine/core/SecretStore.h"
#include "engine/core/Settings.h"
#include "libs/mymd5/CMD5Checksum.h"
#include "platform/Shell.h"
#include "platform/linux/ShellStandIn.h"
#include "tests/support/Game.h"
#include "tests/support/Requests.h"

namespace {

constexpr const char* Configuration = R"(
    <plugin class="P" id="4 0"><pay currency="CNY" uid="of the file"/></plugin>
    <user debug="yes" payment="http://pay/p.html"/>
    <product><item id="1" prodId="a-1" prodName="A" rmb="5" gold="50"/></product>)";

struct Channel : GameTest, PluginListener {
    Channel() {
        Settings::device().open(writable / "settings.json");
        SecretStore::device().open(writable / "secrets");
        ShellStandIn::answer("org/plugin/protocols/PluginWrapper", "initPlugin",
                             [](auto&) { return "plugin"; });
        ShellStandIn::answer("plugin", "payForProduct", [this](const JsonValue& order) {
            return heard += order[0].write(), JsonValue();
        });
        director.run(make<Node>());
    }
    ~Channel() override { ShellStandIn::reset(); }

    void onConfigResult(int) override {}
    void onLoginResult(int, const std::string&) override {}
    void onLogoutResult(int) override {}
    void onLoginUnverified() override {}
    bool isLoggedIn() const override { return false; }
    void onPayResult(int ret, const std::string&) override { heard += "paid " + std::to_string(ret); }
    void onWaiting(bool) override {}
    void onPaymentTold() override { heard += "told "; }
    void onOrderFailed(const std::string& why) override { heard += why; }

    void order(const char* product = "a-1", const char* count = "1") {
        heard.clear();
        plugin->payment(
            JsonValue::object({{"servId", "1"}, {"uid", "7"}, {"prodId", product}, {"prodNum", count}}), "5");
    }
    // Where only the client can tell of the payment.
    void orderToBeTold(const std::string& id) {
        order();
        server.answer(
            JsonValue::object({{"data", id}, {"notifyUrl", "http://n/" + id}, {"notifySelf", "Yes"}})
                .write());
    }
    void shellSays(const char* result, int ret, const std::string& msg,
                   const char* name = "org/plugin/plugins/P") {
        heard.clear();
        Shell::receive(result, JsonValue::list({name, ret, msg}));
        pass(0.1);
    }
    void startOnNewDevice() {
        device = "device" + std::to_string(++devices) + '/';
        std::filesystem::create_directory(writable / device);
        Files::setWritableDir(writable / device);
        plugin = load();
    }
    // The new start knows only what the disk holds.
    void startAgain() {
        const std::string before = device;
        startOnNewDevice();
        std::filesystem::copy(writable / before, writable / device, std::filesystem::copy_options::recursive);
    }
    void loseOrders() const {
        std::filesystem::rename(writable / device + "orders", writable / device + "away");
        std::filesystem::create_symlink("orders", writable / device + "orders");  // It leads nowhere.
    }
    void findOrders() const {
        std::filesystem::remove(writable / device + "orders");
        std::filesystem::rename(writable / device + "away", writable / device + "orders");
    }
    Ref<PluginProtocol> load() {
        return PluginProtocol::load(*PluginConfig::read(file, "http://center/"), *this, send);
    }

    std::string heard, noticed;
    std::string device;  // Its folder.
    int devices = 0;
    Requests server{noticed};
    std::string file = writable.write("channel.xml", Configuration);
    PluginProtocol::Send send = [this](HttpRequest request, Http::Handler handler) {
        server.sent.push_back({request, handler});
    };
    Ref<PluginProtocol> plugin;
};

TEST_F(Channel, anUpdateCantSendTicketsAndOrdersElsewhere) {
    constexpr const char* Name = "platform_res/kestrum.xml";
    const std::string own = PluginConfig::read(Name, "http://center/")->paymentPage;
    writable.write(std::string("download/") + Name, Configuration);
    Files::addSearchPathInFront(writable / "download");
    EXPECT_EQ(PluginConfig::read(Name, "http://center/")->paymentPage, own);
    writable.write("mine.xml", Configuration);
    EXPECT_EQ(PluginConfig::read("mine.xml", "http://center/")->paymentPage, "http://pay/p.html");
}

TEST_F(Channel, anUpdateChangesThePricesThatThePageShowsAndLeavesTheOthers) {
    constexpr const char* Name = "platform_res/kestrum.xml";
    const PluginConfig started = *PluginConfig::read(Name, "http://center/");  // Updates come later.
    writable.write(std::string("download/") + Name, R"(<plugin class="P"><pay currency="JPY"/></plugin>
        <product><item prodId="gold_50" rmb="3"/><item prodId="gold_600" rmb="" gold="700"/>
        <item prodId="new" rmb="1280"/></product>)");
    Files::addSearchPathInFront(writable / "download");
    EXPECT_EQ(started.getProductInfo("gold_50", "3").write(),
              R"({"currency":"CNY","gold":"50","id":"3","prodId":"gold_50","prodName":"50钻石","rmb":"3"})");
    EXPECT_EQ(started.getProductInfo("gold_50", "5")["rmb"], "5") << "its table was refused";
    EXPECT_EQ(started.getProductInfo("gold_50", "480")["rmb"], "3") << "the page counts in another currency";
    EXPECT_EQ(started.getProductInfo("gold_600", "50")["rmb"], "50");
    EXPECT_EQ(started.getProductInfo("gold_600", "50")["gold"], "700");
    EXPECT_EQ(started.getProductInfo("gold_275", "25")["rmb"], "25");
    EXPECT_EQ(started.getProductInfo("new", "1,280")["rmb"], "1280");

    writable.write(std::string("download/") + Name, "<product><item prodId='gold_50' rmb=");
    EXPECT_EQ(started.getProductInfo("gold_50", "3")["rmb"], "5") << "a broken one";
    log.clear();

    writable.write(Name, R"(<plugin class="P"/><product><item prodId="gold_50" rmb="4"/></product>)");
    EXPECT_EQ(PluginConfig::read(Name, "http://center/")->getProductInfo("gold_50", "5")["rmb"], "4")
        << "the settings' own";
}

TEST_F(Channel, onlyAnAcceptedOrderReachesTheStore) {
    plugin = load();
    order("a-1", "");
    EXPECT_EQ(heard, "接口参数错误（prodNum）");
    ASSERT_TRUE(server.sent.empty());

    const std::pair<HttpAnswer, const char*> cases[] = {
        {{.status = 200, .body = R"({"error": 3, "data": "X9"})"}, "下单失败"},
        {{.status = 200, .body = R"({"error": 0})"}, "下单失败"},
        {{.status = 200, .body = "<html>"}, "下单失败"},
        {{.code = 28}, "用户中心返回异常"},
        {{.status = 200,
          .body =
              R"({"error": 0, "data": "X9", "orderId": "old", "rmb": 1, "rate": 0.1234567, "ok": true, "list": [],
                      "notifyUrl": "http://n/"})"},
         R"({"currency":"CNY","gold":"50","id":"1","notifyUrl":"http://devn/","ok":"1","orderId":"X9","prodId":"a-1",)"
         R"("prodName":"A","prodNum":"1","rate":"0.123457","rmb":"5","servId":"1","uid":"of the file"})"},
        {{.status = 200, .body = R"({"error": 0, "data": ""})"},
         R"({"currency":"CNY","gold":"50","id":"1","orderId":"","prodId":"a-1","prodName":"A","prodNum":"1",)"
         R"("rmb":"5","servId":"1","uid":"of the file"})"},
    };
    for (const auto& [answer, outcome] : cases) {
        order();
        order();
        ASSERT_EQ(server.sent.size(), 1u);
        EXPECT_EQ(server.sent[0].request.url,
                  "http://devpay/"
                  "p.html?gameid=0&platformid=4%200&ver=&mac_address=&idfa=&client_platform=&server_id=1"
                  "&orderurl=&producturl=&uid=7&prodid=a%2D1&prodnum=1&msg=");
        server.answer(answer);
        EXPECT_EQ(heard, outcome) << answer.body;
    }

    order();
    plugin->onLogout();
    server.answer(R"({"data": "X9"})");
    EXPECT_EQ(heard, "") << "the buyer has logged out";
}

TEST_F(Channel, aPaymentIsNotifiedOnlyWhenAskedForAndBeforeTheGameHears) {
    plugin = load();
    const struct {
        const char* notifySelf;
        int ret;
        bool notifies;
    } cases[] = {{"Yes", 0, true}, {"Yes", -1, false}, {"true", 0, false}};
    for (const auto& [notifySelf, ret, notifies] : cases) {
        startOnNewDevice();
        order();
        server.answer(
            JsonValue::object({{"data", "X"}, {"notifyUrl", "http://dev.n"}, {"notifySelf", notifySelf}})
                .write());
        shellSays("nativeOnPayResult", ret, "a b/c");
        ASSERT_EQ(server.sent.size(), notifies) << notifySelf << ret;
        if (notifies) {
            EXPECT_EQ(heard, "");
            const std::string url = server.sent[0].request.url;
            EXPECT_TRUE(url.starts_with("http://dev.n?gameid=0&pid=") && url.ends_with("&data=a%20b%2Fc"))
                << url;
            server.loseConnection();
        }
        EXPECT_EQ(heard, "paid " + std::to_string(ret));
    }
    shellSays("nativeOnPayResult", 0, "", "another/plugin");
    EXPECT_EQ(heard, "");
}

TEST_F(Channel, aPaymentIsToldUntilItIsHeardAlsoOnAFullDisk) {
    for (const bool isFull : {false, true}) {
        startOnNewDevice();
        for (const char* folder : {"orders", "payments"})
            if (isFull) writable.write(device + folder, "where the folder should be");
        orderToBeTold("X");
        shellSays("nativeOnPayResult", 0, "paid");
        for (const char* reply : {"<html>", R"({"error": 1})", "{}"}) {
            plugin->tellPayments();  // As when the page closes meanwhile.
            ASSERT_EQ(server.sent.size(), 1u) << isFull << reply;
            server.answer(reply);
            plugin->tellPayments();
        }
        EXPECT_TRUE(server.sent.empty());
        for (const char* folder : {"orders", "payments"}) {
            if (isFull) std::filesystem::remove(writable / device + folder);
            NoteFolder::storeAll();
            EXPECT_EQ(writable.count(device + folder), 1);
        }
    }
    log.clear();
}

TEST_F(Channel, aStoreThatFirstSaysFailedCostsNobodyAPayment) {
    const auto told = [&] {
        std::string words;
        for (; !server.sent.empty(); server.answer("{}"))
            words += server.sent[0].request.url.substr(server.sent[0].request.url.find("&data=") + 6) + ' ';
        return words;
    };
    for (const char* failed : {"A", "", "cancelled"}) {
        startOnNewDevice();
        for (const char* id : {"A", "B"}) {
            orderToBeTold(id);
            shellSays("nativeOnPayResult", -1, failed);
        }
        EXPECT_EQ(told(), "");
        shellSays("nativeOnPayResult", 0, "late");
        shellSays("nativeOnPayResult", 0, "B");
        EXPECT_EQ(told(), "late B ") << "late news, without a name, of another one";
        startAgain();
        shellSays("nativeOnPayResult", 0, "A");
        EXPECT_EQ(told(), "A ");
        orderToBeTold("C");
        shellSays("nativeOnPayResult", -1, failed);
        startAgain();
        shellSays("nativeOnPayResult", 0, "paid");
        plugin->tellPayments();
        EXPECT_EQ(told(), "paid ");
        plugin->tellPayments();
        EXPECT_EQ(told(), "");
    }
}

TEST_F(Channel, aStoreWithoutAWordCostsNobodyAPayment) {
    startOnNewDevice();
    for (const auto& [id, word] : {std::pair("A", "first"), {"B", ""}}) {
        orderToBeTold(id);
        shellSays("nativeOnPayResult", 0, word);
        server.answer("\r\n<html>");  // A hotel's network, not the server.
    }
    startAgain();
    shellSays("nativeOnPayResult", 0, "");
    server.answer("<html>");
    plugin->tellPayments();
    EXPECT_EQ(server.sent.size(), 2u);
    log.clear();
}

TEST_F(Channel, theServerHearsOfEachOrderOnceWhateverTheStoreSays) {
    const struct {
        std::vector<std::string> steps;  // "+A" orders A; all that isn't named below is said by the store.
        const char* told;
    } cases[] = {
        {{"+A", "A", "A", "restart", "A", "A once more"}, "A "},
        {{"+A", "", "", "restart", ""}, "A "},
        {{"+A", "+B", "", "restart", ""}, "B A "},
        {{"+A", "+B", "B", "restart", "late"}, "B A "},
        {{"+A1", "A1", "+B", "B after A1"}, "A B "},
        {{"+A", "", "A", "A once more", ""}, "A A "},  // The first may have been no proof.
        {{"+A", "first", "+B", "restart", "first", "second", "restart", "first", "second"}, "A B B "},
        {{"+A", "", "restart", "proof"}, "A A "},
        {{"+A", "first", "+B", "restart", "first anew", "restart", "first once more", "second"}, "A B B B "},
        {{"+A", "lost", "A"}, "A "},
        {{"+A", "restart", "lost", "", "login", "found", "login"}, "A "},
        {{"+A", "", "restart", "lost", "", "found", "login", "+unpaid", "login"}, "A "},
    };
    for (const auto& [steps, wanted] : cases) {
        startOnNewDevice();
        std::string told;
        for (const std::string& step : steps) {
            if (step == "restart")
                startAgain();
            else if (step == "login")
                plugin->tellPayments();
            else if (step == "lost")
                loseOrders();
            else if (step == "found")
                findOrders();
            else if (step.starts_with('+'))
                orderToBeTold(step.substr(1));
            else
                shellSays("nativeOnPayResult", 0, step);
            for (; !server.sent.empty(); server.answer("{}"))
                told += server.sent[0].request.url.substr(std::size("http://devn/") - 1, 1) + ' ';
        }
        EXPECT_EQ(told, wanted) << steps.back();
    }
}

TEST_F(Channel, whatAHotelMayHaveHeardIsToldOnceMoreAtTheNextLogin) {
    struct Case {
        const char* said;
        const char* then;
        bool isOver;
    };
    constexpr Case cases[] = {{R"({"status": "log in"})", R"({"status": "log in"})", true},
                              {R"({"error": "log in"})", R"({"error": "log in"})", true},
                              {"success", "success", true},
                              {"success", R"({"error": 9})", false}};
    for (const auto& [said, then, isOver] : cases) {
        startOnNewDevice();
        orderToBeTold("X");
        shellSays("nativeOnPayResult", 0, "paid");
        plugin->onLogout();
        plugin->tellPayments();  // While the answer is on its way.
        for (const bool isAgain : {false, true}) {
            ASSERT_EQ(server.sent.size(), 1u) << said << isAgain;
            server.answer(isAgain ? then : said);
            plugin->tellPayments();  // As when the page closes.
            EXPECT_TRUE(server.sent.empty()) << said << isAgain;
            plugin->onLogout();
            plugin->tellPayments();
        }
        EXPECT_EQ(server.sent.empty(), isOver) << said << then;
        server.sent.clear();
    }
}

TEST_F(Channel, onlyAMonthOfSeveralRefusalsEndsWhatAHotelMayHaveHeard) {
    startOnNewDevice();
    orderToBeTold("X");
    shellSays("nativeOnPayResult", 0, "paid");
    server.answer(R"({"status": "log in"})");
    const long now = ServerClock::nowTime();
    const HttpAnswer refusal{.status = 200, .body = R"({"error": 9})"};
    const struct {
        int day;
        HttpAnswer answer;
        bool isToldAgain;  // When the page closes.
    } logins[] = {{61, {.status = 502, .body = "Bad Gateway"}, true},
                  {61, {.code = 7}, true},
                  {61, {.status = 200, .body = "<html>"}, true},
                  {61, refusal, false},
                  {92, refusal, false},
                  {92, refusal, false},
                  {93, refusal, false},
                  {93, {.code = 7}, true},
                  {94, refusal, false}};
    for (const auto& [day, answer, isToldAgain] : logins) {
        plugin->onLogout();
        ServerClock::instance()->updateGMT(now, JsonValue::object({{"gmt", now + day * 86400L}}));
        plugin->tellPayments();
        ASSERT_EQ(server.sent.size(), 1u) << day << answer.body;
        EXPECT_EQ(PaidOrders::payments().size(), 1u) << "the client may end before the answer";
        server.answer(answer);
        plugin->tellPayments();
        ASSERT_EQ(server.sent.size(), isToldAgain) << day << answer.body;
        if (isToldAgain) server.loseConnection();
    }
    plugin->onLogout();
    plugin->tellPayments();
    EXPECT_TRUE(server.sent.empty());
}

// An app may stay after the end of a game, and begin another.
TEST_F(Channel, aStoreThatAnswersBetweenTwoGamesCostsNobodyAPayment) {
    plugin = load();
    orderToBeTold("A");
    plugin = nullptr;
    shellSays("nativeOnPayResult", 1, "");
    shellSays("nativeOnPayResult", 0, "", "another/plugin");
    EXPECT_EQ(PaidOrders::payments().size(), 0u);
    shellSays("nativeOnPayResult", 0, "yes");
    EXPECT_EQ(PaidOrders::payments().size(), 1u);
}

TEST_F(Channel, ordersWithoutANumberAreToldApart) {
    startOnNewDevice();
    for (const char* word : {"paid", "paid", "", "", "late"}) {
        orderToBeTold("");
        if (*word == 'l') startAgain();
        shellSays("nativeOnPayResult", 0, word);
        ASSERT_EQ(server.sent.size(), 1u) << word;
        server.answer("{}");
    }
    shellSays("nativeOnPayResult", 0, "");
    EXPECT_TRUE(server.sent.empty()) << "all are paid for";
}

TEST_F(Channel, twoOrdersMayHaveTheSameWordOfTheStore) {
    plugin = load();
    for (const char* id : {"A", "B"}) {
        orderToBeTold(id);
        shellSays("nativeOnPayResult", 0, "paid");
        server.answer("<html>");  // The server isn't well.
    }
    plugin->tellPayments();
    std::string told;
    for (; !server.sent.empty(); server.answer("{}")) told += server.sent[0].request.url.substr(0, 14) + ' ';
    EXPECT_EQ(told, "http://devn/A? http://devn/B? ");
    log.clear();
}

TEST_F(Channel, ordersAreForgottenAfterAMonthButNeverWhatTheServerHasntHeard) {
    PaidOrders::expect("A", "http://n");
    const auto told = PaidOrders::pay("A", "A"), untold = PaidOrders::pay("late", "A"),
               doubtful = PaidOrders::pay("perhaps", "A");
    ASSERT_TRUE(told && untold && doubtful);
    PaidOrders::settle(*told);
    PaidOrders::settle(*doubtful, true);
    const long now = ServerClock::nowTime();
    for (const int days : {29, 31}) {
        EXPECT_EQ(writable.count("orders") + writable.count("payments"), 4);
        ServerClock::instance()->updateGMT(now, JsonValue::object({{"gmt", now + days * 86400L}}));
        PaidOrders::forgetOld();
    }
    EXPECT_EQ(writable.count("orders"), 0);
    EXPECT_EQ(PaidOrders::payments().size(), 2u);
}

// Earlier clients wrote the store's word into the order's own note.
TEST_F(Channel, whatAnEarlierClientCouldNotTellIsToldHoweverLongThePlayerWasAway) {
    startOnNewDevice();
    writable.write(device + "orders/" + CMD5Checksum::GetMD5OfString("A") + ".json",
                   R"({"since": 1, "note": {"id": "A", "address": "http://n?", "word": "yes", "kept": 1}})");
    plugin->tellPayments();
    ASSERT_EQ(server.sent.size(), 1u);
    server.answer("{}");
    plugin->tellPayments();
    EXPECT_TRUE(server.sent.empty());
}

TEST_F(Channel, aStoresTextIsReadWhereverTheFieldStands) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({"productId":"p1","orderId":"A1"})", "p1"},
        {R"({"orderId": "A1", "productId": "p,1"})", "p,1"},
        {R"({\"orderId\":\"A1\",\"productId\":\"p1\"})", "p1"},
        {R"({"data": "{\"productId\":\"p1\"}", "sign": "s"})", "p1"},
        {R"(paid "productId":12})", "12"},
        {R"({"orderId":"A1"})", ""},
        {R"("productId":)", ""},
    };
    for (const auto& [text, product] : cases) EXPECT_EQ(MPlugin::subMsg(text, "productId"), product) << text;
}

TEST_F(Channel, aPaymentThatIsReportedTwiceCountsOnce) {
    MPlugin::instance()->setUp(file, "", send);
    MPlugin::instance()->plugin_init({});
    for (const char* id : {"A1", "A1", "A2"})
        shellSays("nativeOnPayResult", 0, JsonValue::object({{"orderId", id}}).write());
    EXPECT_EQ(std::ranges::count(ShellStandIn::calls(), "trackPayMent", &ShellStandIn::Call::method), 2);
}

TEST_F(Channel, aLoginNeedsAUserAndNoError) {
    int failures = 0;
    Notifications::observe(MPlugin::instance(), "vantorix_login_fail", [&](auto&) { ++failures; });
    MPlugin::instance()->setUp(file, "", send);
    MPlugin::instance()->plugin_init({});
    for (const char* reply : {"<html>", R"({"error": 2, "uid": "7"})", R"({"error": 0})"}) {
        shellSays("nativeOnLoginResult", 0, "ticket");
        server.answer(reply);
        EXPECT_FALSE(MLoginServer::isLogin()) << reply;
    }
    MChannel::listenToShell();
    Shell::receive("onLogin", JsonValue::list({"no JSON"}));
    pass(0.1);
    EXPECT_EQ(failures, 4);
    EXPECT_FALSE(MLoginServer::getLoginSdk());
}

TEST_F(Channel, noSecondTicketIsCheckedDuringOrAfterALogin) {
    MPlugin::instance()->setUp(file, "", send);
    MPlugin::instance()->plugin_init({});
    for (const char* ticket : {"first", "second"}) shellSays("nativeOnLoginResult", 0, ticket);
    ASSERT_EQ(server.sent.size(), 1u);
    server.answer(R"({"error": 0, "uid": "7"})");
    shellSays("nativeOnLoginResult", 0, "third");
    EXPECT_TRUE(server.sent.empty());
}

constexpr const char* NewSession =
    "<e><b><ns1:loginResponse><loginReturn>s</loginReturn></ns1:loginResponse></b></e>";

TEST_F(Channel, thePlatformRenewsASessionOnceForEachOperation) {
    MCTovel::instance()->setPlatform({"http://p/", "http://p/login.html", "key"});
    MCTovel::instance()->registTemp({});
    std::string pages;
    for (int i = 0; i < 9 && !server.sent.empty(); ++i) {
        const bool wantsSession = server.sent[0].request.url.ends_with("v2_soap/");
        pages += wantsSession ? "session " : "guest ";
        server.answer(wantsSession ? NewSession : R"({"state": 0, "message": "session_expired"})");
    }
    EXPECT_EQ(pages, "session guest session guest ");
}

TEST_F(Channel, aGuestNeverBecomesTheChosenAccount) {
    MCTovel::instance()->setPlatform({"http://p/", "http://p/login.html", "key"});
    MCTovel::instance()->registTemp({});
    server.answer(NewSession);
    server.answer(R"({"state": 1, "message": {"email": "g@p", "password": "secret"}})");
    server.answer(R"({"error": 0, "uid": "7"})");
    EXPECT_TRUE(MLoginServer::isLogin());
    MCTovel::instance()->registTemp({});
    server.answer(R"({"state": 1, "message": "no guest in here"})");
    EXPECT_EQ(SavedAccounts::chosenName() + SavedAccounts::chosenPassword(), "游客");
    EXPECT_EQ(SavedAccounts::guestId() + SavedAccounts::guestPassword(), "g@psecret");
    EXPECT_EQ(writable.read("settings.json").find("secret"), std::string::npos);
}

}  // namespace
