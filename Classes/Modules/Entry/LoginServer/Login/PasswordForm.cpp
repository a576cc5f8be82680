/*
 * Checks a password that is typed twice and carries a new account on to the server list. A derived
 * form sets m_name and calls addPasswordFields before it uses the checks or enterAsNewAccount,
 * since these read the fields without testing them.
 */
#include "Classes/Modules/Entry/LoginServer/Login/PasswordForm.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Entry/GameServer/MGameServer.h"
#include "Classes/Modules/Entry/LoginServer/MLoginAccount.h"
#include "Classes/Modules/Entry/LoginServer/SavedAccounts.h"
#include "Classes/ViewBase/Dialogs/VWConfirmExt.h"
#include "engine/core/Text.h"

const ViewBindings<PasswordForm> PasswordForm::bindings = {
    {"m_pUIMenuItemBack", &PasswordForm::m_pUIMenuItemBack},
    {"m_pLabelPWConfirm", &PasswordForm::m_pLabelPWConfirm},
    {"m_pSpriteTop", &PasswordForm::m_pSpriteTop},
    {"m_pLableText", &PasswordForm::m_pLableText},
    {"onMenuBack", &PasswordForm::exit, silent},
};

PasswordForm::PasswordForm()
    : AccountForm({.swallow = true, .show = Animation::Scale, .hide = Animation::Scale, .modal = true}) {}

void PasswordForm::onEnter() {
    AccountForm::onEnter();
    at(m_pLabelPWConfirm).visible(false);
    if (!isBinding()) return;
    at(m_pSpriteTop).picture("text/txt_d_zh.png");
    for (const int label : {1, 2, 3}) at(this, 10, 0, label).text(MLanguage::getString("绑定"));
}

void PasswordForm::addPasswordFields(Vec2 first, Vec2 again) {
    m_password = addField({.place = first, .placeholder = PasswordHint, .isPassword = true});
    m_again = addField({.place = again, .placeholder = AgainHint, .isPassword = true});
}

// Counts characters, not bytes. The answer is false even if no dialog could be made.
bool PasswordForm::isLongEnough(const EditBox& input) {
    constexpr int Shortest = 6;
    if (countCharacters(input.text()) >= Shortest) return true;
    const std::string complaint = MLanguage::getString("账号或者密码长度小于6位!");
    if (const auto dialog = VWConfirmExt::createFromCCB(nullptr, {.body = complaint})) dialog->addTo(this);
    return false;
}

// Only the first field is measured, as the second must equal it anyway. A password that is too
// short returns before the label about the difference is touched.
bool PasswordForm::isPasswordGood() {
    if (!isLongEnough(*m_password)) return false;
    const bool isSame = m_password->text() == m_again->text();
    at(m_pLabelPWConfirm).visible(!isSame);
    return isSame;
}

void PasswordForm::enterAsNewAccount() {
    const std::string name = m_name->text(), password = m_password->text();
    // Binding looks up the place of the account chosen so far, so this must come before choose
    // puts the new name there. A place of 3 is used as it is, anything below 1 becomes 1.
    if (isBinding())
        SavedAccounts::replace(std::max(1, SavedAccounts::find(SavedAccounts::chosenName())), name, password);
    else
        SavedAccounts::append(name, password);
    SavedAccounts::choose(name, password);
    MGameServer::showServerList(
        JsonValue::object({{"loginType", "NewRegister"}, {"lastScene", "NewRegister"}}));
}
