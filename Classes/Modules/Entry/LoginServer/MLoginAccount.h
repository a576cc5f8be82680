#pragma once

#include <string>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"

// Logs accounts in and registers them, and opens the pages between the logo and the game.
class MLoginAccount : public Module {
public:
    // What the login server thinks of name and password.
    enum class Verdict { Accepted, WrongPassword, UnknownName };

    static MLoginAccount* instance();

    void newLogin(const std::string& name, const std::string& password, ForView<Verdict> answered);
    struct Registration {
        std::string name, password, mail;
        bool isNew = true;  // False: it takes the place of the device's guest account.
    };
    void newRegister(const Registration& registration, ForView<> registered);

    // The account entry. After a logout nobody is logged in by the channel without being asked:
    // {"logout": "true"}.
    void openPage(const JsonValue& parameters, View* owner) override;

private:
    void remainNative(JsonValue result, const char* kind);
    void showRefusal(const JsonValue& reply);
};
