#include "Classes/Modules/Tasks/CheckIn/MCheckIn.h"

#include "Classes/ModuleBase/Session.h"
#include "Classes/ViewBase/NotYet.h"

MCheckIn* MCheckIn::instance() { return Session::manager<MCheckIn>(); }

void MCheckIn::showView(const JsonValue&, View*) { notYet("签到", Instead::City); }
