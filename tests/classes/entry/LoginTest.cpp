#include "Classes/Channel/MCTovel.h"
#include "Classes/Channel/MPlugin.h"
#include "Classes/Modules/Entry/GameServer/MGameServer.h"
#include "Classes/Modules/Entry/GameServer/VGameServer.h"
#include "Classes/Modules/Entry/LoginServer/Login/VLoginAccountNew.h"
#include "Classes/Modules/Entry/LoginServer/Login/VLoginPasswordModify.h"
#include "Classes/Modules/Entry/LoginServer/Login/VLoginRegisterTovel.h"
#include "Classes/Modules/Entry/LoginServer/MLoginAccount.h"
#include "Classes/Modules/Entry/LoginServer/MLoginServer.h"
#include "Classes/Modules/Entry/LoginServer/SavedAccounts.h"
#include "Classes/Modules/Player/PlayerData/VPlayerDataCreate.h"
#include "engine/Audio.h"
#include "engine/Notifications.h"
#include "engine/core/SecretStore.h"
#include "engine/core/Settings.h"
#include "libs/UI/UITool.h"
#include "libs/mymd5/CMD5Checksum.h"
#include "platform/linux/ShellStandIn.h"
#include "tests/support/Game.h"
#include "tests/support/Requests.h"
#include "tests/support/TempDir.h"

namespace {

constexpr const char* Accepted = R"({"err_id": 0, "data": {"error": 0, "uid": "7", "game_server": [
    {"server_id": "1", "server_name": "one", "server_status": "1"},
    {"server_id": "2", "server_name": "two", "server_status": "3"}]}})";

// The pages between the logo and the game. What they ask waits for the test's answer.
class LoginTest : public GameTest {
protected:
    LoginTest() {
        Files::setWritableDir(dir.path());
        Settings::device().open(dir / "settings.json");
        SecretStore::device().open(dir / "secrets");
    }

    ~LoginTest() override { ShellStandIn::reset(); }

    void save(std::initializer_list<const char*> names, int chosen) {
        for (const std::string name : names)
            SavedAccounts::append(name, name.size() > 1 ? "pass-" + name : "");
        SavedAccounts::choose(chosen);
    }
    // On the account entry, with the router's answer there.
    void enter(const JsonValue& parameters = {}) {
        MLoginAccount::instance()->showView(parameters, nullptr);
        pass(0.5);
        ASSERT_TRUE(VScene::running<VLoginAccountNew>());
        requests.answer(R"({"result": 1, "data": {}})");
        pass(0.2);
    }
    void setChannel() {
        MPlugin::instance()->setUp(dir.write("channel.xml", R"(<plugin class="P"><login/></plugin>)"), "");
        ShellStandIn::answer("org/plugin/protocols/PluginWrapper", "initPlugin",
                             [](auto&) { return "plugin"; });
        ShellStandIn::answer("plugin", "configDeveloperInfo",
                             [this](auto&) { return log += "init ", JsonValue(); });
        ShellStandIn::answer("plugin", "login", [this](const JsonValue& arguments) {
            return log += "login" + arguments[0].write() + ' ', JsonValue();
        });
    }

    void press(const std::string& wanted) {
        Node* const node = seen(wanted);
        ASSERT_TRUE(node) << wanted;
        tap(node);
        pass(0.5);
    }
    // The fields of the form that is open, from the first.
    std::vector<EditBox*> fields() const {
        std::vector<EditBox*> boxes;
        UITool::walk(*director.runningScene(), [&](Node& node) {
            if (auto* box = dynamic_cast<EditBox*>(&node)) boxes.push_back(box);
        });
        return boxes;
    }
    void fill(std::initializer_list<const char*> texts) {
        const auto boxes = fields();
        ASSERT_GE(boxes.size(), texts.size());
        std::size_t i = 0;
        for (const char* text : texts) boxes[i++]->setText(text);
    }
    UITable* list() const {
        UITable* found = nullptr;
        UITool::walk(*director.runningScene(), [&](Node& node) {
            if (auto* table = dynamic_cast<UITable*>(&node)) found = table;
        });
        return found;
    }
    // The accounts in sight, the marked one in brackets.
    std::string rows() const {
        std::string rows;
        for (int row = 1; list()->cellAt(row, 0); ++row) {
            const At cell = list()->cellAt(row, 0)->children()[0].get();
            const std::string name = cell.child(0, 1).node()->shownText();
            rows += cell.child(10).node()->isVisible() ? '[' + name + ']' : name;
        }
        return rows;
    }
    static std::string saved() {
        std::string names;
        for (int i = 1; i <= SavedAccounts::count(); ++i) names += SavedAccounts::name(i) + ' ';
        return names + "- " + SavedAccounts::chosenName();
    }

    TempDir dir;
    Requests requests{log};
};

TEST_F(LoginTest, offersTheChannelOrElseTheGamesOwnAccounts) {
    for (const bool hasChannel : {false, true}) {
        if (hasChannel) setChannel();
        enter();
        for (const char* button : {"m_pMenuItemFastLogin", "m_pMenuItemWeibo"})
            EXPECT_EQ(seen(button) != nullptr, hasChannel) << button;
        for (const char* button : {"m_pMenuItemRequest", "m_pMenuItemExpand"})
            EXPECT_EQ(seen(button) != nullptr, !hasChannel) << button;
        for (const char* button : {"m_pMenuItemBinding", "m_pMenuItemModifyPassword", "m_pMenuItemLogout"})
            EXPECT_FALSE(seen(button)) << button;
    }
}

TEST_F(LoginTest, theChannelLogsInAndTheServersFollow) {
    setChannel();
    Settings::device().set("loginType_jp", "DORVA");
    enter(JsonValue::object({{"logout", "true"}}));
    EXPECT_EQ(take().find("init"), std::string::npos) << "after a logout the player chooses";
    enter();
    EXPECT_NE(take().find("init"), std::string::npos);
    EXPECT_EQ(Settings::device().getText("loginType_jp"), "DORVA");

    press("m_pMenuItemFastLogin");
    EXPECT_EQ(take(), R"(login{"loginType":"FACEBOOK"} )");
    press("m_pMenuItemWeibo");
    EXPECT_EQ(take(), R"(login{"loginType":"DORVA"} )");
    EXPECT_TRUE(Loading::instance()->isVisible());
    pass(5);
    EXPECT_FALSE(Loading::instance()->isVisible()) << "whatever the channel does";

    MLoginServer::sdkLogin_setUid_session("u", "s");
    press("m_pMenuItemFastLogin");
    EXPECT_EQ(take(), "") << "one login at a time";
    pass(2);
    EXPECT_TRUE(VScene::running<VLoginAccountNew>());
    MLoginServer::setLoginResult(JsonValue::parse(Accepted)["data"]);
    pass(1.5);
    EXPECT_TRUE(VScene::running<VGameServer>());
}

TEST_F(LoginTest, aFailureOfTheChannelIsToldAndAnotherTryIsFree) {
    setChannel();
    enter();
    MLoginServer::sdkLogin_setUid_session("u", "s");
    Notifications::post("vantorix_login_fail");
    pass(0.5);
    EXPECT_FALSE(seen("登陆失败"));
    pass(1);
    EXPECT_TRUE(seen("登陆失败"));
    press("m_pMenuItemOK");
    take();
    press("m_pMenuItemWeibo");
    EXPECT_EQ(take(), R"(login{"loginType":"DORVA"} )");
}

TEST_F(LoginTest, oneOfTheListLogsInWithOnePress) {
    save({"aa", "bb"}, 2);
    enter();
    EXPECT_TRUE(seen("bb"));
    press("m_pMenuItemExpand");
    EXPECT_EQ(rows(), "aa[bb]");
    tap(Vec2{1010, 290});
    pass(0.5);
    EXPECT_FALSE(seen("aa")) << "a touch beside it closes it";
    EXPECT_TRUE(fields().empty()) << "and does nothing else";
    tap(seen("m_pMenuItemRequest"));
    EXPECT_TRUE(Audio::isEffectPlaying("download/sounds/effects/botton.mp3"));
    pass(0.5);
    EXPECT_EQ(fields().size(), 4u);
    press("m_pUIMenuItemBack");

    press("m_pMenuItemExpand");
    press("aa");
    EXPECT_EQ(rows(), "[aa]bb");
    EXPECT_EQ(saved(), "aa bb - aa");
    EXPECT_TRUE(fields().empty());
    press("m_pMenuItemSaved");
    EXPECT_EQ(requests.dataOf(0)[1].write(), R"(["account.login","aa","pass-aa"])");
    requests.answer(R"({"err_id": 0, "data": {"error": 100173}})");
    pass(0.5);
    ASSERT_EQ(fields().size(), 2u) << "the form comes for who was refused";
    EXPECT_EQ(fields()[0]->text() + ' ' + fields()[1]->text(), "aa pass-aa");
    EXPECT_TRUE(seen("m_pLabelDown"));
}

TEST_F(LoginTest, forgettingAnAccountLeavesTheOthersInOrder) {
    save({"aa", "bb", "cc", "dd"}, 3);
    enter();
    press("m_pMenuItemExpand");
    const auto forget = [this](int row, int button = 0) {
        tap(at(list()->cellAt(row, 0)->children()[0], 0, button, button).node());
        pass(0.5);
        press("m_pMenuItemOK");
    };
    forget(1);
    EXPECT_EQ(saved(), "bb cc dd - cc");
    EXPECT_EQ(rows(), "bb[cc]") << "the mark goes with its account";
    forget(2, 5);
    EXPECT_EQ(saved(), "bb dd - dd");
    EXPECT_EQ(rows(), "bb[dd]");
    forget(2);
    EXPECT_EQ(saved(), "bb - bb");
    Settings::device().set("fastloginId", "guest");
    forget(1);
    EXPECT_EQ(saved(), "- ");
    EXPECT_EQ(SavedAccounts::chosenPassword() + SavedAccounts::guestId(), "");
    EXPECT_FALSE(seen("其他账号登录")) << "the list has closed";
    press("m_pMenuItemAccount");
    press("其他账号登录");
    EXPECT_EQ(fields().size(), 2u) << "there is still a way in";
}

TEST_F(LoginTest, theFormSaysWhatWasWrongAndRemembersWhoGotIn) {
    save({"aa"}, 1);
    enter();
    press("m_pMenuItemExpand");
    press("其他账号登录");
    fill({"liubei", "peach"});
    struct Case {
        const char* reply;
        bool isNameWrong, isPasswordWrong;
    };
    for (const auto& [reply, isNameWrong, isPasswordWrong] :
         {Case{R"({"err_id": 0, "data": {"error": 100330}})", true, false},
          {R"({"err_id": 0, "data": {"error": 100173}})", false, true}}) {
        press("m_pUIMenuItemLogin");
        EXPECT_EQ(requests.dataOf(0)[1].write(), R"(["account.login","liubei","peach"])");
        requests.answer(reply);
        EXPECT_EQ(seen("m_pLabelUp") != nullptr, isNameWrong) << reply;
        EXPECT_EQ(seen("m_pLabelDown") != nullptr, isPasswordWrong) << reply;
        EXPECT_FALSE(MLoginServer::isLogin());
        EXPECT_EQ(saved(), "aa - aa");
    }
    for (const char* reply : {R"({"err_id": 100179, "data": {"msg": "maintenance"}})",
                              R"({"err_id": 100179, "err_msg": "maintenance"})"}) {
        press("m_pUIMenuItemLogin");
        requests.answer(reply);
        pass(0.5);
        EXPECT_TRUE(seen("maintenance")) << reply;
        press("m_pMenuItemOK");
    }
    press("m_pUIMenuItemLogin");
    requests.answer(Accepted);
    pass(0.5);
    EXPECT_EQ(saved(), "aa liubei - liubei");
    EXPECT_TRUE(VScene::running<VGameServer>());
}

TEST_F(LoginTest, aReplyThatComesTooLateChangesNothingOnThePage) {
    enter();
    press("m_pMenuItemExpand");
    press("其他账号登录");
    fill({"liubei", "peach"});
    press("m_pUIMenuItemLogin");
    press("m_pUIMenuItemBack");
    requests.answer(Accepted);
    pass(1);
    EXPECT_TRUE(VScene::running<VLoginAccountNew>());
    EXPECT_EQ(saved(), "- ");
    EXPECT_TRUE(MLoginServer::isLogin());
}

TEST_F(LoginTest, registersWhatIsLongEnoughAndTypedTwice) {
    save({"aa"}, 1);
    enter();
    press("m_pMenuItemRequest");
    for (const auto& [name, password] : {std::pair{"abcde", "secret"}, {"刘备关羽张飞", "abcde"}}) {
        fill({name, password, password});
        press("m_pUIMenuItemRegister");
        EXPECT_TRUE(requests.sent.empty());
        press("m_pMenuItemOK");
    }
    fill({"刘备关羽张飞", "secret", "Secret", "a@b"});
    press("m_pUIMenuItemRegister");
    EXPECT_TRUE(requests.sent.empty());
    EXPECT_TRUE(seen("m_pLabelPWConfirm"));

    fill({"刘备关羽张飞", "secret", "secret"});
    press("m_pUIMenuItemRegister");
    EXPECT_FALSE(seen("m_pLabelPWConfirm"));
    EXPECT_EQ(requests.dataOf(0)[1].write(), R"(["account.register","刘备关羽张飞","secret","a@b",1])");
    requests.answer(Accepted);
    pass(0.5);
    EXPECT_EQ(saved(), "aa 刘备关羽张飞 - 刘备关羽张飞");
    EXPECT_TRUE(VScene::running<VGameServer>());
}

TEST_F(LoginTest, aGuestIsBoundInPlace) {
    save({"aa"}, 1);
    SavedAccounts::add("游客", "");
    enter();
    press("m_pMenuItemExpand");
    press("游客");
    press("m_pMenuItemSaved");
    EXPECT_EQ(fields().size(), 2u) << "for want of a password";
    press("m_pUIMenuItemBack");
    EXPECT_FALSE(seen("m_pMenuItemRequest"));
    press("m_pMenuItemBinding");
    fill({"liubei", "secret", "secret"});
    press("m_pUIMenuItemRegister");
    EXPECT_EQ(requests.dataOf(0)[1][4].asInt(), 0);
    requests.answer(Accepted);
    EXPECT_EQ(saved(), "aa liubei - liubei");
}

TEST_F(LoginTest, aGuestMayBindAtOnceAndNobodyElseWhosePasswordIsGone) {
    for (const bool isGuest : {true, false}) {
        SavedAccounts::append(isGuest ? "游客" : "liubei", "");
        SavedAccounts::choose(SavedAccounts::count());
        enter();
        EXPECT_EQ(seen("m_pMenuItemBinding") != nullptr, isGuest);
        EXPECT_EQ(seen("m_pMenuItemRequest") != nullptr, !isGuest);
    }
}

TEST_F(LoginTest, thePlatformBindsTheGuestToAMailAddress) {
    SavedAccounts::append("游客", "");
    Settings::device().set("fastloginId", "77");
    Settings::device().set("fastloginPassword", "seven");
    MCTovel::instance()->setPlatform({"http://p/", "http://p/login.html", "key"});
    enter();
    VLoginRegisterTovel::create()->show(JsonValue::object({{"type", "binding"}}));
    pass(0.5);
    fill({"a@b", "a&b+c%", "a&b+c%"});
    press("m_pUIMenuItemRegister");
    requests.answer("<e><b><ns1:loginResponse><loginReturn>s</loginReturn></ns1:loginResponse></b></e>");
    EXPECT_EQ(requests.sent[0].request.post,
              "sessionId=s&tmp_email=77&tmp_password=seven&email=a%40b&password=a%26b%2Bc%25&hash=" +
                  CMD5Checksum::GetMD5OfString("77sevena@ba&b+c%key"));
    requests.answer(R"({"state": 1})");
    requests.answer(JsonValue::parse(Accepted)["data"].write());
    pass(1);
    EXPECT_EQ(saved(), "a@b - a@b");
    EXPECT_TRUE(VScene::running<VGameServer>());
}

TEST_F(LoginTest, aChangedPasswordIsSavedForItsAccountAlone) {
    save({"aa", "bb"}, 1);
    enter();
    const auto form = VLoginPasswordModify::create("bb");
    form->show();
    pass(0.5);
    fill({"bb", "pass-bb", "newest", "newest"});
    form->updateData({});
    pass(0.5);
    EXPECT_TRUE(seen("密码修改成功!"));
    EXPECT_EQ(SavedAccounts::password(2) + ' ' + SavedAccounts::chosenPassword(), "newest pass-aa");
}

// --- The server list

TEST_F(LoginTest, theServerOfTheLastTimeElseTheFirstRecommended) {
    struct Case {
        int remembered;
        const char* states;
        int chosen;
    };
    for (const auto& [remembered, states, chosen] :
         {Case{0, "1323", 1}, {4, "1323", 3}, {5, "1323", 1}, {-1, "12", 0}, {1, "", 0}}) {
        Settings::device().set("serverIdIndex", remembered);
        JsonValue servers = JsonValue::list();
        for (const char* state = states; *state; ++state)
            servers.append(JsonValue::object({{"server_status", std::string(1, *state)}}));
        MGameServer::instance()->showView(JsonValue::object({{"game_server", servers}}), nullptr);
        EXPECT_EQ(MGameServer::get_gameServerId(), chosen) << remembered << " of " << states;
    }
}

TEST_F(LoginTest, anotherServerIsChosenFromTheTable) {
    JsonValue servers = JsonValue::list();
    for (const char* id : {"1", "2", "3", "4", "5"})
        servers.append(JsonValue::object(
            {{"server_id", id}, {"server_name", std::string("name") + id}, {"server_status", "2"}}));
    MGameServer::instance()->showView(JsonValue::object({{"game_server", servers}}), nullptr);
    MGameServer::showServerList();
    pass(0.5);
    EXPECT_TRUE(seen("1区  name1"));
    press("m_pMenuItemServ");
    pass(1);
    for (const int badge : {3, 4, 5, 6, 7})
        EXPECT_EQ(at(VScene::running(), 0, 0, badge).node()->isVisible(), badge == 5) << badge;
    press("name3");
    EXPECT_TRUE(seen("3区  name3"));
    EXPECT_FALSE(seen("name4"));
    EXPECT_EQ(Settings::device().getInt("serverIdIndex"), 3);
    EXPECT_EQ(MGameServer::getServerNum(), 3);
}

TEST_F(LoginTest, whoHasNoServerIsNotLeftAskingForOne) {
    MGameServer::instance()->showView();
    MGameServer::showServerList();
    pass(0.5);
    press("m_pMenuItemStart");
    EXPECT_TRUE(requests.sent.empty());
    press("切换账号");
    EXPECT_TRUE(VScene::running<VLoginAccountNew>());
}

TEST_F(LoginTest, backFromTheMakingOfAPlayerTheSessionStillStands) {
    MUpdate::instance()->registDependencies({}, [] { MGameServer::instance()->go(); });
    MGameServer::instance()->showView(JsonValue::parse(Accepted)["data"], nullptr);
    MGameServer::showServerList();
    pass(0.5);
    const auto arrive = [this] {
        EXPECT_TRUE(VScene::running<VPlayerDataCreate>());
        ASSERT_EQ(requests.sent.size(), 1u);
        EXPECT_EQ(requests.dataOf(0)[1][0].asText(), "game.get_random_name");
        requests.answer(R"({"err_id": 0, "data": []})");
    };
    const auto load = [&] {
        ASSERT_EQ(requests.sent.size(), 1u);
        EXPECT_EQ(requests.dataOf(0)[1][0].asText(), "game.load");
        requests.answer(R"({"err_id": 0, "data": {"sid": "", "resources": {"hot_version": ")" +
                        MUpdate::instance()->getHotversion() + R"("}}})");
        pass(1);
        arrive();
    };
    press("m_pMenuItemStart");
    load();
    MGameServer::showServerList(JsonValue::object({{"lastScene", "CreatePlyer"}}));
    pass(0.5);
    press("m_pMenuItemStart");
    arrive();

    MGameServer::showServerList(JsonValue::object({{"lastScene", "CreatePlyer"}}));
    pass(0.5);
    press("m_pMenuItemServ");
    pass(1);
    press("one");
    press("m_pMenuItemStart");
    load();
}

}  // namespace
