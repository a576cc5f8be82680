#pragma once

#include <functional>
#include <string>

#include "Classes/ModuleBase/Requests/MNetwork.h"

// The publisher's account platform, where accounts serve several games. It saves the accounts that it
// accepts on this device, and tells the player of every failure; `done` runs only on success. An operation
// opens a session when there is none or it has expired, but only once.
class MCTovel : public Module {
public:
    struct Account {
        std::string name, password;
    };
    struct Platform {
        std::string url;  // Ends in "/".
        std::string loginUrl;
        std::string key;
    };

    static MCTovel* instance();
    void setPlatform(Platform platform) { m_platform = std::move(platform); }
    bool isAvailable() override;

    // These go on to log into the game: after `done` the servers can be listed.
    void regist(const Account& account, ForView<> done);
    void registTemp(ForView<> done);  // A guest.
    void bind(const Account& guest, const Account& account, ForView<> done);
    void loginGame(const Account& account, ForView<> done);

    // These stay on the platform.
    void login(const Account& account, ForView<> done);
    void modifyPassword(const Account& account, const std::string& newPassword, ForView<> done);

private:
    struct Operation {
        std::function<void(const Operation&)> send;
        bool mayRenew = true;
    };
    using Passed = std::function<void(const JsonValue& reply)>;
    using Form = MNetwork::Form;

    void start(Operation operation);
    void getSession(Operation operation);
    void renew(Operation operation, const std::string& complaint);
    void call(const char* method, JsonValue parameters, Passed passed);
    void post(const char* page, Form form, Passed passed);
    std::string hashOf(const Form& form) const;

    Platform m_platform;
    std::string m_sessionId;
};
