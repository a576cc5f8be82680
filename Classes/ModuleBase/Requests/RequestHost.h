#pragma once

#include <functional>
#include <string>

#include "engine/core/JsonValue.h"
#include "engine/work/Http.h"

// What the request client needs of the rooms around it. The start-up fills it in, a test with its doubles;
// what is left out does nothing.
struct RequestHost {
    // --- The player
    struct Prompt {
        std::string text;
        std::string button;
        std::function<void()> then = nullptr;  // Once the player has confirmed.
        bool isPlain = false;                  // Nobody knows what the text holds: no markup.
        bool canGiveUp = false;                // Beside the button a way to the login, for `logInAgain`.
        bool endsLogin = false;
    };
    std::function<void(bool visible)> showBusy = [](bool) {};
    std::function<void(const Prompt&)> prompt = [](const Prompt&) {};
    // The login has ended, and what follows a "yes"; there is no other button.
    std::function<void(const std::string& text, std::function<void()> then)> confirm = [](auto&, auto) {};
    // Is a dialog that says so still there?
    std::function<bool()> isEndingLogin = [] { return false; };
    std::function<void(const std::string& text)> toast = [](auto&) {};
    std::function<std::string(const std::string& text)> translate = [](auto& text) { return text; };
    // Empty when the table has none.
    std::function<std::string(int errorId)> errorText = [](int) { return std::string(); };

    // --- The session
    struct Session {
        bool isLoggedIn = true;
        std::string gameServer;   // Where commands go.
        std::string loginServer;  // Where account commands go.
        std::string sessionId;
        std::string gameUid;   // The account's on that server.
        std::string loginUid;  // The player's; empty before the login.
        std::string hotVersion;
    };
    std::function<Session()> session = [] { return Session{}; };
    // Every good reply may tell the server's clock; `sentAt` is this device's, in seconds.
    std::function<void(long sentAt, const JsonValue& data)> learnClock = [](long, auto&) {};
    // Hands the data of a good reply to all managers. A whole record replaces what they know.
    std::function<void(const JsonValue& data, bool isWholeRecord)> merge = [](auto&, bool) {};
    // What the managers know may be out of date.
    std::function<void()> doubt = [] {};

    // --- Ways on
    std::function<void()> logInAgain = [] {};
    std::function<void()> askRouter = [] {};
    std::function<std::string()> newestVersion = [] { return std::string(); };
    std::function<void()> openUpgradePage = [] {};

    std::function<void(HttpRequest, Http::Handler)> send = [](HttpRequest request, Http::Handler handler) {
        Http::send(std::move(request), std::move(handler));
    };
};
