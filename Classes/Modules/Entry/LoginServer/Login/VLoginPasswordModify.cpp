/*
 * Shows a form for a new password and, once the change is reported through updateData, brings the
 * passwords kept on the device into line. The chosen account and the numbered list are stored
 * apart, so each is updated on its own.
 */
#include "Classes/Modules/Entry/LoginServer/Login/VLoginPasswordModify.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Entry/LoginServer/SavedAccounts.h"
#include "Classes/ViewBase/Dialogs/VWPrompt.h"

const ViewBindings<VLoginPasswordModify> VLoginPasswordModify::bindings = {
    PasswordForm::bindings,
    {
        {"m_pUIMenuItemOK", &VLoginPasswordModify::m_pUIMenuItemOK},
        {"onMenuOK", &VLoginPasswordModify::onMenuOK, silent},
    }};

Ref<VLoginPasswordModify> VLoginPasswordModify::create(const std::string& account) {
    Ref<VLoginPasswordModify> form = loadView<VLoginPasswordModify>("login_password_modify.ccbi");
    // The name field is made in onLoaded, so this relies on loadView having run it.
    if (form) form->m_name->setText(account);
    return form;
}

void VLoginPasswordModify::onLoaded() {
    m_name = addField({.place = {700, 489}, .placeholder = MailHint});
    addField({.place = {700, 409}, .placeholder = PasswordHint, .isPassword = true});  // The old one.
    addPasswordFields({700, 329}, {700, 249});
}

void VLoginPasswordModify::updateData(const JsonValue& data) {
    PasswordForm::updateData(data);
    const std::string name = m_name->text(), password = m_password->text();
    // The form with name and password is needed: choosing by number leaves the password alone when
    // the name is already the chosen one.
    if (SavedAccounts::chosenName() == name) SavedAccounts::choose(name, password);
    // Zero means that the name isn't in the list, and then nothing is replaced.
    if (const int number = SavedAccounts::find(name)) SavedAccounts::replace(number, name, password);
    // Hung on the parent because this form leaves right afterwards and would take the prompt with
    // it.
    if (const auto prompt = VWPrompt::createFromCCB(nullptr, {.body = MLanguage::getString("密码修改成功!")}))
        prompt->addTo(parent());
    exit();
}
