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

void VLoginAccountLogin::onLoaded() {
    at(m_pLabelUp).visible(false);
    at(m_pLabelDown).visible(false);
    m_name = addField({.place = {685, 430}, .placeholder = AccountHint, .width = 450});
    m_password =
        addField({.place = {685, 325}, .placeholder = PasswordHint, .isPassword = true, .width = 450});
}

void VLoginAccountLogin::fill(const std::string& name, const std::string& password) {
    m_name->setText(name);
    m_password->setText(password);
}

void VLoginAccountLogin::onMenuBack() {
    exit();
    removeFromParent();
}

void VLoginAccountLogin::onMenuLogin() {
    MLoginAccount::instance()->newLogin(
        m_name->text(), m_password->text(),
        {this, [](VLoginAccountLogin& form, MLoginAccount::Verdict verdict) { form.onAnswer(verdict); }});
}

void VLoginAccountLogin::onAnswer(MLoginAccount::Verdict verdict) {
    using Verdict = MLoginAccount::Verdict;
    at(m_pLabelUp).visible(verdict == Verdict::UnknownName);
    at(m_pLabelDown).visible(verdict == Verdict::WrongPassword);
    if (verdict != Verdict::Accepted) return;
    SavedAccounts::choose(m_name->text(), m_password->text());
    SavedAccounts::add(m_name->text(), m_password->text());
    MGameServer::showServerList(JsonValue::object({{"loginType", "NewLogin"}, {"lastScene", "NewLogin"}}));
}
