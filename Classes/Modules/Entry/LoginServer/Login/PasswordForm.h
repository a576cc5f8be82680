#pragma once

#include "Classes/Modules/Entry/LoginServer/Login/AccountForm.h"
#include "Classes/ViewBase/LoadView.h"

// A form in which an account gets a password, which is typed twice. With {"type": "binding"} that account
// takes the place of the device's guest.
class PasswordForm : public AccountForm {
public:
    static const ViewBindings<PasswordForm> bindings;

    void onEnter() override;

protected:
    PasswordForm();

    void addPasswordFields(Vec2 first, Vec2 again);
    // Each tells the player when it isn't.
    bool isLongEnough(const EditBox& input);
    bool isPasswordGood();
    bool isBinding() const { return value()["type"].asText() == "binding"; }
    // The account was made: the device remembers it, and its servers follow.
    void enterAsNewAccount();

    Ref<EditBox> m_name, m_password;

private:
    Ref<UIMenuItemImage> m_pUIMenuItemBack;
    Ref<Label> m_pLabelPWConfirm;  // The passwords differ.
    Ref<Sprite> m_pSpriteTop;
    Ref<Label> m_pLableText;
    Ref<EditBox> m_again;
};
