#include "Classes/Channel/MCTovel.h"

#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ViewBase/Toolbox.h"

namespace {
void sayUnreachable() { toast(MLanguage::getString("网络连接失败！")); }
}  // namespace

MCTovel* MCTovel::instance() { return Session::manager<MCTovel>(); }

void MCTovel::regist(const Account& account, ForView<> done) {
    if (m_platform.regist)
        m_platform.regist(account, std::move(done));
    else
        sayUnreachable();
}

void MCTovel::bind(const Account& guest, const Account& account, ForView<> done) {
    if (m_platform.bind)
        m_platform.bind(guest, account, std::move(done));
    else
        sayUnreachable();
}
