#pragma once

#include "Classes/Modules/LoginServer/Login/AccountForm.h"
#include "Classes/ViewBase/LoadView.h"

// Makes a new account of the game, or, with {"type": "binding"}, one in place of the device's guest account.
class VLoginAccountRegister : public AccountForm {
public:
    static Ref<VLoginAccountRegister> create() {
        return loadView<VLoginAccountRegister>("login_register.ccbi");
    }
    static const ViewBindings<VLoginAccountRegister> bindings;

    VLoginAccountRegister();
    void onLoaded();
    void onEnter() override;

private:
    void onMenuBack() { exit(); }
    void onMenuRegister();
    void onRegistered();

    Ref<UIMenuItemImage> m_pUIMenuItemBack;
    Ref<UIMenuItemImage> m_pUIMenuItemRegister;
    Ref<Label> m_pLabelPWConfirm;  // The passwords differ.
    Ref<Sprite> m_pSpriteTop;
    Ref<Label> m_pLableText;
    Ref<EditBox> m_name, m_password, m_again, m_mail;
};

// Changes the password of a saved account, once the account platform has changed it.
class VLoginPasswordModify : public AccountForm {
public:
    static Ref<VLoginPasswordModify> create(const std::string& account);
    static const ViewBindings<VLoginPasswordModify> bindings;

    VLoginPasswordModify();
    void updateData(const JsonValue& data) override;  // The platform has accepted the change.

private:
    void onMenuBack() { exit(); }
    void onMenuOK();

    Ref<UIMenuItemImage> m_pUIMenuItemBack;
    Ref<UIMenuItemImage> m_pUIMenuItemOK;
    Ref<Label> m_pLabelPWConfirm;
    Ref<Sprite> m_pSpriteTop;
    Ref<Label> m_pLableText;
    Ref<EditBox> m_name, m_old, m_new, m_again;
};

// Makes an account of the publisher's platform, or binds the device's guest account to one.
class VLoginRegisterTovel : public AccountForm {
public:
    static Ref<VLoginRegisterTovel> create() {
        return loadView<VLoginRegisterTovel>("login_register_tovel.ccbi");
    }
    static const ViewBindings<VLoginRegisterTovel> bindings;

    VLoginRegisterTovel();
    void onLoaded();
    void onEnter() override;

private:
    void onMenuBack() { exit(); }
    void onMenuRegister();

    Ref<UIMenuItemImage> m_pUIMenuItemBack;
    Ref<UIMenuItemImage> m_pUIMenuItemRegister;
    Ref<Label> m_pLabelPWConfirm;
    Ref<Sprite> m_pSpriteTop;
    Ref<Label> m_pLableText;
    Ref<EditBox> m_name, m_password, m_again;
};
