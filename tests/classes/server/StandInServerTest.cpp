#include "tools/server/Server.h"

#include <chrono>
#include <thread>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/Modules/Entry/GameServer/AssetsManager.h"
#include "Classes/Modules/Entry/GameServer/MUpdate.h"
#include "Classes/Modules/Entry/GameServer/ResConfig.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Settings.h"
#include "engine/core/Text.h"
#include "engine/work/Http.h"
#include "engine/work/MainQueue.h"
#include "libs/mymd5/CMD5Checksum.h"
#include "platform/Device.h"
#include "tests/support/Game.h"
#include "tests/support/TempDir.h"
#include "tests/support/Zip.h"
#include "tools/server/WebPages.h"

using namespace standin;

namespace {

// A service beside the game: tips the player of a session, and counts the tips.
void tip(Visit& visit) {
    Turn::addTo(visit.saved.edit("tips"), 1);
    visit.play(visit.uidOfSession(visit.fields["sid"].asText()), [](Turn& turn) { turn.give("gold", 7); });
    visit.answer(visit.saved["tips"]);
}
const WebPages pages = {{"test/tip", tip}};

// The client's request client and the server, over real HTTP.
class StandInServerTest : public GameTest {
protected:
    StandInServerTest() {
        Device::pretend({.macAddress = "02:00:00:00:00:00"});
        settings.makeSecrets();
        open();
    }
    ~StandInServerTest() override { Device::pretend({}); }
    void open() {
        server = nullptr;
        server = std::make_unique<Server>(Server::Options{folder.path()}, settings);
        RequestHost host;
        host.prompt = [this](const RequestHost::Prompt& prompt) {
            log += "[" + prompt.text + "]";
            retry = prompt.then;
        };
        host.session = [this] { return session; };
        MNetwork::instance()->setUp(settings, host);
        session.loginServer = server->url() + "login.do";
    }
    void wait() {
        while (MainQueue::isBusy()) {
            director.step(1.0 / 60);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
    JsonValue ask(const MNetwork::Command& command, bool isLogin = false) {
        JsonValue answer;
        const auto take = [&](const JsonValue& reply) { answer = reply; };
        (isLogin ? MNetwork::requestLogin : MNetwork::request)(command, {.answered = take, .failed = take});
        wait();
        return answer;
    }
    // From an account to the first server of its list; gives the data of "game.load".
    JsonValue enter(const MNetwork::Command& account) {
        login = ask(account, true)["data"];
        const JsonValue& first = login["game_server"][0];
        session.gameServer = first["game_url"].asText() + "/server.do";
        session.gameUid = first["uid"].asText();
        return chooseServer("game.load");
    }
    JsonValue chooseServer(const char* command, const char* name = "") {
        const JsonValue& first = login["game_server"][0];
        const JsonValue reply =
            ask({command, JsonValue::object({{"select_token", first["select_token"]},
                                             {"player_data", JsonValue::object({
                                                                 {"uid", first["uid"]},
                                                                 {"salt", login["salt"]},
                                                                 {"name", name},
                                                                 {"samurai_key", "card_4101"},
                                                             })}})});
        session.sessionId = reply["data"]["sid"].asText();
        return reply;
    }

    TempDir folder;
    ClientSettings settings;
    std::unique_ptr<Server> server;
    RequestHost::Session session;
    JsonValue login;
    std::function<void()> retry;
};

TEST_F(StandInServerTest, leadsFromAnAccountIntoTheGameAndRemembersIt) {
    const JsonValue fresh = enter({"account.register", "zhao", "secret", "", 1});
    EXPECT_EQ(fresh["data"]["sid"], JsonValue(""));
    EXPECT_EQ(fresh["data"]["resources"]["hot_version"], JsonValue("1"));
    EXPECT_EQ(ask({"Player.user_init"})["err_id"].asInt(), 100337);
    for (const char* unfit : {"", "  ", "一二三四五六七八九"})
        EXPECT_EQ(chooseServer("game.create_player", unfit)["err_id"].asInt(), Turn::Refused) << unfit;
    chooseServer("game.create_player", "赵云");
    EXPECT_EQ(ask({"Player.user_init"})["data"]["player"]["name"], JsonValue("赵云"));

    EXPECT_EQ(folder.read("server.json").find("secret"), std::string::npos);
    open();
    folder.write("resources/check_file.json", R"({"9":{"w":""},"10":{"w":"p.zip"}})");
    EXPECT_EQ(ask({"account.login", "zhao", "wrong"}, true)["data"]["error"].asInt(), 100173);
    EXPECT_EQ(ask({"account.register", "nobody", "", "", 1}, true)["err_id"].asInt(), Turn::Refused);
    EXPECT_EQ(ask({"account.login", "nobody", "secret"}, true)["data"]["error"].asInt(), 100330);
    EXPECT_EQ(enter({"account.login", "zhao", "secret"})["data"]["resources"]["hot_version"],
              JsonValue("10"));
    EXPECT_EQ(ask({"Player.user_init"})["data"]["player"]["name"], JsonValue("赵云"));
}

TEST_F(StandInServerTest, aPageBesideTheGameKnowsSessionsMeetsFaultsAndKeepsWhatItSaves) {
    enter({"account.register", "zhao", "secret", "", 1});
    chooseServer("game.create_player", "赵云");
    const auto visit = [&](const std::string& page, std::optional<std::string> post = {}) {
        const HttpAnswer answer = Http::fetch({.url = server->url() + page, .post = post});
        return answer.ok() ? answer.body : std::to_string(answer.status);
    };
    EXPECT_EQ(visit("test/nothing"), "404");
    EXPECT_EQ(visit("test/tip?sid=forged"), "400");
    EXPECT_EQ(visit("test/tip?sid=" + session.sessionId), "1");
    EXPECT_EQ(ask({"Player.sign", "好"})["data"]["player"]["gold"], 107);
    server->behave({"status", "503", "test/tip"});
    EXPECT_EQ(visit("test/tip", "sid=" + session.sessionId), "503");

    open();
    enter({"account.login", "zhao", "secret"});
    EXPECT_EQ(visit("test/tip", JsonValue::object({{"sid", session.sessionId}}).write()), "3");
}

TEST_F(StandInServerTest, twoPeopleHearEachOtherAndNeitherCanSpeakForTheOther) {
    const auto join = [&](const char* account, const char* name) {
        enter({"account.register", account, "secret", "", 1});
        chooseServer("game.create_player", name);
        const JsonValue player = ask({"Player.user_init"})["data"]["player"];
        return JsonValue::object({{"uid", player["uid"]},
                                  {"room", player["chat_id"]},
                                  {"session", session.sessionId},
                                  {"text", "hello"}});
    };
    const auto chat = [&](const char* page, const JsonValue& fields) {
        return Http::fetch({.url = server->url() + "chat/" + page, .post = fields.write()});
    };
    server->obey({"chat", "quiet"});
    const JsonValue zhao = join("zhao", "赵云"), guan = join("guan", "关羽");
    for (const JsonValue& guest : {zhao, guan}) chat("login", guest), chat("enter", guest);

    JsonValue forged = guan;
    forged.set("uid", zhao["uid"]);
    EXPECT_EQ(chat("send", forged).status, 400);
    chat("send", guan);
    const JsonValue heard = JsonValue::parse(chat("news", zhao).body)["messages"];
    EXPECT_EQ(heard.size(), 1);
    EXPECT_EQ(heard[0]["sender"].asText(), guan["uid"].toText());
}

TEST_F(StandInServerTest, theClockKeepsItsSettingOverARestart) {
    for (const bool isMadeUp : {false, true}) {
        isMadeUp ? Clock::takeOver(1799202600) : Clock::giveBack();
        open();
        ASSERT_TRUE(server->setClock("2030-5-1 4:59:50"));
        const calendar::Time set = calendar::now();
        server = nullptr;
        if (isMadeUp) Clock::takeOver(1700000000);
        open();
        EXPECT_NEAR(calendar::now(), set, 30) << isMadeUp;
    }
}

// Each of two would confirm purchases that the other knows nothing of.
TEST_F(StandInServerTest, twoShareNeitherAFolderNorAPort) {
    setLogSink([](LogLevel, std::string_view) {});
    const std::string url = server->url();
    const TempDir elsewhere;
    for (const Server::Options& options :
         {Server::Options{.folder = folder.path()},
          {.folder = elsewhere.path(), .port = leadingInt(url.substr(17))}}) {
        ClientSettings others = settings;
        EXPECT_FALSE(Server(options, others).isRunning()) << options.port;
    }
    setLogSink(nullptr);
}

TEST_F(StandInServerTest, handsOutUpdatesAndPackages) {
    const TempDir here;
    Files::setWritableDir(here.path());
    Settings::device().open(here / "settings.json");
    const std::string package = zipOf({{"a.txt", "new"}}), sum = CMD5Checksum::GetMD5OfString(package);
    folder.write("resources/p1.zip", package);
    folder.write("resources/check_file.json", R"({"1":{"w":"p1.zip","m":")" + sum + R"("},"2":{"w":""}})");
    folder.write("resources/design/character/card_1.zip", zipOf({{"card_1.png", "card"}}));

    MUpdate& update = *MUpdate::instance();
    update.setResources(enter({"account.register", "zhao", "secret", "", 1})["data"]["resources"]);
    EXPECT_TRUE(update.checkUpdate());
    const auto manager = make<AssetsManager>(update.checkFileUrl(), here / "download/");
    manager->update();
    ResConfig::sharedResConfig()->addResDownload("card_1.png");
    wait();
    EXPECT_FALSE(update.checkUpdate());
    EXPECT_EQ(here.read("download/a.txt") + here.read("download/images/hero/card_1.png"), "newcard");
}

TEST_F(StandInServerTest, misbehavesAsItIsTold) {
    enter({"account.register", "zhao", "secret", "", 1});
    chooseServer("game.create_player", "赵云");
    const auto heard = [&](std::vector<std::string> words) {
        MNetwork::instance()->onLogout();  // The next one would wait for the player's word on the last.
        EXPECT_TRUE(server->behave({"normal"}) && server->behave(words)) << words[0];
        const JsonValue reply = ask({"Player.user_init"});
        return take() + (reply.isNull() ? "" : reply["data"].isObject() ? "good" : "bad");
    };
    EXPECT_EQ(heard({"error", "100179", "Player.user_init"}), "bad");
    EXPECT_EQ(heard({"error", "100179", "Store.buy"}), "good");
    EXPECT_EQ(heard({"status", "503"}), "[Response Code: 503]");
    EXPECT_EQ(heard({"broken"}), "[网络连接失败！]");
    MNetwork::instance()->onLogout();

    Clock::takeOver();
    const double before = Clock::steady();
    EXPECT_EQ(heard({"late", "3"}), "good");
    EXPECT_GE(Clock::steady(), before + 3);
    Clock::giveBack();

    Http::setTimeouts(10, 0.3);
    EXPECT_EQ(heard({"silent"}), "[网络连接失败！]");
    Http::setTimeouts(10, 20);
    for (const auto& words :
         {std::vector<std::string>{}, {"late"}, {"late", "x"}, {"broken", "a", "b"}, {"odd"}})
        EXPECT_FALSE(server->behave(words));
}

// However long either is on its way.
TEST_F(StandInServerTest, tellsOfCommandsThatSetOutSideBySide) {
    enter({"account.register", "zhao", "secret", "", 1});
    chooseServer("game.create_player", "赵云");
    server->behave({"late", "1"});
    for (const double apart : {0.0, 2.0}) {
        std::string warnings;
        setLogSink([&](LogLevel level, std::string_view line) {
            if (level == LogLevel::Warning) warnings += line;
        });
        MNetwork::request({"Player.user_init"});
        MNetwork::instance()->onLogout();  // The next one would wait for the answer.
        Clock::set(apart);
        MNetwork::request({"Player.user_init"});
        wait();
        Clock::set(0);
        setLogSink(nullptr);
        EXPECT_EQ(warnings.find("came while") != warnings.npos, apart == 0) << warnings;
    }
}

TEST_F(StandInServerTest, refusesOtherKeysAndSalts) {
    for (std::string ClientSettings::*secret : {&ClientSettings::cipherKey, &ClientSettings::signatureSalt}) {
        ClientSettings others = settings;
        (others.*secret)[0] ^= 1;
        RequestHost host;
        host.prompt = [this](const RequestHost::Prompt& prompt) { log += prompt.text; };
        host.session = [this] { return session; };
        MNetwork::instance()->setUp(others, host);
        ask({"account.login", "zhao", "secret"}, true);
        EXPECT_EQ(take(), "Response Code: 400");
    }
}

}  // namespace
