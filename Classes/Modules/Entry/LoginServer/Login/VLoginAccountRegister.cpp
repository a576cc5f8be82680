/*
 * Collects name, password and mail and sends them to MLoginAccount as a registration. The same
 * form serves a new account and the binding of a guest; which one it is follows from the chosen
 * name when the button is pressed.
 */
#include "Classes/Modules/Entry/LoginServer/Login/VLoginAccountRegister.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Entry/LoginServer/MLoginAccount.h"
#include "Classes/Modules/Entry/LoginServer/SavedAccounts.h"

const ViewBindings<VLoginAccountRegister> VLoginAccountRegister::bindings = {
    PasswordForm::bindings,
    {
        {"m_pUIMenuItemRegister", &VLoginAccountRegister::m_pUIMenuItemRegister},
        {"onMenuRegister", &VLoginAccountRegister::onMenuRegister, silent},
    }};

void VLoginAccountRegister::onLoaded() {
    m_name = addField({.place = {700, 490}, .placeholder = AccountHint});
    addPasswordFields({700, 410}, {700, 330});
    m_mail = addField({.place = {700, 250}, .placeholder = MailHint});
}

void VLoginAccountRegister::onMenuRegister() {
    // A failed check ends it here, before anything is sent. The name is looked at first.
    if (!isLongEnough(*m_name) || !isPasswordGood()) return;
    const bool isGuest = SavedAccounts::chosenName() == MLanguage::getString("游客");
    // isNew is false for a guest, and newRegister then sends 0 instead of 1. By the time the form
    // gets its callback, MLoginAccount has already stored the login result.
    MLoginAccount::instance()->newRegister(
        {.name = m_name->text(), .password = m_password->text(), .mail = m_mail->text(), .isNew = !isGuest},
        {this, [](VLoginAccountRegister& form) { form.enterAsNewAccount(); }});
}
