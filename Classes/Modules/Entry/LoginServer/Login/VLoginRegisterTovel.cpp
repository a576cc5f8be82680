/*
 * Takes a name and a password and hands them to MCTovel, either as a new account or together with
 * the stored guest to be bound. Both ways share one callback, which opens the server list.
 */
#include "Classes/Modules/Entry/LoginServer/Login/VLoginRegisterTovel.h"

#include "Classes/Channel/MCTovel.h"
#include "Classes/Modules/Entry/GameServer/MGameServer.h"
#include "Classes/Modules/Entry/LoginServer/SavedAccounts.h"

const ViewBindings<VLoginRegisterTovel> VLoginRegisterTovel::bindings = {
    PasswordForm::bindings,
    {
        {"m_pUIMenuItemRegister", &VLoginRegisterTovel::m_pUIMenuItemRegister},
        {"onMenuRegister", &VLoginRegisterTovel::onMenuRegister, silent},
    }};

void VLoginRegisterTovel::onLoaded() {
    m_name = addField({.place = {700, 465}, .placeholder = MailHint});
    addPasswordFields({700, 370}, {700, 275});
}

void VLoginRegisterTovel::onMenuRegister() {
    // Nothing is sent until the password check has passed.
    if (!isPasswordGood()) return;
    const MCTovel::Account account{m_name->text(), m_password->text()};
    const ForView<> done(this, [](VLoginRegisterTovel&) { MGameServer::showServerList(); });
    // Binding names two accounts: first the guest as SavedAccounts keeps it, then the one just
    // typed in.
    if (isBinding())
        MCTovel::instance()->bind({SavedAccounts::guestId(), SavedAccounts::guestPassword()}, account, done);
    else
        MCTovel::instance()->regist(account, done);
}
