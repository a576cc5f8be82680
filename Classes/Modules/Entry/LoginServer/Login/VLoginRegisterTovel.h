#pragma once

#include "Classes/Modules/Entry/LoginServer/Login/PasswordForm.h"

// Makes an account of the publisher's platform, or binds the device's guest to one. No page leads here.
class VLoginRegisterTovel : public PasswordForm {
public:
    static Ref<VLoginRegisterTovel> create() {
        return loadView<VLoginRegisterTovel>("login_register_tovel.ccbi");
    }
    static const ViewBindings<VLoginRegisterTovel> bindings;

    void onLoaded();

private:
    void onMenuRegister();

    Ref<UIMenuItemImage> m_pUIMenuItemRegister;
};
