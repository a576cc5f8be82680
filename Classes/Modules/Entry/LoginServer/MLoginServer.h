#pragma once

#include <string>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"

// The switchboard of a session: what the router said, who is logged in, and the ways in and out.
class MLoginServer : public Module {
public:
    static MLoginServer* instance();

    // Where the router is, and the web page for changing a password: settings of this build.
    void setUp(std::string routerUrl, std::string passwordUrl);

    // Asks the router for the login server.
    static void rout(ForView<> answered = {});
    // What it said; empty before it has.
    static std::string getUrl();
    static std::string getVersion();
    static std::string getNewLoginUrl();
    static std::string passwordURL();

    static void enterLogo();
    // Opens the account entry, or the server list if somebody is logged in.
    static void login();
    static bool isLogin();
    static void setLoginResult(const JsonValue& result);
    static std::string playerUid();

    // Every manager forgets the player; the page stays.
    static void logout();
    // The same, and from the logo on everything anew, whatever is showing.
    static void relogin();

    // The channel's own login has reported a user.
    static void sdkLogin_setUid_session(const std::string& uid, const std::string& session);
    static bool getLoginSdk();

    // Clears away all that lies above the pages, but for the two busy overlays.
    static void initNotificationNode();

private:
    std::string m_routerUrl;
    std::string m_passwordUrl;
    JsonValue m_router;
    JsonValue m_loginResult;
    bool m_channelLogin = false;
};
