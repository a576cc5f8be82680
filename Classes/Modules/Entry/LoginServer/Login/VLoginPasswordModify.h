#pragma once

#include <string>

#include "Classes/Modules/Entry/LoginServer/Login/PasswordForm.h"

// Changes the password of a saved account, once the account platform has changed it. No page leads here.
class VLoginPasswordModify : public PasswordForm {
public:
    static Ref<VLoginPasswordModify> create(const std::string& account);
    static const ViewBindings<VLoginPasswordModify> bindings;

    void onLoaded();
    void updateData(const JsonValue& data) override;  // The platform has accepted the change.

private:
    void onMenuOK() { isPasswordGood(); }

    Ref<UIMenuItemImage> m_pUIMenuItemOK;
};
