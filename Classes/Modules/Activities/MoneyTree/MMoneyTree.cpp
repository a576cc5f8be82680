#include "Classes/Modules/Activities/MoneyTree/MMoneyTree.h"

#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/ViewBase/NotYet.h"

MMoneyTree* MMoneyTree::instance() { return Session::manager<MMoneyTree>(); }

bool MMoneyTree::isOpen() {
    const JsonValue& activity = instance()->m_activity;
    return !activity.isNull() &&
           ServerClock::nowTime() < ServerClock::dateTimeToTime(activity["expired_time"][1].asText());
}

void MMoneyTree::updateData(const JsonValue& activities) {
    if (activities.isObject() && !activities.empty())
        Module::updateData(m_activity, (*activities.members().begin()).value);
}

void MMoneyTree::showView(const JsonValue&, View*) { notYet("摇钱树", Instead::City); }
