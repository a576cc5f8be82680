#pragma once

#include <deque>
#include <string>
#include <vector>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "platform/Device.h"

// The rooms around the request client, as doubles. What the player and the managers would notice is written
// down in words; what the client sends waits here until the test answers it.
class Requests {
public:
    explicit Requests(std::string& log) : m_log(log) {
        Device::pretend({.macAddress = "02:00:00:00:00:00"});  // Else it is kept in the settings.
        RequestHost host;
        host.showBusy = [this](bool visible) { note(visible ? "busy" : "free"); };
        host.prompt = [this](const RequestHost::Prompt& prompt) {
            note("[" + prompt.text + "|" + prompt.button + (prompt.canGiveUp ? "|away]" : "]"));
            prompts.push_back(prompt.then);
        };
        host.confirm = [this](const std::string& text, std::function<void()> then) {
            note("[" + text + "?]");
            prompts.push_back(std::move(then));
        };
        host.isEndingLogin = [this] { return isEndingLogin; };
        host.toast = [this](const std::string& text) { note("(" + text + ")"); };
        host.errorText = [](int errorId) { return errorId == 5 ? "five" : ""; };
        host.session = [this] {
            return RequestHost::Session{
                isLoggedIn, "http://game/s1/server.do", "http://login", "sid", "g7", "l7", "12"};
        };
        host.learnClock = [this](long sentAt, const JsonValue&) { lastSentAt = sentAt, note("clock"); };
        host.merge = [this](const JsonValue& data, bool) { note("merge" + data.write()); };
        host.doubt = [this] { note("doubt"); };
        host.logInAgain = [this] { note("relogin"); };
        host.askRouter = [this] { note("router"); };
        host.newestVersion = [] { return "3.1"; };
        host.openUpgradePage = [this] { note("upgrade"); };
        host.send = [this](HttpRequest request, Http::Handler handler) {
            sent.push_back({std::move(request), std::move(handler)});
        };
        MNetwork::instance()->setUp({.cipherKey = Key, .signatureSalt = Salt}, std::move(host));
    }

    ~Requests() { Device::pretend({}); }

    void note(const std::string& word) { m_log += word + " "; }

    // The oldest request that waits is answered.
    void answer(const HttpAnswer& answer) {
        const auto handler = std::move(sent.front().handler);
        sent.pop_front();
        handler(answer);
    }
    // As a server without a cipher would: the client takes that too.
    void answer(const std::string& body) { answer({.status = 200, .body = body}); }
    // Also what sets out behind them. Gives the commands.
    std::string answerAll() {
        std::string commands;
        while (!sent.empty()) {
            commands += dataOf(0)[1].write();
            answer(R"({"err_id": 0, "data": {}})");
        }
        return commands;
    }
    void forget() {
        MNetwork::instance()->onLogout();
        sent.clear();
    }
    void loseConnection() { answer(HttpAnswer{.code = 7}); }
    void confirmPrompt() {
        const auto then = prompts.back();
        prompts.pop_back();
        if (then) then();
    }
    // What a waiting command said: [[uid, time, time, serial], command].
    JsonValue dataOf(int index) const {
        const std::string text = HCCryptor(Key).decryptDataToString(*sent[index].request.post);
        return JsonValue::parse(JsonValue::parse(text)["data"].asText());
    }

    static constexpr const char* Key = "0123456789abcdef";
    static constexpr const char* Salt = "saltysalt";

    struct Sent {
        HttpRequest request;
        Http::Handler handler;
    };
    std::deque<Sent> sent;
    std::vector<std::function<void()>> prompts;
    bool isEndingLogin = false;  // Its dialog is open.
    bool isLoggedIn = true;
    long lastSentAt = 0;  // What was answered last.

private:
    std::string& m_log;
};
