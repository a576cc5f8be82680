#pragma once

#include "Classes/Modules/Entry/LoginServer/Login/PasswordForm.h"

// Makes a new account of the game, or binds the device's guest to one.
class VLoginAccountRegister : public PasswordForm {
public:
    static Ref<VLoginAccountRegister> create() {
        return loadView<VLoginAccountRegister>("login_register.ccbi");
    }
    static const ViewBindings<VLoginAccountRegister> bindings;

    void onLoaded();

private:
    void onMenuRegister();

    Ref<UIMenuItemImage> m_pUIMenuItemRegister;
    Ref<EditBox> m_mail;
};
