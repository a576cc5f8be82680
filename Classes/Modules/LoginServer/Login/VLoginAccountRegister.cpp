/*
 * Runs three account forms: registering with the game, changing a password, and registering with
 * the publisher's platform. Each lays out its fields over a loaded layout and checks them when its
 * button is pressed. The two registering forms send the account off and, once it is accepted,
 * store it through save(), which also leads on to the game servers. The password form stores the
 * new password in updateData(). What they share is SavedAccounts: the account now chosen, and the
 * numbered list of known ones.
 */
#include "Classes/Modules/LoginServer/Login/VLoginAccountRegister.h"

#include <algorithm>

#include "Classes/Channel/MCTovel.h"
#include "Classes/Modules/Language/MLanguage.h"
#include "Classes/Modules/LoginServer/MLoginAccount.h"
#include "Classes/Modules/LoginServer/SavedAccounts.h"
#include "Classes/ViewBase/Dialogs/VWPrompt.h"
#include "engine/input/EditBox.h"

namespace {

// Shared by all three forms, so a change here alters each of them.
constexpr VWidget::Manner Form{
    .swallow = true, .show = VWidget::Animation::Scale, .hide = VWidget::Animation::Scale, .modal = true};
constexpr const char* AccountHint = "请输入6到15位账号";
constexpr const char* PasswordHint = "请输入6到15位密码";
constexpr const char* AgainHint = "请再次输入上方密码";
// Also the hint of the name field in the password form and the platform form, where a mail address
// serves as the account's name.
constexpr const char* MailHint = "请输入正确的邮箱以便账号安全";

// A form that was given no value has no type either, and so registers a new account.
bool isBinding(const View& form) { return form.value()["type"].asText() == "binding"; }

// The title and the button speak of binding.
void showBinding(View& form, Sprite* title) {
    at(title).picture("text/txt_d_zh.png");
    for (const int label : {1, 2, 3}) at(&form, 10, 0, label).text(MLanguage::getString("绑定"));
}

// A bound account takes the guest's place in the list.
void save(const std::string& name, const std::string& password, bool binding) {
    // Looked up before choose(), which changes the chosen name; afterwards the guest could no
    // longer be found by it.
    const int guest = SavedAccounts::find(SavedAccounts::chosenName());
    SavedAccounts::choose(name, password);
    if (binding)
        SavedAccounts::replace(std::max(1, guest), name, password);
    else
        SavedAccounts::append(name, password);
    // Comes last, so that the choice and the list already hold the account when the server page
    // opens.
    MLoginAccount::instance()->showGameServer(
        JsonValue::object({{"loginType", "NewRegister"}, {"lastScene", "NewRegister"}}));
}

}  // namespace

// --- VLoginAccountRegister

const ViewBindings<VLoginAccountRegister> VLoginAccountRegister::bindings = {
    {"m_pUIMenuItemBack", &VLoginAccountRegister::m_pUIMenuItemBack},
    {"m_pUIMenuItemRegister", &VLoginAccountRegister::m_pUIMenuItemRegister},
    {"m_pLabelPWConfirm", &VLoginAccountRegister::m_pLabelPWConfirm},
    {"m_pSpriteTop", &VLoginAccountRegister::m_pSpriteTop},
    {"m_pLableText", &VLoginAccountRegister::m_pLableText},
    {"onMenuBack", &VLoginAccountRegister::onMenuBack, silent},
    {"onMenuRegister", &VLoginAccountRegister::onMenuRegister, silent},
};

VLoginAccountRegister::VLoginAccountRegister() : AccountForm(Form) {}

void VLoginAccountRegister::onLoaded() {
    // Hidden until areSame() finds that the passwords differ.
    at(m_pLabelPWConfirm).visible(false);
    m_name = addField({.place = {655, 490}, .placeholder = AccountHint});
    m_password = addField({.place = {655, 410}, .placeholder = PasswordHint, .isPassword = true});
    m_again = addField({.place = {655, 330}, .placeholder = AgainHint, .isPassword = true});
    m_mail = addField({.place = {655, 250}, .placeholder = MailHint});
}

void VLoginAccountRegister::onEnter() {
    AccountForm::onEnter();
    // Checked on entering and not in onLoaded(), because create() takes no value that could tell
    // the form what it is for.
    if (isBinding(*this)) showBinding(*this, m_pSpriteTop);
}

void VLoginAccountRegister::onMenuRegister() {
    // The lengths are checked first; if one is too short, the passwords aren't compared and the
    // notice stays as it was.
    if (!areLongEnough({m_name, m_password}) || !areSame(*m_password, *m_again, m_pLabelPWConfirm)) return;
    // The guest account goes by the translated word for guest, so the comparison needs the same
    // translation.
    const bool isGuest = SavedAccounts::chosenName() == MLanguage::getString("游客");
    // Nothing is saved here: the list and the choice change only in onRegistered(), once the
    // answer has come.
    MLoginAccount::instance()->newRegister(
        {.name = m_name->text(), .password = m_password->text(), .mail = m_mail->text(), .isNew = !isGuest},
        {this, [](VLoginAccountRegister& form) { form.onRegistered(); }});
}

void VLoginAccountRegister::onRegistered() { save(m_name->text(), m_password->text(), isBinding(*this)); }

// --- VLoginPasswordModify

const ViewBindings<VLoginPasswordModify> VLoginPasswordModify::bindings = {
    {"m_pUIMenuItemBack", &VLoginPasswordModify::m_pUIMenuItemBack},
    {"m_pUIMenuItemOK", &VLoginPasswordModify::m_pUIMenuItemOK},
    {"m_pLabelPWConfirm", &VLoginPasswordModify::m_pLabelPWConfirm},
    {"m_pSpriteTop", &VLoginPasswordModify::m_pSpriteTop},
    {"m_pLableText", &VLoginPasswordModify::m_pLableText},
    {"onMenuBack", &VLoginPasswordModify::onMenuBack, silent},
    {"onMenuOK", &VLoginPasswordModify::onMenuOK, silent},
};

VLoginPasswordModify::VLoginPasswordModify() : AccountForm(Form) {}

Ref<VLoginPasswordModify> VLoginPasswordModify::create(const std::string& account) {
    // The layout may fail to load, and then the caller gets null. This form takes the account's
    // name as an argument, so its fields are added here and not in an onLoaded().
    Ref<VLoginPasswordModify> form = loadView<VLoginPasswordModify>("login_password_modify.ccbi");
    if (!form) return nullptr;
    at(form->m_pLabelPWConfirm).visible(false);
    form->m_name = form->addField({.place = {655, 489}, .placeholder = MailHint});
    // Filled in for the player, but still open to editing; updateData() goes by what the field
    // then holds.
    form->m_name->setText(account);
    form->m_old = form->addField({.place = {655, 409}, .placeholder = PasswordHint, .isPassword = true});
    form->m_new = form->addField({.place = {655, 329}, .placeholder = PasswordHint, .isPassword = true});
    form->m_again = form->addField({.place = {655, 249}, .placeholder = AgainHint, .isPassword = true});
    return form;
}

void VLoginPasswordModify::onMenuOK() {
    if (areLongEnough({m_new})) areSame(*m_new, *m_again, m_pLabelPWConfirm);
}

void VLoginPasswordModify::updateData(const JsonValue& data) {
    AccountForm::updateData(data);
    // Both are read from the fields, so the form has to stay open with its input until the
    // platform has answered.
    const std::string name = m_name->text(), password = m_new->text();
    // The chosen account changes only if it is the one whose password was changed; otherwise the
    // player's choice stays as it is.
    if (SavedAccounts::chosenName() == name) SavedAccounts::choose(name, password);
    // A result of 0 means that the list lacks the name, and then nothing is added to it.
    if (const int number = SavedAccounts::find(name)) SavedAccounts::replace(number, name, password);
    if (const auto prompt = VWPrompt::createFromCCB(nullptr, {.body = MLanguage::getString("密码修改成功!")}))
        prompt->addTo(parent());
    exit();
}

// --- VLoginRegisterTovel

const ViewBindings<VLoginRegisterTovel> VLoginRegisterTovel::bindings = {
    {"m_pUIMenuItemBack", &VLoginRegisterTovel::m_pUIMenuItemBack},
    {"m_pUIMenuItemRegister", &VLoginRegisterTovel::m_pUIMenuItemRegister},
    {"m_pLabelPWConfirm", &VLoginRegisterTovel::m_pLabelPWConfirm},
    {"m_pSpriteTop", &VLoginRegisterTovel::m_pSpriteTop},
    {"m_pLableText", &VLoginRegisterTovel::m_pLableText},
    {"onMenuBack", &VLoginRegisterTovel::onMenuBack, silent},
    {"onMenuRegister", &VLoginRegisterTovel::onMenuRegister, silent},
};

VLoginRegisterTovel::VLoginRegisterTovel() : AccountForm(Form) {}

void VLoginRegisterTovel::onLoaded() {
    at(m_pLabelPWConfirm).visible(false);
    m_name = addField({.place = {655, 465}, .placeholder = MailHint});
    m_password = addField({.place = {655, 370}, .placeholder = PasswordHint, .isPassword = true});
    // The spacing is 95 here, against 80 in the other two forms, as there are only three fields.
    m_again = addField({.place = {655, 275}, .placeholder = AgainHint, .isPassword = true});
}

void VLoginRegisterTovel::onEnter() {
    AccountForm::onEnter();
    if (isBinding(*this)) showBinding(*this, m_pSpriteTop);
}

void VLoginRegisterTovel::onMenuRegister() {
    // Only the password is measured, as the name is meant to be a mail address.
    if (!areLongEnough({m_password}) || !areSame(*m_password, *m_again, m_pLabelPWConfirm)) return;
    const MCTovel::Account account{m_name->text(), m_password->text()};
    // Both requests below end in the same step; save() learns from the form's type whether to
    // replace the guest or append the account.
    const ForView<> done(this, [](VLoginRegisterTovel& form) {
        save(form.m_name->text(), form.m_password->text(), isBinding(form));
    });
    // Binding sends the guest's id and password along with the new account, so that the platform
    // can tie the two together; registering sends the new account alone.
    if (isBinding(*this))
        MCTovel::instance()->bind({SavedAccounts::guestId(), SavedAccounts::guestPassword()}, account, done);
    else
        MCTovel::instance()->regist(account, done);
}
