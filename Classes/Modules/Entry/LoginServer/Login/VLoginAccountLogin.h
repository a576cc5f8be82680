#pragma once

#include "Classes/Modules/Entry/LoginServer/Login/AccountForm.h"
#include "Classes/Modules/Entry/LoginServer/MLoginAccount.h"
#include "Classes/ViewBase/LoadView.h"

// Logs an account in by name and password, and remembers it on this device.
class VLoginAccountLogin : public AccountForm {
public:
    using Verdict = MLoginAccount::Verdict;

    static Ref<VLoginAccountLogin> create() { return loadView<VLoginAccountLogin>("login_login.ccbi"); }
    static const ViewBindings<VLoginAccountLogin> bindings;

    VLoginAccountLogin() : AccountForm({.swallow = true}) {}
    // Goes on to the servers with an account that was accepted.
    static void enter(const std::string& name, const std::string& password);
    // What to start with: an account that was saved before.
    void fill(const std::string& name, const std::string& password);
    void showFlaw(Verdict verdict);
    void onLoaded();

private:
    void onMenuBack();
    void onMenuLogin();

    Ref<UIMenuItemImage> m_pUIMenuItemBack;
    Ref<UIMenuItemImage> m_pUIMenuItemLogin;
    Ref<Label> m_pLabelUp;    // The name isn't known.
    Ref<Label> m_pLabelDown;  // The password is wrong.
    Ref<EditBox> m_name;
    Ref<EditBox> m_password;
};
