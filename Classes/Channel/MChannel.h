#pragma once

#include <string>

#include "Classes/ModuleBase/Module.h"

// The game's side of the channel's own classes in the phone's shell: what it tells them, and what they call.
class MChannel : public Module {
public:
    static MChannel* instance();
    static void listenToShell();

    // Through the plugin; see MPlugin.
    static void login(const JsonValue& parameters);
    static void pay(const JsonValue& parameters);
    static void loginSdkOut();

    // The server on which a player is being made: {"serverId": "1"}.
    static void setServer_tw(const JsonValue& server) { callWith("setServer_tw", server); }
    // Who has entered the city: {"url", "serverId", "roleId", "roleName"}.
    static void setRole_tw(const JsonValue& role) { callWith("setRole_tw", role); }
    static void killLogin(const JsonValue& parameters) { callWith("killLogin", parameters); }
    static void bindAccount(const JsonValue& parameters) { callWith("bindAccount", parameters); }
    static void fbShare(const JsonValue& parameters) { callWith("fbShare", parameters); }
    static void fbInvite(const JsonValue& parameters) { callWith("fbInvite", parameters); }

    // Of the package that a store delivers beside the app.
    static void retryDownload(const JsonValue& parameters) { callWith("retryDownload", parameters); }
    static int getExpansionStatus(const JsonValue& of) { return callWith("getExpansionStatus", of).asInt(); }
    static int getExpansionProgress(const JsonValue& of) {
        return callWith("getExpansionProgress", of).asInt();
    }
    static std::string getExteralPakageDir();

    static void loginOut();
    static void openFacebook();
    static void openTwitter();

private:
    static JsonValue callWith(const char* method, const JsonValue& parameters);
    void onLogin(const JsonValue& user);
    void onPay(const JsonValue& result);
    static void onfbShare();

    int m_payResults = 0;
};
