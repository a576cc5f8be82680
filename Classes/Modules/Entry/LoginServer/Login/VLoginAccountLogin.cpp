/*
 * Takes a name and a password, has MLoginAccount judge them, and either marks the flaw or goes on
 * to the server list. The verdict comes back through a callback that is handed the form; only
 * Accepted leads to enter, which saves the account before the page changes.
 */
#include "Classes/Modules/Entry/LoginServer/Login/VLoginAccountLogin.h"

#include "Classes/Modules/Entry/GameServer/MGameServer.h"
#include "Classes/Modules/Entry/LoginServer/SavedAccounts.h"
#include "engine/input/EditBox.h"

const ViewBindings<VLoginAccountLogin> VLoginAccountLogin::bindings = {
    {"m_pUIMenuItemBack", &VLoginAccountLogin::m_pUIMenuItemBack},
    {"m_pUIMenuItemLogin", &VLoginAccountLogin::m_pUIMenuItemLogin},
    {"m_pLabelUp", &VLoginAccountLogin::m_pLabelUp},
    {"m_pLabelDown", &VLoginAccountLogin::m_pLabelDown},
    {"onMenuBack", &VLoginAccountLogin::onMenuBack, silent},
    {"onMenuLogin", &VLoginAccountLogin::onMenuLogin, silent},
};

// The fields are made here, so fill and the login button depend on this having run.
void VLoginAccountLogin::onLoaded() {
    at(m_pLabelUp).visible(false);
    at(m_pLabelDown).visible(false);
    m_name = addField({.place = {685, 430}, .placeholder = AccountHint, .width = 450});
    m_password =
        addField({.place = {685, 325}, .placeholder = PasswordHint, .isPassword = true, .width = 450});
    // Whoever types anew has read what was wrong.
    for (EditBox* field : {m_name.get(), m_password.get()})
        field->setEvents({.changed = [this] { showFlaw(Verdict::Accepted); }});
}

void VLoginAccountLogin::fill(const std::string& name, const std::string& password) {
    m_name->setText(name);
    m_password->setText(password);
}

void VLoginAccountLogin::onMenuBack() {
    exit();
    removeFromParent();
}

// showFlaw runs for every verdict, so a complaint from an earlier try disappears when the new
// answer differs.
void VLoginAccountLogin::onMenuLogin() {
    const auto answered = [](VLoginAccountLogin& form, Verdict verdict) {
        form.showFlaw(verdict);
        if (verdict == Verdict::Accepted) enter(form.m_name->text(), form.m_password->text());
    };
    MLoginAccount::instance()->newLogin(m_name->text(), m_password->text(), {this, answered});
}

// At most one label is visible; any verdict but these two, Accepted among them, hides both.
void VLoginAccountLogin::showFlaw(Verdict verdict) {
    at(m_pLabelUp).visible(verdict == Verdict::UnknownName);
    at(m_pLabelDown).visible(verdict == Verdict::WrongPassword);
}

// Static and without use of the fields, so an account can go on to the servers with no form open.
void VLoginAccountLogin::enter(const std::string& name, const std::string& password) {
    SavedAccounts::choose(name, password);
    SavedAccounts::add(name, password);
    MGameServer::showServerList(JsonValue::object({{"loginType", "NewLogin"}, {"lastScene", "NewLogin"}}));
}
